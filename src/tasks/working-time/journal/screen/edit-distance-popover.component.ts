import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  inject,
  input,
  linkedSignal,
} from '@angular/core';
import { IonInput } from '@ionic/angular/ion-input';
import { TranslocoPipe } from '@jsverse/transloco';
import { DistanceFormatter } from '../../../../platform/format/distance-formatter';
import { DistanceUnitService } from '../../../../platform/format/distance-unit.service';
import { PopoverController } from '../../../../platform/overlays/popover-controller';
import { DecimalSignDirective } from '../../../../widgets/forms/decimal-sign.directive';

/** What the popover closes with, unless the technician thought better of it. */
export interface EditedDistance {
  readonly journalEntryNr: number;
  /** In the unit of the user. */
  readonly editedDistance: number;
}

/** Asks how far the technician has really driven. */
@Component({
  selector: 'oxel-worker-journal-edit-distance-popover',
  imports: [DecimalSignDirective, IonInput, TranslocoPipe],
  template: `
    <h2>{{ 'worker_journal_edit_summary_distance' | transloco }}</h2>
    <div class="calculated">
      {{ 'worker_journal_edit_summary_distance_calculated' | transloco }}
      <span>{{ calculatedDistance() }} {{ distanceUnit() }}</span>
    </div>
    @let label = ('worker_journal_edit_summary_distance_total' | transloco) + ' (' + distanceUnit() + ')';
    <div>
      <div class="oxel-field">
        <oxel-label-ion position="stacked" aria-hidden="true">{{ label }}</oxel-label-ion>
        <ion-input
          oxelDecimalSign
          type="number"
          inputmode="decimal"
          min="0"
          step="any"
          data-test-id="workerJournalDistanceInput"
          [attr.aria-label]="label"
          [value]="distance()"
          (ionInput)="distance.set($event.detail.value ?? '')"
        />
      </div>
      @if (isNegative()) {
        <p class="oxel-field-message warning" role="alert">
          {{ 'global_value_positivenumber_error' | transloco }}
        </p>
      }
    </div>
    <div class="buttons">
      <oxel-button fill="outline" expand="block" (buttonClick)="onCancel()">
        {{ 'global_label_button_cancel' | transloco }}
      </oxel-button>
      <oxel-button
        expand="block"
        data-test-id="workerJournalDistanceEditOK"
        [disabled]="distance() === '' || isNegative()"
        (buttonClick)="onClose()"
      >
        {{ 'global_label_button_ok' | transloco }}
      </oxel-button>
    </div>
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--size-L);
      padding: 24px var(--size-L) var(--size-L);
    }

    h2 {
      margin: 0;
      padding: 0 var(--size-M);
      font: var(--look-text-alert-title);
    }

    .calculated {
      display: flex;
      gap: var(--size-M);
      justify-content: space-between;
      padding: 0 var(--size-M);
      color: var(--ion-color-medium);
    }

    .buttons {
      display: grid;
      grid-template-columns: 1fr 1fr;
      gap: 12px;
    }
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EditDistancePopoverComponent {
  private readonly popovers = inject(PopoverController);
  private readonly distances = inject(DistanceFormatter);
  private readonly unit = inject(DistanceUnitService);

  readonly journalEntryNr = input(0);
  readonly calculatedDistance = input('');
  readonly distanceUnit = input('');
  readonly editedDistanceMeters = input(0);

  /** As it is typed. */
  protected readonly distance = linkedSignal(() => {
    const meters = Math.max(0, this.editedDistanceMeters() || 0);
    return String(this.distances.getDistance(meters, this.unit.getUnit()));
  });
  protected readonly isNegative = computed(() => Number(this.distance()) < 0);

  protected onCancel(): void {
    void this.popovers.dismiss();
  }

  protected onClose(): void {
    const result: EditedDistance = {
      journalEntryNr: this.journalEntryNr(),
      editedDistance: Number(this.distance()),
    };
    void this.popovers.dismiss(result);
  }
}
