import { Component, Element, Host, Prop, State, Watch, h } from '@stencil/core';
import { type Paddings } from '../paddings';

const defaultPadding: Paddings = {
  // Leaves room for the steps that lie over the top, unless the page has none.
  paddingTop: 'var(--oxel-content-top)',
  paddingRight: 'var(--size-L)',
  paddingBottom: 'var(--size-M)',
  paddingLeft: 'var(--size-L)',
};

export interface ContentMargins {
  marginTop?: string;
  marginRight?: string;
  marginBottom?: string;
  marginLeft?: string;
}

/**
 * The scrolling body of a screen, with an arrow that points out content below the visible part. What is put in as `head`
 * stands still above it, unless it would take more than half of the height: then it scrolls along.
 */
@Component({ tag: 'oxel-content', styleUrl: 'oxel-content.css', shadow: true })
export class OxelContent {
  @Prop() contentPadding?: Paddings;
  @Prop() contentMargin?: ContentMargins;
  @Prop() zIndex?: number;
  @Prop() overflowIndicator = true;
  /** Pixels that content must reach below the bottom before the arrow shows. */
  @Prop() overflowThreshold = 16;
  /** Names what is shown: something else begins at its top. */
  @Prop() contentKey?: string;

  @State() margin: ContentMargins = {};
  @State() padding: Paddings = defaultPadding;
  @State() showOverflowIndicator = false;
  /** Without a footer below it, the floating bar lies over the content. */
  @State() isAtPageBottom = false;
  @State() isHeadLong = false;

  @Element() host!: HTMLElement;

  private scroll?: HTMLElement;
  private inner?: HTMLElement;
  private arrow?: HTMLElement;
  private observer?: ResizeObserver;

  @Watch('contentPadding')
  @Watch('contentMargin')
  componentWillLoad() {
    this.padding = { ...defaultPadding, ...this.contentPadding };
    this.margin = { ...this.contentMargin };
  }

  @Watch('contentKey')
  showTop() {
    if (this.scroll) this.scroll.scrollTop = 0;
  }

  componentDidLoad() {
    this.observe();
  }

  connectedCallback() {
    // Only when it comes back to the page: before the first drawing there is nothing to observe.
    if (this.inner) this.observe();
  }

  disconnectedCallback() {
    this.observer?.disconnect();
  }

  private observe() {
    this.observer = new ResizeObserver(this.measure);
    this.observer.observe(this.inner!);
    this.observer.observe(this.scroll!);
  }

  private goOn = () => {
    const behavior = matchMedia('(prefers-reduced-motion: reduce)').matches ? 'auto' : 'smooth';
    this.scroll!.scrollBy({ top: this.scroll!.clientHeight * 0.8, behavior });
  };

  private measure = () => {
    const content = this.inner!.getBoundingClientRect();
    const visible = this.host.getBoundingClientRect();
    const overflow = content.bottom - visible.bottom - this.overflowThreshold;
    this.showOverflowIndicator = this.overflowIndicator && overflow > 0 && !this.isArrowOnPad();
    this.isAtPageBottom = visible.height > 0 && visible.bottom >= window.innerHeight - 1;
    const head = this.host.querySelector(':scope > [slot=head]');
    this.isHeadLong = !!head && head.clientHeight > visible.height / 2;
  };

  /** A stroke that began on the arrow would be missing in the signature. */
  private isArrowOnPad(): boolean {
    const arrow = this.arrow!.getBoundingClientRect();
    return [...this.host.querySelectorAll('oxel-signature-pad')].some((pad) => {
      const { top, bottom } = pad.getBoundingClientRect();
      return top < arrow.bottom && bottom > arrow.top;
    });
  }

  render() {
    const head = <slot name="head" />;
    return (
      <Host
        class={{ 'at-page-bottom': this.isAtPageBottom }}
        style={{ ...this.margin, zIndex: String(this.zIndex ?? 'auto') }}
      >
        {!this.isHeadLong && head}
        <div
          class="scroll"
          tabindex={0}
          style={{ ...this.padding, scrollPaddingTop: this.padding.paddingTop }}
          ref={(scroll) => (this.scroll = scroll)}
          onScroll={this.measure}
        >
          {this.isHeadLong && head}
          <div class="inner" ref={(inner) => (this.inner = inner)}>
            <slot />
          </div>
          {/* Takes the taps meant for it. In here, a swipe that begins on it moves the content. */}
          <div
            class={{ more: true, shown: this.showOverflowIndicator }}
            aria-hidden="true"
            ref={(arrow) => (this.arrow = arrow)}
            onClick={this.goOn}
          >
            <oxel-icon name="arrow-down-outline" fontSize="22px" />
          </div>
        </div>
        <slot name="fixed" />
      </Host>
    );
  }
}
