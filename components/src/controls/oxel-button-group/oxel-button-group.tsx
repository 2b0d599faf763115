import { Component, Host, Prop, State, h } from '@stencil/core';
import { type Paddings } from '../../frame/paddings';

const none: Paddings = { paddingTop: '0', paddingRight: '0', paddingBottom: '0', paddingLeft: '0' };

/** A row of buttons. */
@Component({ tag: 'oxel-button-group', styleUrl: 'oxel-button-group.css', shadow: true })
export class OxelButtonGroup {
  /** A flex justification, such as "space-between". */
  @Prop() align = 'flex-end';
  @Prop() hidden = false;
  @Prop() internalSpacing?: Paddings;
  /** A flex wrapping, such as "nowrap". */
  @Prop() wrap = 'wrap';

  @State() padding: Paddings = none;

  componentWillLoad() {
    if (this.hidden) return;
    this.padding = { ...none, paddingTop: 'var(--size-S)', ...this.internalSpacing };
  }

  render() {
    return (
      <Host class={{ closed: this.hidden }}>
        <div class="clip">
          <div class="row" style={{ ...this.padding, justifyContent: this.align, flexWrap: this.wrap }}>
            <slot />
          </div>
        </div>
      </Host>
    );
  }
}
