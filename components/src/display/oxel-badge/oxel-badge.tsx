import { Component, Element, Host, Prop, h } from '@stencil/core';
import { getColorVariable } from '../../colours/get-color-variable';

/** CSS margins by their script names. */
export type Margins = Partial<
  Record<'marginTop' | 'marginRight' | 'marginBottom' | 'marginLeft' | 'margin', string>
>;

/** A number or a few characters in a pill. */
@Component({ tag: 'oxel-badge', styleUrl: 'oxel-badge.css', shadow: true })
export class OxelBadge {
  /** Without a value there is no badge; 0 is a value. */
  @Prop() value?: string | number | null;
  @Prop() icon?: string;
  @Prop() fill: 'solid' | 'outline' = 'solid';
  /** Name of a theme colour. */
  @Prop() color = 'blank';
  @Prop() badgeMargin?: Margins;

  @Element() host!: HTMLElement;

  render() {
    return (
      <Host hidden={this.isEmpty()}>
        <div class={this.fill} style={{ ...this.colours(), ...this.badgeMargin }}>
          {this.icon && <oxel-icon name={this.icon} />}
          {this.value}
          <slot />
        </div>
      </Host>
    );
  }

  private isEmpty(): boolean {
    return this.value == null || (this.value === '' && !this.icon && !this.host.textContent?.trim());
  }

  private colours(): Record<string, string> {
    const color = getColorVariable(this.color)!;
    if (this.fill === 'outline') return { color };
    return { backgroundColor: color, color: getColorVariable(this.color, 'contrast')! };
  }
}
