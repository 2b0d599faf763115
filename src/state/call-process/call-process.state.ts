/*
 * Keeps a record per call of what its steps have collected and how far the visit has come. Screens
 * write to the call at hand through patchActiveCall, while other actions name their calls; both
 * end in patchCalls, which merges the changes and sets the state once. The handlers for Update and
 * ApplyWorkerChange listen to actions of the entities, so that reported and received states leave
 * their mark here. Removal, a new visit and taking up earlier records go past patchCalls, because
 * they drop fields or merge in another order.
 */
import { inject, Injectable } from '@angular/core';
import { Action, State, type StateContext, Store } from '@ngxs/store';
import type { EntityId } from '../../core/entities/entity-slice';
import { EnumTaskStatus } from '../../core/entities/enums/calls/enum-task-status';
import { omitKeys, pickKeys } from '../../core/utility/records/records';
import { ApplyWorkerChange, Update } from '../entities/entities.actions';
import { selectCallAtHand } from '../oxel/work-levels.selectors';
import {
  type CallProcessRecord,
  type CallProcessStateModel,
  defaultCallProcessState,
} from './call-process-state.model';
import {
  BeginVisit,
  NoteDelivered,
  NoteLoading,
  NotePreparation,
  SetPackageList,
  TakeUpCalls,
  UpdatePackageStatus,
  UpdateProcessStats,
} from './call-process.actions';

type Context = StateContext<CallProcessStateModel>;

/** Null where nothing is to be noted. */
type RecordChange = (record: CallProcessRecord) => CallProcessRecord | null;

/**
 * The handlers compare with planned by size, so they depend on the numeric order of the enum: a
 * status above it counts as under way.
 */
const { task_status_fixed: planned, task_status_10_done_partially: partlyDone } = EnumTaskStatus;

/** What a step collects is written to the record of the active call. */
@State<CallProcessStateModel>({ name: 'callProcess', defaults: defaultCallProcessState })
@Injectable()
export class CallProcessState {
  private readonly store = inject(Store);

  /** 0 while no call is active. */
  getActiveCallId(): EntityId {
    // Read at the moment of the action: data dispatched after the user has turned to another call
    // lands in that call's record.
    return this.store.selectSnapshot(selectCallAtHand) ?? 0;
  }

  @Action(SetPackageList)
  setPackageList(context: Context, { packageList }: SetPackageList): void {
    this.patchActiveCall(context, () => ({ packageList }));
  }

  @Action(UpdatePackageStatus)
  updatePackageStatus(context: Context, { packageId, updatedPackage }: UpdatePackageStatus): void {
    this.patchActiveCall(context, ({ packageList = [] }) => {
      const index = packageList.findIndex(({ id }) => id === packageId);
      if (index < 0) return null;
      // Copies the list and the one entry, since the state must not be mutated. Fields that
      // updatedPackage does not name keep their values: status and manualMode can change while
      // identCode stays.
      return { packageList: packageList.with(index, { ...packageList[index], ...updatedPackage }) };
    });
  }

  @Action(UpdateProcessStats)
  updateProcessStats(context: Context, { statName, statData }: UpdateProcessStats): void {
    this.patchActiveCall(context, ({ processStats }) => ({
      processStats: { ...processStats, [statName]: statData },
    }));
  }

  @Action(NotePreparation)
  notePreparation(context: Context, { callNr, preparation }: NotePreparation): void {
    this.patchCall(context, callNr, ({ prepared = [] }) =>
      prepared.includes(preparation) ? null : { prepared: [...prepared, preparation] },
    );
  }

  @Action(NoteDelivered)
  noteDelivered(context: Context, { callNr, delivered }: NoteDelivered): void {
    // Merged by position: with 1 and 2 stored, a report for 2 and 3 replaces 2, adds 3 and keeps
    // 1.
    this.patchCall(context, callNr, (record) => ({ delivered: { ...record.delivered, ...delivered } }));
  }

  @Action(NoteLoading)
  noteLoading(context: Context, { depotNr, callNrs }: NoteLoading): void {
    this.patchCalls(context, callNrs, () => ({ loadedAt: depotNr }));
  }

