import { Component, Event, type EventEmitter, Prop, h } from '@stencil/core';
import { cssChannels } from '../../colours/css-channels';
import { relativeLuminance } from '../../colours/relative-luminance';

/** A coloured box that says one thing and can be tapped. */
@Component({ tag: 'oxel-event-item', styleUrl: 'oxel-event-item.css', shadow: true })
export class OxelEventItem {
  @Prop() text?: string;
  /** Any CSS colour; often the server's. */
  @Prop() color = 'green';
  @Prop() elevation = false;

  @Event() eventClick!: EventEmitter<MouseEvent>;

  render() {
    const { color } = this;
    const textColor = relativeLuminance(cssChannels(color)) > 0.5 ? 'rgba(0,0,0,0.9)' : 'rgba(255,255,255,1)';
    return (
      <button
        type="button"
        class={{ elevation: this.elevation }}
        style={{ backgroundColor: color, borderColor: color }}
        onClick={(click) => this.eventClick.emit(click)}
      >
        <oxel-text text={this.text} customColor={textColor} />
      </button>
    );
  }
}
