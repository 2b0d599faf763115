/*
 * Holds what the modals share: a working copy of the interruption, its edits and the way to close
 * with a result. The inputs give the starting state, a linked signal keeps the edited one, and
 * closing hands the result to the modal controller.
 */
import { computed, Directive, inject, input, linkedSignal } from '@angular/core';
import { Store } from '@ngxs/store';
import type { Interruption } from '../../../core/entities/entity-types';
import { ModalController } from '../../../platform/overlays/modal-controller';
import { selectTranslatedEntityList } from '../../../state/entities/entities.selectors';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import {
  getEarliestBegin,
  interruptionToModalData,
  modalDataToModalReturn,
  newModalData,
  type ShortAbsenceModalData,
  type ShortAbsenceModalResult,
  shownTypeNr,
} from './short-absence-form';

/** Lets the technician fill in an interruption. The form works on a copy, and writes and sends nothing itself. */
@Directive()
export abstract class ShortAbsenceModalBase {
  private readonly modals = inject(ModalController);
  private readonly store = inject(Store);

  readonly interruption = input<Interruption>();
  /** When the last call was done. */
  readonly minimumTime = input<Date | null>(null);

  protected readonly interruptionTypes = this.store.selectSignal(
    selectTranslatedEntityList('InterruptionType'),
  );
  protected readonly tour = inject(EntityDataService).getChosen({}, 'TourData');
  private readonly shown = computed(() => {
    const interruption = this.interruption();
    return interruption ? interruptionToModalData(interruption, this.tour) : newModalData(new Date());
  });
  /**
   * Can be written to, yet starts over when `shown` changes, so a new `interruption` discards the
   * edits made so far.
   */
  protected readonly shortAbsenceData = linkedSignal(() => this.shown());
  protected readonly selectedTypeNo = computed(() =>
    shownTypeNr(this.shortAbsenceData(), this.interruptionTypes()),
  );
  /**
   * Goes by the begin as first shown, not the edited one, so the bound does not move while the
   * user picks.
   */
  protected readonly minShortAbsenceBegin = computed(() =>
    getEarliestBegin(this.shown().begin, this.minimumTime(), this.tour),
  );

  protected change(changes: Partial<ShortAbsenceModalData>): void {
    // Builds a new object, because a signal that gets the same object back does not notify, and
    // the computed values would go stale.
    this.shortAbsenceData.update((data) => ({ ...data, ...changes }));
  }

  protected submit(isConfirmation: boolean): void {
    this.closeModal(modalDataToModalReturn(this.shortAbsenceData(), isConfirmation));
  }

  protected closeModal(result?: ShortAbsenceModalResult): void {
    void this.modals.dismiss(result);
  }
}
