/*
 * Draws breaks and interruptions alike, as a tour item with a pause dot, a heading and a detail
 * row with an icon. The words come ready-made from the parent through the lines, while time,
 * colours and the disabled and read-only state are taken from the item here. A click is reported
 * without a payload; the parent adds the item.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  inject,
  input,
  output,
} from '@angular/core';
import type { BreakItem, InterruptionItem } from '../../../../work/day/call-list-item';
import { timeOfInterruption } from '../../../../work/day/begin-of-interruption';
import { getStatusColor } from '../../../../work/day/status-colors';
import { timeOfItem } from '../../../../work/day/time-of-item';
import { DateFormatter } from '../../../../platform/format/date-formatter';

export interface PauseLines {
  /** What it is, and when or how long. */
  readonly heading: string;
  readonly icon: string;
  /**
   * For a break the length stands here, for an interruption in the heading, so the test id for the
   * duration moves between the two rows with the item's type.
   */
  readonly detail: string;
}

/** The card of a break or an interruption: two lines that say what it is, when and how long. */
@Component({
  selector: 'oxel-pause-card',
  template: `
    <oxel-tour-item
      dot-icon="pause"
      [dotText]="time()"
      [dotColor]="dotColor()"
      [dotBackground]="dotBackground()"
      [disabled]="item().disabled"
      [overlay]="item().readonly"
      (tourItemClick)="cardClick.emit()"
    >
      <div slot="content" class="lines">
        <oxel-text
          text-type="teaser"
          [attr.data-test-id]="item().Type === 'interruption' ? 'interruption-item-duration' : null"
          [text]="lines().heading"
        />
        <div class="detail" [attr.data-test-id]="item().Type === 'break' ? 'break-item-duration' : null">
          <oxel-icon size="medium" [name]="lines().icon" />
          <oxel-text [text]="lines().detail" />
        </div>
      </div>
    </oxel-tour-item>
  `,
  styles: `
    .lines {
      padding: var(--size-L) var(--size-L) 0;
    }

    .detail {
      display: flex;
      gap: var(--size-M);
      align-items: center;
      margin-top: var(--size-S);
    }

    oxel-icon {
      color: var(--color-gray-500);
    }
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PauseCardComponent {
  private readonly dates = inject(DateFormatter);

  readonly item = input.required<BreakItem | InterruptionItem>();
  readonly lines = input.required<PauseLines>();
  readonly cardClick = output<void>();

  /**
   * A break goes straight to the formatter; an interruption does so only when timeOfInterruption
   * finds a time, and otherwise the dot stays without text. The check of the type comes first, so
   * that the data on its right is that of an interruption.
   */
  protected readonly time = computed(() => {
    const item = this.item();
    const hasTime = item.Type === 'break' || timeOfInterruption(item.data);
    return hasTime ? this.dates.formatTime(timeOfItem(item)) : '';
  });
  protected readonly dotColor = computed(() => getStatusColor(this.item().status, 'color'));
  protected readonly dotBackground = computed(() => getStatusColor(this.item().status));
}
