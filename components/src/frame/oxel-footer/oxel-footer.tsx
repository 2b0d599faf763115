import { Component, Host, Method, Prop, State, h } from '@stencil/core';
import { type Paddings } from '../paddings';
import { followOpenMenus } from './folded-footers';

const defaultPadding: Paddings = {
  paddingTop: 'var(--size-L)',
  paddingRight: 'var(--size-L)',
  paddingBottom: 'var(--size-M)',
  paddingLeft: 'var(--size-L)',
};

const none: Paddings = { paddingTop: '0', paddingRight: '0', paddingBottom: '0', paddingLeft: '0' };

/** The box below the content of a screen: what finishes the screen stands here. */
@Component({ tag: 'oxel-footer', styleUrl: 'oxel-footer.css', shadow: true })
export class OxelFooter {
  /** Pinned to the bottom of the positioned container. */
  @Prop() fixed = false;
  /** A line on top, a white fade above, or neither. */
  @Prop() edge: 'border' | 'fade' | 'none' = 'border';
  @Prop() footerPadding?: Paddings;

  @State() visibility = true;
  @State() padding: Paddings = defaultPadding;
  @State() isFolded = false;

  private leaveOpenMenus?: () => void;

  connectedCallback() {
    this.leaveOpenMenus = followOpenMenus((isFolded) => (this.isFolded = isFolded));
  }

  disconnectedCallback() {
    this.leaveOpenMenus?.();
  }

  componentWillLoad() {
    this.padding = this.visibility ? { ...defaultPadding, ...this.footerPadding } : none;
  }

  @Method()
  async showFooter(visible: boolean): Promise<void> {
    this.visibility = visible;
  }

  render() {
    const { fixed, edge, visibility, isFolded: folded } = this;
    return (
      <Host class={{ fixed, folded, [`edge-${edge}`]: true, away: !visibility }}>
        <div class="clip">
          <div class="box" style={{ ...this.padding }}>
            <slot />
          </div>
        </div>
      </Host>
    );
  }
}
