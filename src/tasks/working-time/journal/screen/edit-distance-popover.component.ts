/*
 * Shows the calculated distance, lets the technician type another one and closes the popover with
 * the result or with nothing. What is typed is kept as raw text in one signal, from which the
 * shown value, the message about a mistake and the state of the OK button follow. Nothing is
 * stored here: whoever opened the popover gets the number through its dismissal.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  inject,
  input,
  signal,
} from '@angular/core';
import { IonInput } from '@ionic/angular/ion-input';
import { TranslocoPipe } from '@jsverse/transloco';
import { readTypedNumber, writeNumber } from '../../../../core/format/typed-number';
import { roundTo } from '../../../../core/utility/values/numbers';
import { DistanceFormatter } from '../../../../platform/format/distance-formatter';
import { DistanceUnitService } from '../../../../platform/format/distance-unit.service';
import { LocalizationService } from '../../../../platform/localisation/localization.service';
import { PopoverController } from '../../../../platform/overlays/popover-controller';
import { NumberFieldDirective } from '../../../../widgets/forms/number-field.directive';
import { numberMistake } from '../../../../widgets/forms/number-mistake';

/** What the popover closes with, unless the technician thought better of it. */
export interface EditedDistance {
  /**
   * Passed through unchanged from the input, so that the opener knows which entry the distance
   * belongs to.
   */
  readonly journalEntryNr: number;
  /** In the unit of the user. */
  readonly editedDistance: number;
}

/** Asks how far the technician has really driven. */
@Component({
  selector: 'oxel-worker-journal-edit-distance-popover',
  imports: [IonInput, NumberFieldDirective, TranslocoPipe],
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
          oxelNumberField
          data-test-id="workerJournalDistanceInput"
          [attr.aria-label]="label"
          [value]="distance()"
          (ionInput)="typed.set($event.detail.value ?? '')"
        />
      </div>
      @if (mistake(); as mistake) {
        <p class="oxel-field-message warning" role="alert">{{ mistake }}</p>
      }
    </div>
    <div class="buttons">
      <oxel-button fill="outline" expand="block" (buttonClick)="onCancel()">
        {{ 'global_label_button_cancel' | transloco }}
      </oxel-button>
      <oxel-button
        expand="block"
        data-test-id="workerJournalDistanceEditOK"
        [disabled]="typed() === '' || mistake() !== null"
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
  private readonly localization = inject(LocalizationService);

  readonly journalEntryNr = input(0);
  readonly calculatedDistance = input('');
  readonly distanceUnit = input('');
  readonly editedDistanceMeters = input(0);

  /**
   * Taken once, when the popover is created. Writing, checking and reading the number share it, so
   * that the text is read back by the same rules by which it was written.
   */
  private readonly locale = this.localization.getFormattingLocale();
  /**
   * The reported distance in the unit of the user, not yet rounded. A missing, NaN or negative
   * input counts as 0, so -5 is converted as 0.
   */
  private readonly reported = computed(() =>
    this.distances.getDistance(Math.max(0, this.editedDistanceMeters() || 0), this.unit.getUnit()),
  );
  /** Null until somebody types: what is reported stays to the metre. */
  protected readonly typed = signal<string | null>(null);
  /**
   * An emptied field is '' and has to stay empty, hence ?? and not ||, which would put the
   * reported distance back while somebody is still typing. Rounding is for display only.
   */
  protected readonly distance = computed(
    () => this.typed() ?? writeNumber(roundTo(this.reported()), this.locale),
  );
  /**
   * Neither an untouched nor an emptied field is checked: the first has nothing wrong with it, and
   * the second only disables the OK button, without a message.
   */
  protected readonly mistake = computed(() => {
    const mistake = this.typed() ? numberMistake(this.distance(), this.locale) : null;
    return mistake && this.localization.translate(mistake);
  });

  /**
   * Dismisses without data, which the opener takes as no change.
   */
  protected onCancel(): void {
    void this.popovers.dismiss();
  }

  protected onClose(): void {
    // If reading the text yields no number, the reported distance is returned as it was before
    // rounding. Confirming an untouched field therefore does not replace it with the rounded
    // number that was on display.
    const result: EditedDistance = {
      journalEntryNr: this.journalEntryNr(),
      editedDistance: readTypedNumber(this.typed() ?? '', this.locale) ?? this.reported(),
    };
    void this.popovers.dismiss(result);
  }
}
