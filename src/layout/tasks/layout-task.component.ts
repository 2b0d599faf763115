import { computed, Directive } from '@angular/core';
import { UserTaskBaseComponent } from '../../engine/hosting/user-task-base.component';
import type { WorkflowConfigs } from '../../state/oxel/definitions/workflow-definitions';
import type { LayoutContext } from '../model/layout-context';
import { readLayoutTemplate } from '../model/read-layout-template';

/** A screen that is its layout, with or without something of its own in it. */
@Directive()
export abstract class LayoutTaskComponent<
  Configs extends object = WorkflowConfigs,
> extends UserTaskBaseComponent<Configs> {
  protected readonly layoutTemplate = computed(() =>
    readLayoutTemplate(this.oxelActivity()?.layoutTemplates?.['base']),
  );
  protected readonly layoutContext = computed((): LayoutContext | null => {
    const activity = this.oxelActivity();
    if (!activity) return null;
    const { readOnly, name, guid, parentGuid } = activity;
    return { readonly: readOnly, activityName: name, activityGuid: guid, parentGuid };
  });
}

export const layoutTaskTemplate = `
  @if (layoutContext(); as context) {
    <oxel-user-task-layout
      [layoutTemplate]="layoutTemplate()"
      [context]="context"
      (userTaskFinished)="handleUserTaskFinished($event)"
    />
  }
`;

export const layoutTaskStyles = `
  :host {
    display: block;
    height: 100%;
    background: var(--look-paper);
  }
`;
