import { Component, Host, Prop, h } from '@stencil/core';

/** A heading line inside the body of a screen. */
@Component({ tag: 'oxel-subheader', styleUrl: 'oxel-subheader.css', shadow: true })
export class OxelSubheader {
  @Prop() text?: string;
  @Prop() icon?: string;
  /** Keeps the prefix column without an icon. */
  @Prop() prefixed = false;
  /** Without indent on the left. */
  @Prop() internal = false;
  /** In the dark primary colour instead of the text colour. */
  @Prop() primary = true;
  /** Name of a theme spacing step; empty for none. */
  @Prop() topSpacing = 'S';
  @Prop() bottomSpacing = 'S';
  /** Accepted without effect, like `color`. */
  @Prop() as?: string;
  @Prop() color?: string;

  render() {
    const { internal, primary, icon } = this;
    const paddingTop = spacingStep(this.topSpacing);
    const paddingBottom = spacingStep(this.bottomSpacing);
    return (
      <Host class={{ internal, primary }} style={{ paddingTop, paddingBottom }}>
        {(icon || this.prefixed) && (
          <span class="prefix">{icon && <oxel-icon name={icon} size="medium" />}</span>
        )}
        <span class="text">
          {this.text}
          <slot />
        </span>
      </Host>
    );
  }
}

const spacingStep = (step: string) => (step ? `var(--size-${step})` : '0');
