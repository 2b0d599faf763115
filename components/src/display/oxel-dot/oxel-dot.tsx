import { Component, Host, Prop, h } from '@stencil/core';

/** The plate that says at a glance what an entry is, when it is and how it stands. */
@Component({ tag: 'oxel-dot', styleUrl: 'oxel-dot.css', shadow: false })
export class OxelDot {
  @Prop() text?: string | number;
  @Prop() icon?: string;
  /** CSS colour of the text, the icon and the ring. */
  @Prop() color?: string;
  /** CSS colour of the plate. */
  @Prop() background?: string;
  /** Stands out from what lies behind it. */
  @Prop() raised = false;
  /** Leads somewhere: a smaller plate with an underlined text. */
  @Prop() underline = false;
  @Prop() large = false;

  render() {
    const hasText = this.text != null && this.text !== '';
    const { raised, underline, large } = this;
    return (
      <Host
        class={{ 'has-text': hasText, raised, underline, large }}
        style={{ color: this.color!, backgroundColor: this.background! }}
      >
        {this.icon && <oxel-icon name={this.icon} />}
        {hasText && <span class="oxel-dot-text">{this.text}</span>}
        <slot />
      </Host>
    );
  }
}
