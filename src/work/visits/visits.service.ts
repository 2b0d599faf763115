import { inject, Injectable } from '@angular/core';
import { Actions, ofActionSuccessful, Store } from '@ngxs/store';
import { asapScheduler, merge, observeOn, type Subscription } from 'rxjs';
import type { Task } from '../../core/entities/entity-types';
import { EnumTaskStatus } from '../../core/entities/enums/calls/enum-task-status';
import { EnumPackageHandlingState } from '../../core/entities/enums/material/enum-package-handling-state';
import { betweenActions } from '../../state/between-actions';
import { BeginVisit, NoteLoading } from '../../state/call-process/call-process.actions';
import type { CallProcessRecord } from '../../state/call-process/call-process-state.model';
import { selectCallProcesses } from '../../state/call-process/call-process.selectors';
import { ApplyWorkerChange } from '../../state/entities/entities.actions';
import { selectEntityList } from '../../state/entities/entities.selectors';
import { isAttachedProcess } from '../../state/oxel/attached-process';
import { InstanceState, type ProcessInstance, processesIn } from '../../state/oxel/instances';
import { FinishProcess } from '../../state/oxel/oxel-engine.actions';
import { selectInstances, selectOxelState } from '../../state/oxel/oxel.selectors';
import type { WorkCompanion } from '../../sync/authentication/work-companion';
import { EntityDataService } from '../../sync/data/entity-data.service';
import { isOnDayOf } from '../day/day-at-work';
import { callsHandledAt, type HandlingField, handlingFieldOf } from './package-stop';

/**
 * Lets a call begin anew that the office has set back: at its first step, and with no package ticked. What was loaded at
 * one depot stop has yet to be loaded at another.
 */
@Injectable({ providedIn: 'root' })
export class VisitsService implements WorkCompanion {
  private readonly store = inject(Store);
  private readonly actions = inject(Actions);
  private readonly entityData = inject(EntityDataService);

  init(): Subscription {
    const following = merge(
      this.store.select(selectCallProcesses),
      this.store.select(selectEntityList('Task')),
      this.store.select(selectInstances),
    )
      .pipe(betweenActions())
      .subscribe(() => this.followVisits());
    following.add(
      this.actions
        .pipe(ofActionSuccessful(ApplyWorkerChange), observeOn(asapScheduler))
        .subscribe(({ changes }) => this.forgetRemoved(changes['Task']?.deletedKeys?.map(Number) ?? [])),
    );
    return following;
  }

  private followVisits(): void {
    const calls = this.entityData.getEntitiesMap('Task');
    for (const [id, visit] of Object.entries(this.store.selectSnapshot(selectCallProcesses))) {
      const call = calls[id];
      if (!call) continue;
      const { Nr, DepotTaskNr: depotNr } = call;
      const isMoved = depotNr && visit.loadedAt && visit.loadedAt !== depotNr;
      if (isMoved && isToBeDelivered(call)) this.loadAnew(Nr, depotNr);
      if (isSetBack(call, visit) && !this.isPostponed(call, visit)) this.beginAnew(call);
    }
  }

  /** By the technician himself, who goes on with it unless it was planned for another day since. */
  private isPostponed({ TourNr }: Task, { postponedAt }: CallProcessRecord): boolean {
    const tour = this.entityData.getById('TourData', TourNr);
    return postponedAt !== undefined && (!tour || isOnDayOf(tour, new Date(postponedAt)));
  }

  private loadAnew(callNr: number, depotNr: number): void {
    this.forgetMarks([callNr], 'pickUpPackageHandlingState');
    this.store.dispatch(new NoteLoading(depotNr, [callNr]));
  }

  /** Nobody is taken out of the call that he has open: it begins anew once he has left it. */
  private beginAnew(call: Task): void {
    const processes = this.processesOf(call);
    const engine = this.store.selectSnapshot(selectOxelState);
    if (processes.some(({ guid }) => isAttachedProcess(engine, guid))) return;
    const deliveries = this.entityData.getAllEntityItems('Task').filter(isToBeDelivered);
    this.forgetMarks(callsHandledAt(call, deliveries), handlingFieldOf(call));
    for (const { guid } of processes) this.store.dispatch(new FinishProcess(guid, true));
    // At last: an application that ends before does all of it again.
    this.store.dispatch(new BeginVisit(call.Nr));
  }

  private processesOf({ Nr }: Task): readonly ProcessInstance[] {
    return processesIn(this.store.selectSnapshot(selectInstances))
      .filter(({ impl, entityId }) => impl === 'call-process' && entityId === Nr)
      .filter(({ state }) => state !== InstanceState.REMOVED);
  }

  /** The office may give the calls back, and their packages may have stayed. */
  private forgetRemoved(callNrs: readonly number[]): void {
    if (!callNrs.length) return;
    this.forgetMarks(callNrs, 'pickUpPackageHandlingState');
    this.forgetMarks(callNrs, 'deliveryPackageHandlingState');
  }

  private forgetMarks(callNrs: readonly number[], field: HandlingField): void {
    const ofCalls = this.entityData
      .getAllEntityItems('Task2Purchase')
      .filter(({ TaskNr = 0 }) => callNrs.includes(TaskNr));
    const purchases = new Set(ofCalls.map(({ PurchaseNr }) => PurchaseNr));
    const marked = this.entityData
      .getAllEntityItems('PurchasePackage')
      .filter((one) => one[field] && purchases.has(one.PurchaseNr))
      .map(({ NR }) => NR);
    const unhandled = EnumPackageHandlingState.package_handling_status_unhandled;
    this.entityData.draft('PurchasePackage', marked, { [field]: unhandled });
  }
}

/**
 * The technician was on the way to the call, or further, and no longer is. What the phone has yet to report lies over the
 * office's state, so that never means an office that merely doesn't know of it.
 */
function isSetBack({ Status = 0 }: Task, { wasUnderWay = false }: CallProcessRecord): boolean {
  return wasUnderWay && Status <= EnumTaskStatus.task_status_fixed;
}

/** What the customer has is loaded no more: the office would hear that its delivery is missing on the truck. */
function isToBeDelivered({ Status = 0 }: Task): boolean {
  return Status < EnumTaskStatus.task_status_06_done;
}
