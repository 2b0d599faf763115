/*
 * Turns a break into the heading, icon and detail that the shared pause card shows, and passes a
 * click on the card on together with the break. The lines are computed from the input, so they
 * follow when another break comes in.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import type { BreakItem } from '../../../../work/day/call-list-item';
import { DateFormatter } from '../../../../platform/format/date-formatter';
import { LocalizationService } from '../../../../platform/localisation/localization.service';
import { type BreakType, breakTypeTable } from '../../../../work/pauses/break-type';
import { PauseCardComponent } from './pause-card.component';

/** A break that the tour plans, or one that was taken. */
@Component({
  selector: 'oxel-call-list-break-item',
  imports: [PauseCardComponent],
  template: `
    <oxel-pause-card
      [item]="breakItem()"
      [lines]="lines()"
      (cardClick)="callListBreakItemClick.emit(breakItem())"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CallListBreakItemComponent {
  private readonly dates = inject(DateFormatter);
  private readonly localization = inject(LocalizationService);

  readonly breakItem = input.required<BreakItem>();
  readonly callListBreakItemClick = output<BreakItem>();

  /**
   * With 30 minutes the detail reads as 30, the short word for minutes and the break's name; the
   * non-breaking space keeps the last two on one line.
   */
  protected readonly lines = computed(() => {
    const { breakType, data } = this.breakItem();
    const { icon, label } = breakTypeTable[breakType as BreakType];
    const name = this.localization.translate(label);
    const minutes = this.localization.translate('global_time_minutes_abbrev');
    return {
      heading: `${name}: ${this.timeWindow(data)}`,
      icon,
      detail: `${data.duration} ${minutes}\u00a0${name}`,
    };
  });

  /**
   * The window's start wins over the break's own start, but the window's end counts only together
   * with its start. With a window end alone, the text runs from start to end and the window is
   * ignored.
   */
  private timeWindow({ start, end, timeWindowStart, timeWindowEnd }: BreakItem['data']): string {
    return this.localization.translate({
      key: 'global_timewindow_between',
      DateTimeFrom: this.dates.formatTime(timeWindowStart ?? start),
      DateTimeTo: this.dates.formatTime(timeWindowStart && timeWindowEnd ? timeWindowEnd : end),
    });
  }
}
