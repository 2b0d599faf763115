import { Component, Host, Prop, h } from '@stencil/core';
import { getColorVariable } from '../../colours/get-color-variable';

/** The small line above a value that says what it is. A long one goes on in a second line, then it is cut. */
@Component({ tag: 'oxel-label', styleUrl: 'oxel-label.css', shadow: true })
export class OxelLabel {
  @Prop() label?: string;
  /** Name of a theme colour. */
  @Prop() color?: string;
  /** Without space at the sides. */
  @Prop() internal = false;
  /** In line with the content of an item that has a prefix column. */
  @Prop() prefixed = false;
  @Prop() condensed = false;

  render() {
    const { internal, prefixed, condensed } = this;
    return (
      <Host class={{ internal, prefixed, condensed }} style={{ color: getColorVariable(this.color)! }}>
        <span class="text">
          {this.label}
          <slot />
        </span>
      </Host>
    );
  }
}
