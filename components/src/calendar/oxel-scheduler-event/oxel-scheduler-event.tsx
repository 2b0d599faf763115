import { Component, Host, Prop, h } from '@stencil/core';
import { getEventColorStyle } from '../../colours/get-event-color-style';
import { hasLightText } from '../../colours/has-light-text';
import { pixelsOf, pixelsToTime, px } from '../calendar-pixels';
import { timeOfDay } from '../calendar-texts';

/** Pixels below which the time and the text share a line, and below which they are written small. */
const twoLines = 38;
const oneLine = 20;

/** The block of one entry in the column of its day. */
@Component({ tag: 'oxel-scheduler-event', styleUrl: 'oxel-scheduler-event.css', shadow: true })
export class OxelSchedulerEvent {
  @Prop() eventId?: string;
  @Prop() start?: Date;
  /** In minutes. */
  @Prop() duration = 0;
  /** Pixels an hour. */
  @Prop() zoom = 32;
  /** Carried along, not shown. */
  @Prop() type?: string;
  @Prop() text?: string;
  /** A CSS colour. */
  @Prop() statusColor?: string;
  /** A hexadecimal text of the server's or the name of a theme colour. */
  @Prop() color?: string;

  render() {
    const { start, zoom, statusColor } = this;
    if (!start) return undefined;
    const height = pixelsOf(this.duration, zoom);
    const style = getEventColorStyle(this.color);
    return (
      <Host
        id={this.eventId}
        class={{
          condensed: height < twoLines,
          low: height < oneLine,
          light: hasLightText(style),
          'has-status': !!statusColor,
        }}
        style={{
          top: px(pixelsToTime(start, zoom)),
          height: px(height),
          '--fill': style?.backgroundColor as string,
          '--edge': style?.borderColor as string,
          '--text': style?.color as string,
          '--status': statusColor!,
        }}
      >
        <div class="words">
          <time>{timeOfDay(start)}</time>
          <span>{this.text}</span>
        </div>
      </Host>
    );
  }
}