  /** Single fields of a call are only changed here, by what the technician reports. */
  @Action(Update)
  noteReportedState(context: Context, { entityName, ids, data }: Update): void {
    if (entityName !== 'Task' || !('Status' in data)) return;
    const state = Number(data['Status']);
    // partlyDone is tested on its own, apart from the range up to planned. For other states
    // undefined is written on purpose: it overwrites the time of an earlier postponement.
    const postponedAt = state <= planned || state === partlyDone ? Date.now() : undefined;
    // ids may be one id or a list; flat makes a list of both. wasUnderWay is never taken back
    // here, so a call that is postponed after the start still counts as having been under way.
    this.patchCalls(context, [ids].flat(), ({ wasUnderWay = false }) => ({
      wasUnderWay: wasUnderWay || state > planned,
      postponedAt,
    }));
  }

  /** Nobody comes back to a call that has left the device, and a driver may stay logged in for months. */
  @Action(ApplyWorkerChange)
  forgetRemovedCalls({ getState, setState }: Context, { changes }: ApplyWorkerChange): void {
    const removed = changes['Task']?.deletedKeys ?? [];
    const { calls } = getState();
    // Sets the state only if a removed call has a record, so that other reports do not notify
    // subscribers.
    if (removed.some((id) => id in calls)) setState({ calls: omitKeys(calls, removed) });
  }

  /** A colleague may have been there before. */
  @Action(ApplyWorkerChange)
  noteStatesOfOffice(context: Context, { changes }: ApplyWorkerChange): void {
    const calls = changes['Task']?.items ?? [];
    // Number accepts Status and Nr as text too. A missing Status gives NaN, which is not greater
    // than planned, so the call is passed over.
    const underWay = calls.filter(({ Status }) => Number(Status) > planned).map(({ Nr }) => Number(Nr));
    this.patchCalls(context, underWay, ({ wasUnderWay }) => (wasUnderWay ? null : { wasUnderWay: true }));
  }

  /** How much the customer has kept stays, and what was loaded is on the truck. */
  @Action(BeginVisit)
  beginVisit({ getState, setState }: Context, { callNr }: BeginVisit): void {
    const { calls } = getState();
    // Replaces the record and does not merge, otherwise wasUnderWay, prepared or the package list
    // would survive into the new visit.
    setState({ calls: { ...calls, [callNr]: pickKeys(calls[callNr] ?? {}, ['delivered', 'loadedAt']) } });
  }

  @Action(TakeUpCalls)
  takeUpCalls({ getState, setState }: Context, { calls }: TakeUpCalls): void {
    const since = getState().calls;
    // Fields written since win over those taken up: {packageList: A, loadedAt: 3} with
    // {packageList: B} since then gives {packageList: B, loadedAt: 3}. A postponedAt that was
    // cleared to undefined since then wins as well.
    const taken = Object.entries(calls).map(([id, record]) => [id, { ...record, ...since[id] }]);
    setState({ calls: { ...since, ...Object.fromEntries(taken) } });
  }

  private patchActiveCall(context: Context, change: RecordChange): void {
    this.patchCall(context, this.getActiveCallId(), change);
  }

  private patchCall(context: Context, id: EntityId, change: RecordChange): void {
    this.patchCalls(context, [id], change);
  }

  /**
   * All changes are computed from the state as it was at the start and stored in one step. An id
   * given twice does not add up: both results start from the same record and the last one stays. A
   * call without a record starts from an empty one, and if change returns null for all ids, the
   * state keeps its identity.
   */
  private patchCalls({ getState, setState }: Context, ids: readonly EntityId[], change: RecordChange): void {
    const { calls } = getState();
    const changed = ids.flatMap((id) => {
      const record = calls[id] ?? {};
      const changes = change(record);
      return changes ? [[id, { ...record, ...changes }] as const] : [];
    });
    if (changed.length) setState({ calls: { ...calls, ...Object.fromEntries(changed) } });
  }
}
