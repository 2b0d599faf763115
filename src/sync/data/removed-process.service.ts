import { inject, Injectable, Injector } from '@angular/core';
import { Store } from '@ngxs/store';
import type { EntityChangeSet } from '../../core/entities/entity-changes';
import type { EntityId } from '../../core/entities/entity-slice';
import { SyncContext } from '../../core/entities/sync-context';
import { AlertService } from '../../platform/dialogs/alert.service';
import { LocalizationService } from '../../platform/localisation/localization.service';
import { closeDialogsOf } from '../../platform/overlays/close-dialogs-of';
import { selectEntityById, selectHasNoRecords } from '../../state/entities/entities.selectors';
import { selectIsCallOver } from '../../state/entities/is-call-over';
import { isSubProcess } from '../../state/oxel/definitions/element-kinds';
import { mainEntityByImpl } from '../../state/oxel/definitions/main-entity';
import { type Instances, InstanceState, type ProcessInstance, processesIn } from '../../state/oxel/instances';
import { FinishProcess } from '../../state/oxel/oxel-engine.actions';
import { selectInstances } from '../../state/oxel/oxel.selectors';
import { LoginSubject } from '../authentication/login-subject';
import { EnteredWork } from './entered-work';
import { RecordDrafts } from './record-drafts';
import { SyncContextService } from './sync-context.service';

const messages = {
  TourData: 'tourprocess_tourerror_activetourremoved',
  Task: 'callprocess_taskerror_activecallremoved',
};

const bookedService = 'SCService2Call';

/** Ends the processes of tours and calls that the server has taken away from the technician. */
@Injectable({ providedIn: 'root' })
export class RemovedProcessService {
  private readonly store = inject(Store);
  private readonly loginSubject = inject(LoginSubject);
  private readonly syncContext = inject(SyncContextService);
  private readonly drafts = inject(RecordDrafts);
  private readonly alerts = inject(AlertService);
  private readonly localization = inject(LocalizationService);
  /** Whoever knows what was entered reads the records that this service follows. */
  private readonly injector = inject(Injector);

  finishProcessesOf(changes: EntityChangeSet): void {
    const removed = (entityName: string) => new Set(changes[entityName]?.deletedKeys?.map(Number));
    this.finishWhere(
      (entityName, { entityId }) => removed(entityName).has(Number(entityId)),
      [...removed('Task')],
    );
    this.tellServicesTakenOff([...removed(bookedService)], removed('Task'));
  }

  /**
   * For the start: the application may have ended before the technician had read that his call is gone. The calls of
   * customers and of the pool need not be stored, so nothing can be said of them.
   */
  finishProcessesWithoutRecord(): void {
    if (this.store.selectSnapshot(selectHasNoRecords)) return;
    this.finishWhere(
      (entityName, process) =>
        this.syncContext.getContextOf(process) === SyncContext.Default &&
        !this.store.selectSnapshot(selectEntityById(entityName, process.entityId)),
    );
  }

  /** For calls that went or were reported done while nobody was logged in. */
  tellLost(fate: 'removed' | 'done', callNrs: readonly EntityId[], losses: readonly string[]): void {
    const message = fate === 'removed' ? messages.Task : 'callprocess_taskerror_activecallchanged';
    this.tell(message, losses, () => {
      for (const callNr of callNrs) this.drafts.discard(callNr, true);
    });
  }

  /** @param deletedCalls not all have a process, and what was entered for them is lost all the same */
  private finishWhere(
    isGone: (entityName: string, process: ProcessInstance) => boolean,
    deletedCalls: readonly EntityId[] = [],
  ): void {
    if (!this.loginSubject.value) return;
    const instances = this.store.selectSnapshot(selectInstances);
    for (const [entityName, message] of Object.entries(messages)) {
      const gone = openProcessesOn(entityName, instances).filter((process) => isGone(entityName, process));
      const calls = new Set([...deletedCalls, ...gone.flatMap(({ entityId }) => entityId ?? [])]);
      this.finish(gone, message, entityName === 'Task' ? [...calls] : []);
    }
  }

  /** Nobody loses the screen he works on without a word, nor what he has entered for a call that he has left open. */
  private finish(processes: readonly ProcessInstance[], message: string, calls: readonly EntityId[]): void {
    const begun = processes.filter(({ state }) => state === InstanceState.ACTIVE);
    // The calls of earlier days go each morning. What was left in them was settled when they were reported.
    const open = calls.filter(
      (callNr) => !this.isOver(callNr) || begun.some(({ entityId }) => entityId === callNr),
    );
    const finishAll = () => {
      const guids = processes.map(({ guid }) => guid);
      closeDialogsOf(this.store, guids);
      for (const guid of guids) this.store.dispatch(new FinishProcess(guid, true));
      for (const callNr of calls) this.drafts.discard(callNr, open.includes(callNr));
    };
    const losses = this.injector.get(EnteredWork).lossesOf('Task', open);
    if (losses.length || begun.length) this.tell(message, losses, finishAll);
    else finishAll();
  }

  /** He may be measuring the time of one. What he has taken off himself he doesn't miss. */
  private tellServicesTakenOff(numbers: readonly number[], removedCalls: ReadonlySet<number>): void {
    if (!this.loginSubject.value) return;
    const isMissed = (nr: number) => {
      const service = this.store.selectSnapshot(selectEntityById(bookedService, nr));
      const callNr = service?.TaskNr ?? 0;
      return service?.PlannedAmount !== 0 && !removedCalls.has(callNr) && !this.isOver(callNr);
    };
    const losses = this.injector.get(EnteredWork).lossesOf(bookedService, numbers.filter(isMissed));
    if (losses.length) this.tell('callprocess_taskerror_activecallchanged', losses);
  }

  private tell(message: string, losses: readonly string[], handler?: () => void): void {
    const button = { text: 'global_label_button_ok', role: 'cancel', handler };
    const warning = this.localization.translate('worker_journal_refresh_warning_text');
    const details = losses.length ? [warning, ...new Set(losses)] : [];
    void this.alerts.show(message, { buttons: [button], backdropDismiss: false, details });
  }

  private isOver(callNr: EntityId): boolean {
    return this.store.selectSnapshot(selectIsCallOver(callNr));
  }
}

/** Also those closed for now, such as by a break: nothing would open them again without their record. */
function openProcessesOn(entityName: string, instances: Instances): ProcessInstance[] {
  return processesIn(instances)
    .filter((process) => isSubProcess(process) && mainEntityByImpl[process.impl] === entityName)
    .filter(({ entityId }) => entityId != null)
    .filter(
      ({ state, readOnly, workTimestamp }) =>
        state === InstanceState.COMPLETED ||
        (state === InstanceState.ACTIVE && (!readOnly || workTimestamp !== undefined)),
    );
}
