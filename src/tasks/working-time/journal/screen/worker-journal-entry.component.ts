/*
 * Draws one journal entry from texts that were formatted beforehand; nothing is computed or sent
 * from here. Facts that are empty drop out together with their line. The distance in brackets
 * depends on the planned one: an entry with only a reported distance shows none, while one with
 * both shows them side by side through the editable value.
 */
import { ChangeDetectionStrategy, Component, CUSTOM_ELEMENTS_SCHEMA, input } from '@angular/core';
import { TranslocoPipe } from '@jsverse/transloco';
import type { FormattedWorkerJournalEntry } from '../data/worker-journal-formatter.service';
import { EditableValueComponent } from './editable-value.component';

/** A stretch of the day: when it began, how long it took and what for. */
@Component({
  selector: 'oxel-worker-journal-entry',
  imports: [EditableValueComponent, TranslocoPipe],
  template: `
    @let entry = journalEntry();
    <div class="time">
      <oxel-dot
        [text]="entry.FormattedBegin"
        [icon]="entry.JournalTypeIcon || undefined"
        [color]="entry.JournalTypeColor.text"
        [background]="entry.JournalTypeColor.background"
      />
      <span class="duration">{{ entry.FormattedDuration }}</span>
    </div>
    <div class="facts">
      <div class="name">
        <strong>{{ entry.JournalTypeName }}</strong>
        @if (entry.FormattedPlannedDistance) {
          <span class="distance"
            >(<oxel-editable-value
              [initialValue]="entry.FormattedPlannedDistance"
              [changedValue]="entry.FormattedReportedDistance"
              [unit]="entry.FormattedDistanceUnit"
            />)</span
          >
        }
      </div>
      @if (entry.CallID) {
        <div>{{ 'worker_journal_label_call_id' | transloco }} {{ entry.CallID }}</div>
      }
      @if (entry.CustomerName) {
        <div>{{ entry.CustomerName }}</div>
      }
      @if (entry.Address) {
        <div>{{ entry.Address }}</div>
      }
    </div>
  `,
  styleUrl: './worker-journal-entry.component.css',
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WorkerJournalEntryComponent {
  /**
   * Required, because the template reads the colours of the entry without asking whether there is
   * one. An empty icon is turned into undefined there, so that the dot is not given an empty name.
   */
  readonly journalEntry = input.required<FormattedWorkerJournalEntry>();
}
