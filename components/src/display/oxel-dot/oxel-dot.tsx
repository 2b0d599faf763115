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
        {hasText && <span class="oxel-dot-text">{this.lines()}</span>}
        <slot />
      </Host>
    );
  }

  /** A time that is too wide for the plate, such as in enlarged text, goes on below its colon: none is ever cut. */
  private lines() {
    const [first, ...others] = String(this.text).split(':');
    return [first, ...others.map((part) => [':', <wbr />, part])];
  }
}
