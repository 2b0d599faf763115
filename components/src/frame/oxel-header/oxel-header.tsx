import { Component, Prop, State, h } from '@stencil/core';
import { type Paddings } from '../paddings';

/** The box above the content of a screen. */
@Component({ tag: 'oxel-header', styleUrl: 'oxel-header.css', shadow: true })
export class OxelHeader {
  /** Accepted; the box keeps its own spacing. */
  @Prop() headerPadding?: Paddings;
  @State() padding?: Paddings;

  render() {
    return (
      <div>
        <slot />
      </div>
    );
  }
}
