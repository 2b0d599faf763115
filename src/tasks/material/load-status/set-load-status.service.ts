import { inject, Injectable } from '@angular/core';
import type { PurchasePackage, Task } from '../../../core/entities/entity-types';
import { EnumTaskStatus } from '../../../core/entities/enums/calls/enum-task-status';
import { ServiceTaskBase } from '../../../engine/service-tasks/service-task-base';
import { type CurrentActivity, selectCompletedActivities } from '../../../state/oxel/activity.selectors';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { MobileSetLoadStatusRequest } from '../../../sync/messages/material/mobile-set-load-status';
import { RequestService } from '../../../sync/queue/request.service';
import { ChangeReportService } from '../../../work/reporting/change-report.service';
import { TimestampService } from '../../../work/reporting/timestamp.service';
import { callsHandledAt, handlingFieldOf, isHandled, isMissing } from '../../../work/visits/package-stop';

/** The codes of the packages by the number of their call. */
type DeliveryMap = ReadonlyMap<number, readonly { Identcode: string }[]>;

const pathToPackages = ['Task', 'Task2Purchase', 'Purchase', 'PurchasePackage'];

/** Reports the packages that were loaded at a depot or delivered to a customer. */
@Injectable({ providedIn: 'root' })
export class SetLoadStatusService extends ServiceTaskBase {
  private readonly entityData = inject(EntityDataService);
  private readonly timestamps = inject(TimestampService);
  private readonly changes = inject(ChangeReportService);
  private readonly request = inject(RequestService);

  async run(_guid: string, parentGuid: string, task: CurrentActivity): Promise<void> {
    if (this.entityData.isTakenAway({ parentGuid }, 'Task')) return this.finishTask(task.guid);
    await this.reportAndFinish(task, await this.prepareReport(parentGuid, false));
  }

  /** A reported depot stop is done; a customer's call goes on. `onlyHandled` leaves out what nobody touched. */
  async setLoadStatusAndUpdateCallIfNecessary(processGuid: string, onlyHandled = false): Promise<void> {
    const report = await this.prepareReport(processGuid, onlyHandled);
    await report();
  }

  /** What turns up, or is missing, after the stop was reported. */
  async reportCorrection(processGuid: string): Promise<void> {
    const completed = this.store.selectSnapshot(selectCompletedActivities(processGuid));
    const report = completed.findLast(({ impl }) => impl === 'packages' || impl === 'set-load-status');
    if (report) await this.setLoadStatusAndUpdateCallIfNecessary(processGuid, report.impl === 'packages');
  }

  private async prepareReport(processGuid: string, onlyHandled: boolean): Promise<() => Promise<void>> {
    const call = this.entityData.getActive({ parentGuid: processGuid }, 'Task');
    if (!call) throw new Error('SetLoadStatus: active call not found');
    const timestamp = await this.timestamps.getCallTimestamp(call, processGuid);
    const request = createRequest(call, timestamp, this.getDeliveryMap(call, onlyHandled));
    const done = { Status: EnumTaskStatus.task_status_06_done };
    return () =>
      call.DepotStop ? this.changes.report(request, 'Task', call.Nr, done) : this.request.addRequest(request);
  }

  private getDeliveryMap(call: Task, onlyHandled: boolean): DeliveryMap {
    const numbers = this.callsToReport(call, onlyHandled);
    const field = handlingFieldOf(call);
    const deliveries = new Map(numbers.map((nr) => [nr, [] as { Identcode: string }[]]));
    const groups = this.entityData.getEntityGroupsByPath(pathToPackages, 'PurchasePackage', numbers);
    for (const group of groups) {
      const { Nr } = group['Task'] as Task;
      const purchasePackage = group['PurchasePackage'] as PurchasePackage;
      if (onlyHandled ? !isHandled(purchasePackage, field) : isMissing(purchasePackage, field)) continue;
      deliveries.get(Nr)?.push({ Identcode: purchasePackage.IdentCode ?? '' });
    }
    return deliveries;
  }

  /** What was handled on the screen of a stop may belong to the call that it is related to. */
  private callsToReport(call: Task, onlyHandled: boolean): readonly number[] {
    const isHandledHere = onlyHandled || call.DepotStop;
    return isHandledHere ? callsHandledAt(call, this.entityData.getAllEntityItems('Task')) : [call.Nr];
  }
}

function createRequest(call: Task, Timestamp: Date, deliveries: DeliveryMap): MobileSetLoadStatusRequest {
  const inOrder = [...deliveries].sort(([a], [b]) => a - b);
  return new MobileSetLoadStatusRequest({
    ...(call.DepotStop
      ? { ActualLocation: 'on_delivery_truck_id', DepotCallNr: call.Nr }
      : { ActualLocation: 'customer' }),
    Timestamp,
    Deliveries: inOrder.map(([Nr, Packages]) => ({ Nr, Packages })),
  });
}
