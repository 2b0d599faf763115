import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import type { EntityChangeSet } from '../../core/entities/entity-changes';
import type { EntityId } from '../../core/entities/entity-slice';
import { SyncContext } from '../../core/entities/sync-context';
import { isDefined } from '../../core/utility/values/type-tests';
import { AlertService } from '../../platform/dialogs/alert.service';
import { LocalizationService } from '../../platform/localisation/localization.service';
import { closeDialogsOf } from '../../platform/overlays/close-dialogs-of';
import { EntitiesStateToken } from '../../state/entities/entities-state.model';
import { selectEntityById } from '../../state/entities/entities.selectors';
import { isAttachedProcess } from '../../state/oxel/attached-process';
import { isSubProcess } from '../../state/oxel/definitions/element-kinds';
import { mainEntityByImpl } from '../../state/oxel/definitions/main-entity';
import { InstanceState, isProcessInstance, type ProcessInstance } from '../../state/oxel/instances';
import type { OxelEngineStateModel } from '../../state/oxel/oxel-engine-state';
import { FinishProcess } from '../../state/oxel/oxel-engine.actions';
import { selectOxelState } from '../../state/oxel/oxel.selectors';
import { LoginSubject } from '../authentication/login-subject';
import { SyncContextService } from './sync-context.service';

const messages = {
  TourData: 'tourprocess_tourerror_activetourremoved',
  Task: 'callprocess_taskerror_activecallremoved',
};

/** Ends the processes of tours and calls that the server has taken away from the technician. */
@Injectable({ providedIn: 'root' })
export class RemovedProcessService {
  private readonly store = inject(Store);
  private readonly loginSubject = inject(LoginSubject);
  private readonly syncContext = inject(SyncContextService);
  private readonly alerts = inject(AlertService);
  private readonly localization = inject(LocalizationService);

  /** Names what was entered for a call and is lost with it, if it has a name. Whoever keeps such entries knows them. */
  lossesOf: (callNr: EntityId) => readonly string[] = () => [];

  finishProcessesOf(changes: EntityChangeSet): void {
    const removed = (entityName: string) => new Set(changes[entityName]?.deletedKeys?.map(String));
    this.finishWhere((entityName, { entityId }) => removed(entityName).has(String(entityId)));
  }

  /**
   * For the start: the application may have ended before the technician had read that his call is gone. The calls of
   * customers and of the pool need not be stored, so nothing can be said of them, nor of any when the phone has lost all
   * its records: the server sends them again.
   */
  finishProcessesWithoutRecord(): void {
    const slices = Object.values(this.store.selectSnapshot(EntitiesStateToken));
    if (slices.every(({ ids }) => !ids.length)) return;
    this.finishWhere(
      (entityName, process) =>
        this.syncContext.getContextOf(process) === SyncContext.Default &&
        !this.store.selectSnapshot(selectEntityById(entityName, process.entityId)),
    );
  }

  private finishWhere(isGone: (entityName: string, process: ProcessInstance) => boolean): void {
    if (!this.loginSubject.value) return;
    const engine = this.store.selectSnapshot(selectOxelState);
    for (const [entityName, message] of Object.entries(messages)) {
      const open = openProcessesOn(entityName, engine);
      this.finish(
        open.filter((process) => isGone(entityName, process)),
        message,
      );
    }
  }

  /** Nobody loses the screen he works on without a word. */
  private finish(processes: readonly ProcessInstance[], message: string): void {
    const finishAll = () => {
      const guids = processes.map(({ guid }) => guid);
      closeDialogsOf(this.store, guids);
      for (const guid of guids) this.store.dispatch(new FinishProcess(guid, true));
    };
    if (!processes.some(({ state }) => state === InstanceState.ACTIVE)) return finishAll();
    const button = { text: 'global_label_button_ok', role: 'cancel', handler: finishAll };
    const losses = processes.flatMap(({ impl, entityId }) =>
      impl === 'call-process' && isDefined(entityId) ? this.lossesOf(entityId) : [],
    );
    const warning = this.localization.translate('worker_journal_refresh_warning_text');
    const details = losses.length ? [warning, ...new Set(losses.filter(Boolean))] : [];
    void this.alerts.show(message, { buttons: [button], backdropDismiss: false, details });
  }
}

function openProcessesOn(entityName: string, engine: OxelEngineStateModel): ProcessInstance[] {
  return Object.values(engine.instances)
    .filter(isProcessInstance)
    .filter((process) => isSubProcess(process) && mainEntityByImpl[process.impl] === entityName)
    .filter(({ entityId }) => entityId != null)
    .filter(
      (process) =>
        process.state === InstanceState.COMPLETED ||
        (process.state === InstanceState.ACTIVE && (!process.readOnly || isInterruptedWork(process, engine))),
    );
}

/** A break closes the call under way; nothing would open it again without its record. */
function isInterruptedWork({ guid, workTimestamp }: ProcessInstance, engine: OxelEngineStateModel): boolean {
  return workTimestamp !== undefined && isAttachedProcess(engine, guid);
}
