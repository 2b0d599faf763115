/*
 * Puts an entry of the day into words and opens a dialog with them. show() has detailsOf() choose
 * the builder by the kind of entry, and opens nothing where that gives null. Header and sub header
 * are plain text, while the message is markup put together by lines() and part(), which escape
 * each text before they add their own tags.
 */
import { inject, Injectable } from '@angular/core';
import { addMinutes } from 'date-fns';
import { formatWithLocale } from '../../../core/dates/date-texts';
import type { Task } from '../../../core/entities/entity-types';
import { getEntityLabel } from '../../../core/entities/get-entity-label';
import { FormatService } from '../../../expressions/services/format.service';
import { AlertService } from '../../../platform/dialogs/alert.service';
import { escapeMarkup } from '../../../platform/dialogs/markup';
import { DurationFormatter } from '../../../platform/format/duration-formatter';
import { LocalizationService } from '../../../platform/localisation/localization.service';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import {
  type BreakItem,
  type CallListItem,
  type InterruptionItem,
  isBreakItem,
  isInterruptionItem,
  type TaskItem,
} from '../../../work/day/call-list-item';
import { timeOfInterruption } from '../../../work/day/begin-of-interruption';
import { timeOfItem } from '../../../work/day/time-of-item';
import { getBreakTypeLabel } from '../../../work/pauses/break-type';

/**
 * The fields are named as the alert options are, since show() spreads them straight into those.
 */
interface Details {
  readonly header: string;
  readonly subHeader: string;
  /** Markup. */
  readonly message: string;
}

/** Tells all about an entry of the day that can be said in a dialog. */
@Injectable({ providedIn: 'root' })
export class ItemDetailsService {
  private readonly alerts = inject(AlertService);
  private readonly localization = inject(LocalizationService);
  private readonly formats = inject(FormatService);
  private readonly durations = inject(DurationFormatter);
  private readonly entityData = inject(EntityDataService);

  async show(item: CallListItem): Promise<void> {
    const details = this.detailsOf(item);
    if (!details) return;
    const close = { text: this.localization.translate('common_close'), role: 'cancel' };
    await this.alerts.showAlertWithOptions({ ...details, cssClass: 'details', buttons: [close] });
  }

  /**
   * The order narrows the type: once breaks, interruptions and absences are ruled out, what
   * remains is told as a call, containers included.
   */
  private detailsOf(item: CallListItem): Details | null {
    if (isBreakItem(item)) return this.detailsOfBreak(item);
    if (isInterruptionItem(item)) return this.detailsOfInterruption(item);
    return item.Type === 'absence' ? null : this.detailsOfCall(item);
  }

  private detailsOfCall(item: TaskItem): Details {
    const { data: call } = item;
    // A container gets an empty type even if it has a TaskType. The filter below then drops it
    // together with the dash, so the status stands alone.
    const type = item.Type === 'container' ? '' : (item.TaskType?.localizedLabel ?? '');
    // Label and value are joined here because lines() puts each text on a line of its own. The
    // result is never empty, so the arrival part appears even for a call without TourArrival.
    const duration = `${this.translate('scheduler_task_detail_duration_label')} ${this.minutes(call.Duration)}`;
    return {
      header: this.format(call, 'Name'),
      subHeader: [this.format(call, 'Status'), type].filter(Boolean).join(' - '),
      message: [
        lines(call.Street, `${call.PostalCode ?? ''} ${call.City ?? ''}`),
        this.part('scheduler_task_detail_arrival_label', momentText(call.TourArrival), duration),
        this.part('scheduler_task_detail_contact_label', call.ContactPerson, call.Phone, call.Mail),
        this.part('scheduler_task_detail_info_label', call.Comment, call.Info),
      ].join(''),
    };
  }

  private detailsOfInterruption(item: InterruptionItem): Details {
    const { InterruptionTypeNr, Duration = 0, Text } = item.data;
    // An unknown number leaves type undefined, and the header falls back to the general label.
    const type = this.entityData
      .getAllEntityItems('InterruptionType')
      .find(({ Nr }) => Nr === InterruptionTypeNr);
    const start = timeOfItem(item);
    // The times are told only if the record itself has one; otherwise the list is empty and adds
    // just an empty paragraph. A start at 12:00 with 45 minutes gives 12:00 and 12:45.
    const times = timeOfInterruption(item.data) ? [start, addMinutes(start, Duration)] : [];
    return {
      header: type ? getEntityLabel(type) : this.translate('global_label_absenceduringtheday'),
      subHeader: this.minutes(Duration),
      message: lines(...times.map(momentText)) + lines(Text),
    };
  }

  private detailsOfBreak(item: BreakItem): Details {
    // Unlike with an interruption, the end comes from the record and isn't worked out from the
    // duration.
    const { start, end, duration } = item.data;
    return {
      header: getBreakTypeLabel(this.localization, item),
      subHeader: this.minutes(duration),
      message: lines(momentText(start), momentText(end)),
    };
  }

  /** Nothing where there is nothing to tell. */
  private part(label: string, ...texts: readonly (string | undefined)[]): string {
    // One text is enough for the heading to appear, and lines() leaves out the others: a phone
    // number without a contact person gives the heading and a single line.
    return texts.some(Boolean) ? `<h5>${escapeMarkup(this.translate(label))}</h5>${lines(...texts)}` : '';
  }

  private format(call: Task, field: 'Name' | 'Status'): string {
    // The fallback has to come before String(), which would turn a missing value into the word
    // "undefined" and get it past the filter in the sub header.
    return String(this.formats.format(call[field], 'Task', field) ?? '');
  }

  /**
   * A call without a duration is told as 0 minutes.
   */
  private minutes(minutes = 0): string {
    return this.durations.formatMinutes(minutes);
  }

  private translate(key: string): string {
    return this.localization.translate(key);
  }
}

/** What the office and customers have written is text, whatever it looks like. */
function lines(...texts: readonly (string | undefined)[]): string {
  // Blank texts go first, such as the lone space left when postal code and city are both missing.
  // Escaping comes before the join, so the line breaks put in here remain markup: "A", undefined
  // and "B" become one paragraph with A, a break and B.
  return `<p>${texts
    .filter((text) => text?.trim())
    .map(escapeMarkup)
    .join('<br>')}</p>`;
}

/**
 * The empty text for a missing date is dropped by lines(), so it leaves no blank line.
 */
function momentText(date?: Date): string {
  return date ? formatWithLocale(date, 'P HH:mm') : '';
}
