import { Component, Host, Prop, h } from '@stencil/core';
import { getColorVariable } from '../../colours/get-color-variable';
import { type PieSlice, badgeTextSize, sliceDashes } from './slice-dashes';

/** A ring that shows how much of something is done, with its numbers inside. */
@Component({ tag: 'oxel-pie', styleUrl: 'oxel-pie.css', shadow: true })
export class OxelPie {
  /** The whole. */
  @Prop() volume = 100;
  /** What the tiny form shows as done. */
  @Prop() finished?: number;
  /** What is counted. */
  @Prop() contentName?: string;
  @Prop() slices?: PieSlice[];
  /** CSS colour. */
  @Prop() centerColor = 'white';
  /** "tiny" is a badge in the top right corner of a screen. */
  @Prop() size?: 'tiny';

  render() {
    const isTiny = this.size === 'tiny';
    return (
      <Host class={{ tiny: isTiny }}>
        <div class="drawing">
          {this.ring()}
          {isTiny ? this.badgeText() : this.legend()}
        </div>
      </Host>
    );
  }

  private ring() {
    const slices = this.slices ?? [];
    return (
      <svg viewBox="0 0 64 64" aria-hidden="true">
        {sliceDashes(slices, this.volume).map(({ length, start }, index) => (
          <circle
            class="slice"
            cx="32"
            cy="32"
            r="16"
            style={{
              stroke: getColorVariable(slices[index].color)!,
              strokeDasharray: `${length} 100`,
              strokeDashoffset: `${-start}`,
            }}
          />
        ))}
        <circle cx="32" cy="32" r="24" style={{ fill: this.centerColor }} />
      </svg>
    );
  }

  private badgeText() {
    const text = `${this.finished || 0}/${this.volume}`;
    return (
      <div class="badge" style={{ fontSize: badgeTextSize(text, this.volume) }}>
        {text}
      </div>
    );
  }

  private legend() {
    return (
      <div class="legend">
        <div class="whole">
          {this.contentName && <div class="name">{this.contentName}</div>}
          <div class="number">{this.volume}</div>
        </div>
        {this.slices?.map(({ amount, color, legend }) => (
          <div class="part" style={{ color: getColorVariable(color)! }}>
            {legend && <div class="name">{legend}</div>}
            <div class="number">{amount}</div>
          </div>
        ))}
      </div>
    );
  }
}
