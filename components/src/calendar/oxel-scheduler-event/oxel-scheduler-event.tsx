import { Component, Prop, h } from '@stencil/core';
import { textScale } from '../calendar-pixels';
import { EventBlock } from '../event-block';

/** The block of one entry by itself, for a column of one's own. */
@Component({
  tag: 'oxel-scheduler-event',
  styleUrls: ['oxel-scheduler-event.css', '../event-block.css'],
  shadow: true,
})
export class OxelSchedulerEvent {
  @Prop() eventId = '';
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
    const { eventId: id, start, duration, zoom, text, statusColor, color } = this;
    const entry = start && { id, start, duration, text, statusColor, color };
    return entry && <EventBlock entry={entry} zoom={zoom} textScale={textScale()} />;
  }
}
