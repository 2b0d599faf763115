import { inject, Injectable } from '@angular/core';
import { ServiceTaskBase } from '../../../engine/service-tasks/service-task-base';
import type { CurrentActivity } from '../../../state/oxel/activity.selectors';
import type { WorkflowConfigs } from '../../../state/oxel/definitions/workflow-definitions';
import { present } from '../../../engine/service-tasks/present';

/** Offers the kinds of break that the workflow allows. The breaks of the tour provide it. */
export abstract class BreakMenu {
  /** Done when the menu is closed, whatever was chosen. */
  abstract show(configs: WorkflowConfigs): Promise<void>;
}

/** Lets the technician begin a break. */
@Injectable({ providedIn: 'root' })
export class TourBreakService extends ServiceTaskBase {
  private readonly breakMenu = inject(BreakMenu, { optional: true });

  async run(guid: string, _parentGuid: string, { configs }: CurrentActivity): Promise<void> {
    await present(this.breakMenu, 'tour-break').show(configs ?? {});
    this.finishTask(guid);
  }
}
