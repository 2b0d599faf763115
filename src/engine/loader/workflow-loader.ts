import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import { lastValueFrom } from 'rxjs';
import { AppSettingsService } from '../../platform/settings/app-settings.service';
import type { WorkflowDefinitions } from '../../state/oxel/definitions/workflow-definitions';
import { ClearEngine, StartRootProcess, UpdateDefinitions } from '../../state/oxel/oxel-engine.actions';
import { selectOxelState } from '../../state/oxel/oxel.selectors';
import { FileLogService } from '../../storage/log/file-log.service';
import { WorkflowLoading, WorkflowLoadResult } from '../../sync/authentication/workflow-loading';
import { DataService } from '../../sync/data/data.service';
import { MobileGetWorkflowRequest } from '../../sync/messages/account/mobile-get-workflow';
import { RequestService } from '../../sync/queue/request.service';
import { ActiveResourceService } from '../../sync/resource/active-resource.service';
import { ExternalAuthorizations } from '../service-tasks/external-authorizations';
import { type Authorizations, takeAuthorizations } from '../service-tasks/take-authorizations';
import { EngineWorldService } from '../state/engine-world.service';
import { transformWorkflow } from './transform-workflow';

/** Fetches the workflow of whoever logs in, with the records it needs, and starts it. */
@Injectable({ providedIn: 'root' })
export class WorkflowLoader extends WorkflowLoading {
  private readonly store = inject(Store);
  private readonly request = inject(RequestService);
  private readonly dataService = inject(DataService);
  private readonly activeResource = inject(ActiveResourceService);
  private readonly world = inject(EngineWorldService);
  private readonly externalAuthorizations = inject(ExternalAuthorizations);
  private readonly appSettings = inject(AppSettingsService);
  private readonly logFile = inject(FileLogService);

  async load(userId: string): Promise<WorkflowLoadResult> {
    const { meta, response } = await this.request.executeRequest(this.requestFor(userId));
    if (!meta.success || !response) return WorkflowLoadResult.NoResponse;
    const { ProcessNo, ProcessVersion, Process } = response;
    if (!ProcessNo && !ProcessVersion) return WorkflowLoadResult.NoWorkflow;
    const definitions = transformWorkflow(Process);
    if (!definitions) return WorkflowLoadResult.ParsingError;
    const result = await this.start(definitions, ProcessNo ?? 0, ProcessVersion ?? 0);
    if (result !== WorkflowLoadResult.WorkflowLoaded) await this.dispatch(new ClearEngine());
    return result;
  }

  private requestFor(UserId: string): MobileGetWorkflowRequest {
    const { appVersion: AppVersion } = this.appSettings;
    return new MobileGetWorkflowRequest({ AppVersion, UserId, ProcessNo: 0, ProcessVersion: 0 });
  }

  /** A workflow that can't start counts as erroneous: nobody is let in to an empty page. */
  private async start(
    definitions: WorkflowDefinitions,
    processNo: number,
    processVersion: number,
  ): Promise<WorkflowLoadResult> {
    try {
      const { rootElements, authorizations } = takeAuthorizations(definitions.rootElements);
      await this.dispatch(new UpdateDefinitions({ ...definitions, rootElements }, processNo, processVersion));
      if (!(await this.fillDatabase(authorizations))) return WorkflowLoadResult.InitialDataTimeout;
      this.activeResource.takeOverServersSpelling();
      await this.dispatch(new StartRootProcess());
      this.world.setupRootProcess();
      return WorkflowLoadResult.WorkflowLoaded;
    } catch (error) {
      this.logFile.writeLogError(error, 'the workflow could not be started');
      return WorkflowLoadResult.ParsingError;
    }
  }

  private async fillDatabase(authorizations: Authorizations): Promise<boolean> {
    const { registeredEntities } = this.store.selectSnapshot(selectOxelState);
    try {
      await this.externalAuthorizations.keep(authorizations);
      const answer = await this.dataService.registerEntities(registeredEntities);
      return answer?.success === true;
    } catch (error) {
      this.logFile.writeLogError(error, 'the records of the workflow could not be fetched');
      return false;
    }
  }

  private dispatch(action: object): Promise<void> {
    return lastValueFrom(this.store.dispatch(action), { defaultValue: undefined });
  }
}
