/*
 * Shows the duration and distance of the entry it is given and, as long as the day has not been
 * sent, offers to correct the distance and to hand the journal in. Handing in is only announced to
 * the parent, whereas a corrected distance goes from the popover straight to the journal data
 * service. Whether the day can be submitted or is being sent comes in through the inputs; no state
 * is kept here.
 */
import {
  ChangeDetectionStrategy,
  Component,
  CUSTOM_ELEMENTS_SCHEMA,
  inject,
  input,
  output,
} from '@angular/core';
import { TranslocoPipe } from '@jsverse/transloco';
import { LocalizationService } from '../../../../platform/localisation/localization.service';
import { PopoverController } from '../../../../platform/overlays/popover-controller';
import { ButtonWithSpinnerComponent } from '../../../../widgets/forms/button-with-spinner.component';
import { WorkerJournalDataService } from '../data/worker-journal-data.service';
import type { FormattedWorkerJournalEntry } from '../data/worker-journal-formatter.service';
import { EditDistancePopoverComponent, type EditedDistance } from './edit-distance-popover.component';
import { EditableValueComponent } from './editable-value.component';

/** What a tour adds up to, and the buttons that correct it and hand the day in. */
@Component({
  selector: 'oxel-worker-journal-summary',
  imports: [ButtonWithSpinnerComponent, EditableValueComponent, TranslocoPipe],
  template: `
    @if (journalEntry(); as entry) {
      <div class="sums" data-test-id="workerJournalSummaryEntry">
        <oxel-editable-value
          [label]="'worker_journal_summary_duration' | transloco"
          [initialValue]="entry.FormattedDuration"
        />
        <oxel-editable-value
          [label]="'worker_journal_summary_distance' | transloco"
          [initialValue]="entry.FormattedPlannedDistance ?? ''"
          [changedValue]="entry.FormattedReportedDistance"
          [unit]="entry.FormattedDistanceUnit"
        />
      </div>
    }
    @if (!journalSentInfo()) {
      <div class="buttons">
        @if (canBeSubmitted() && journalEntry()?.Editable) {
          <!-- A correction made now would be lost to the answer. -->
          <oxel-button
            fill="outline"
            expand="block"
            data-test-id="workerJournalSummaryEntryEdit"
            [disabled]="isSending()"
            (buttonClick)="editDistance()"
          >
            {{ 'worker_journal_edit_summary_button' | transloco }}
          </oxel-button>
        } @else {
          <span></span>
        }
        <oxel-button-with-spinner
          data-test-id="workerJournalSubmit"
          [disabled]="!canBeSubmitted()"
          [loadingSpinnerActive]="isSending()"
          (click)="onSendEntries()"
        >
          {{ 'worker_journal_submit_button' | transloco }}
        </oxel-button-with-spinner>
      </div>
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: 12px;
    }

    .sums {
      display: grid;
      gap: var(--size-S);
      font: var(--look-text-row-title);
      font-weight: var(--look-weight-strong);
    }

    .buttons {
      display: grid;
      grid-template-columns: 1fr 1fr;
      align-items: start;
      gap: 12px;
    }

    /* Held sideways, the entries need the height. */
    @media (width >= 35em) and (height <= 30em) {
      :host {
        grid-template-columns: 1fr 1fr;
        gap: var(--size-XL);
      }

      .buttons {
        grid-column: 2;
      }
    }
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WorkerJournalSummaryComponent {
  private readonly popovers = inject(PopoverController);
  private readonly journal = inject(WorkerJournalDataService);
  private readonly localization = inject(LocalizationService);

  readonly journalEntry = input<FormattedWorkerJournalEntry>();
  /**
   * Serves only as a flag here: any text that is not empty hides both buttons, and the text itself
   * is not shown.
   */
  readonly journalSentInfo = input<string>();
  readonly canBeSubmitted = input(false);
  readonly isSending = input(false);
  readonly sendEntries = output();

  /**
   * Checks the condition that also disables the button once more, so that a click which arrives
   * all the same emits nothing.
   */
  protected onSendEntries(): void {
    if (this.canBeSubmitted()) this.sendEntries.emit();
  }

  protected async editDistance(): Promise<void> {
    // The entry is there, because the button that leads here is drawn only for an entry that is
    // Editable. Its values are taken before the popover opens, so a later change of the input does
    // not alter what the popover shows.
    const { Nr, ReportedDistance, FormattedPlannedDistance, FormattedDistanceUnit } = this.journalEntry()!;
    // The properties carry the names of the popover's inputs. The number of the entry goes along
    // only to come back with the result.
    const popover = await this.popovers.create({
      component: EditDistancePopoverComponent,
      componentProps: {
        journalEntryNr: Nr,
        editedDistanceMeters: ReportedDistance,
        calculatedDistance: FormattedPlannedDistance,
        distanceUnit: FormattedDistanceUnit,
      },
      cssClass: 'low-dialog',
      htmlAttributes: {
        role: 'dialog',
        'aria-label': this.localization.translate('worker_journal_edit_summary_distance'),
      },
    });
    await popover.present();
    // Waits until the popover has closed, which may take as long as the technician likes; the
    // entry given to this component can be another one by then.
    const { data } = await popover.onDidDismiss<EditedDistance>();
    // After a cancel there is no data and nothing is stored. The test is on the object and not on
    // the distance, so a correction to 0 is stored too. The number comes from the result and not
    // from the current input, so the distance reaches the entry for which the popover was opened.
    if (data) this.journal.updateEntryDistance(data.journalEntryNr, data.editedDistance);
  }
}
