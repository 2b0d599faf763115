import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import { defer, EMPTY, filter, fromEvent, retry, skip, switchMap } from 'rxjs';
import { LocalizationService } from '../../platform/localisation/localization.service';
import { AppSettingsService } from '../../platform/settings/app-settings.service';
import type { FlowElement, RootElements } from '../../state/oxel/definitions/workflow-definitions';
import { UpdateDefinitions } from '../../state/oxel/oxel-engine.actions';
import { selectOxelState } from '../../state/oxel/oxel.selectors';
import { LoginSubject } from '../../sync/authentication/login-subject';
import { MobileGetWorkflowRequest } from '../../sync/messages/account/mobile-get-workflow';
import { RequestService } from '../../sync/queue/request.service';
import { transformWorkflow } from './transform-workflow';

/**
 * The names in a workflow, such as the entries of the menu, come in one language: the one that the application had when it
 * asked. In another one they are fetched again. Nothing else changes in the workflow that the work goes on in.
 */
@Injectable({ providedIn: 'root' })
export class WorkflowLanguage {
  private readonly store = inject(Store);
  private readonly localization = inject(LocalizationService);
  private readonly loginSubject = inject(LoginSubject);
  private readonly appSettings = inject(AppSettingsService);
  private readonly request = inject(RequestService);

  follow(): void {
    this.localization.translationChanged
      .pipe(
        skip(1),
        filter(() => this.loginSubject.value),
        switchMap(() =>
          defer(() => (this.loginSubject.value ? this.fetchNames() : EMPTY)).pipe(
            retry({ delay: () => fromEvent(window, 'online') }),
          ),
        ),
      )
      .subscribe((named) => this.takeOver(named));
  }

  /** Fails without an answer. */
  private async fetchNames(): Promise<RootElements> {
    const { appVersion: AppVersion, activeResourceId: UserId } = this.appSettings;
    const { response } = await this.request.executeRequest(
      new MobileGetWorkflowRequest({ AppVersion, UserId, ProcessNo: 0, ProcessVersion: 0 }),
    );
    const workflow = transformWorkflow(response?.Process);
    if (!workflow) throw new Error('the names of the workflow did not come');
    return workflow.rootElements;
  }

  private takeOver(named: RootElements): void {
    const { definitions, workflow } = this.store.selectSnapshot(selectOxelState);
    const rootElements = withNamesOf(named, definitions.rootElements);
    this.store.dispatch(new UpdateDefinitions({ rootElements }, workflow.No, workflow.Version));
  }
}

function withNamesOf(named: RootElements, rootElements: RootElements): RootElements {
  return mapValues(rootElements, (root, id) => {
    const { name = root.name, flowElements: others = {} } = named[id] ?? {};
    const flowElements =
      root.flowElements && mapValues(root.flowElements, (element, at) => rename(element, others[at]));
    return { ...root, name, flowElements };
  });
}

function rename(element: FlowElement, named?: FlowElement): FlowElement {
  const { name = element.name, parallelProcessConfig: { label } = {} } = named ?? {};
  const { parallelProcessConfig: line } = element;
  return { ...element, name, ...(line && label && { parallelProcessConfig: { ...line, label } }) };
}

function mapValues<Value>(
  record: Readonly<Record<string, Value>>,
  change: (value: Value, key: string) => Value,
): Readonly<Record<string, Value>> {
  return Object.fromEntries(Object.entries(record).map(([key, value]) => [key, change(value, key)]));
}
