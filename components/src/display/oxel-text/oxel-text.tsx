import { Component, Host, Prop, h } from '@stencil/core';
import { getColorVariable } from '../../colours/get-color-variable';

/** A text in one of the application's text types. */
@Component({ tag: 'oxel-text', styleUrl: 'oxel-text.css', shadow: true })
export class OxelText {
  /** Name of a theme colour. */
  @Prop() color?: string;
  /** Any CSS colour; wins over `color`. */
  @Prop() customColor?: string;
  @Prop() condensed = false;
  @Prop() text?: string;
  /** "body", "heading", "subheading", "teaser", "label", "button" or "caption"; any other has no style of its own. */
  @Prop() textType = 'body';

  render() {
    const color = this.customColor || getColorVariable(this.color) || getColorVariable('dark', 'shade')!;
    return (
      <Host
        style={{ color }}
        class={{ [`type-${this.textType}`]: !!this.textType, condensed: this.condensed }}
      >
        {this.text && <span>{this.text}</span>}
        <slot />
      </Host>
    );
  }
}
