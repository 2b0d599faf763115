import { inject, Injectable } from '@angular/core';
import { Action, State, type StateContext, Store } from '@ngxs/store';
import type { EntityId } from '../../core/entities/entity-slice';
import { omitKeys } from '../../core/utility/records/records';
import { ApplyWorkerChange } from '../entities/entities.actions';
import { selectCallAtHand } from '../oxel/work-levels.selectors';
import {
  type CallProcessRecord,
  type CallProcessStateModel,
  defaultCallProcessState,
} from './call-process-state.model';
import {
  NoteDelivered,
  NotePreparation,
  SetPackageList,
  TakeUpCalls,
  UpdatePackageStatus,
  UpdateProcessStats,
} from './call-process.actions';

type Context = StateContext<CallProcessStateModel>;

/** What a step collects is written to the record of the active call. */
@State<CallProcessStateModel>({ name: 'callProcess', defaults: defaultCallProcessState })
@Injectable()
export class CallProcessState {
  private readonly store = inject(Store);

  /** 0 while no call is active. */
  getActiveCallId(): EntityId {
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
  notePreparation(context: Context, { preparation }: NotePreparation): void {
    this.patchActiveCall(context, ({ prepared = [] }) =>
      prepared.includes(preparation) ? null : { prepared: [...prepared, preparation] },
    );
  }

  @Action(NoteDelivered)
  noteDelivered(context: Context, { callNr, delivered }: NoteDelivered): void {
    this.patchCall(context, callNr, (record) => ({ delivered: { ...record.delivered, ...delivered } }));
  }

  /** Nobody comes back to a call that has left the device, and a driver may stay logged in for months. */
  @Action(ApplyWorkerChange)
  forgetRemovedCalls({ getState, setState }: Context, { changes }: ApplyWorkerChange): void {
    const removed = changes['Task']?.deletedKeys ?? [];
    const { calls } = getState();
    if (removed.some((id) => id in calls)) setState({ calls: omitKeys(calls, removed) });
  }

  @Action(TakeUpCalls)
  takeUpCalls({ getState, setState }: Context, { calls }: TakeUpCalls): void {
    setState({ calls: { ...calls, ...getState().calls } });
  }

  private patchActiveCall(
    context: Context,
    change: (record: CallProcessRecord) => CallProcessRecord | null,
  ): void {
    this.patchCall(context, this.getActiveCallId(), change);
  }

  private patchCall(
    { getState, setState }: Context,
    id: EntityId,
    change: (record: CallProcessRecord) => CallProcessRecord | null,
  ): void {
    const { calls } = getState();
    const record = calls[id] ?? {};
    const changes = change(record);
    if (changes) setState({ calls: { ...calls, [id]: { ...record, ...changes } } });
  }
}
