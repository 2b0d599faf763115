import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import type { Task } from '../../../core/entities/entity-types';
import { EnumTaskStatus } from '../../../core/entities/enums/calls/enum-task-status';
import { isReportedDone } from '../../../core/entities/is-reported-done';
import { toTaskName } from '../../../engine/definitions/task-name';
import { stepsAhead, stepsOf } from '../../../engine/paths/steps-ahead';
import { EngineWorldService } from '../../../engine/state/engine-world.service';
import { selectSetting } from '../../../state/entities/entities.selectors';
import type { FlowElement } from '../../../state/oxel/definitions/workflow-definitions';
import type { ProcessInstance } from '../../../state/oxel/instances';
import { selectInstances, selectRootElements } from '../../../state/oxel/oxel.selectors';
import type { WorkCompanion } from '../../../sync/authentication/work-companion';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { type UnsentEntry, UnsentEntriesService } from '../../../work/task-list/unsent-entries.service';
import { UnsentBookingsService } from '../services/bookings/unsent-bookings.service';

/** The operations that tell the office of records. */
const operations: Readonly<Record<string, string>> = {
  MaterialOrder: 'material-order',
  MaterialPosting: 'material-booking',
  ReportData: 'send-report-data',
  SCService2Call: 'register-service',
};

/** Knows what all the steps of a call have left on this device when its process comes to the end. */
@Injectable({ providedIn: 'root' })
export class LeftEntriesService implements WorkCompanion {
  private readonly store = inject(Store);
  private readonly entityData = inject(EntityDataService);
  private readonly engine = inject(EngineWorldService);
  private readonly entries = inject(UnsentEntriesService);
  private readonly bookings = inject(UnsentBookingsService);

  init(): void {
    this.engine.isToBeSettled = (process) => this.findIn(process).length > 0;
  }

  /** Nothing that a step behind the call will send, or that the workflow never sends. */
  findIn({ id, entityId, parentGuid }: ProcessInstance): readonly UnsentEntry[] {
    const call = this.entityData.getById('Task', entityId);
    if (!call || !this.isOver(call)) return [];
    const rootElements = this.store.selectSnapshot(selectRootElements);
    const own = stepsOf(rootElements, id);
    const ahead = stepsAhead(this.store.selectSnapshot(selectInstances), rootElements, parentGuid);
    return this.entries
      .ofCall(call.Nr)
      .filter((entry) => this.isMeant(entry))
      .filter((entry) => isReport(entry) || own.some((step) => isSentAt(step, entry)))
      .filter((entry) => !ahead.some((step) => isSentAt(step, entry)));
  }

  /**
   * A call that isn't done is opened again, with all that was entered for it. Where the office makes a new one of what is
   * left to do, nobody comes back to the first.
   */
  private isOver(call: Task): boolean {
    if (call.Status !== EnumTaskStatus.task_status_10_done_partially) return isReportedDone(call);
    return this.store.selectSnapshot(selectSetting('PartialDoneStateCreateFollowUp')) === true;
  }

  /** An amount that was taken back leaves its record behind, and some times were entered by nobody. */
  private isMeant({ record }: UnsentEntry): boolean {
    if (record?.entityName === 'SCService2Call') {
      const booking = this.entityData.getById('SCService2Call', record.id);
      return !!booking && this.bookings.amountOf(booking) > 0 && !this.bookings.isPlanned(booking.NR);
    }
    return record?.fields['Quantity'] !== 0;
  }
}

export function isReport({ record }: UnsentEntry): boolean {
  return record?.entityName === 'ReportData';
}

export function isSentAt({ id, impl }: FlowElement, { record, typed }: UnsentEntry): boolean {
  return record ? toTaskName(impl) === operations[record.entityName] : id === typed?.elementId;
}
