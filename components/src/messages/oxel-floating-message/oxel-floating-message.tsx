import { Component, Element, Event, type EventEmitter, Prop, State, Watch, h } from '@stencil/core';
import { getColorVariable } from '../../colours/get-color-variable';
import { freeRoomOf, reserveRoomFor } from './floating-reserve';

/** What runs now, on every screen: a bar above the bottom edge that ends it when tapped. */
@Component({ tag: 'oxel-floating-message', styleUrl: 'oxel-floating-message.css', shadow: true })
export class OxelFloatingMessage {
  @Prop() icon = 'add';
  @Prop() text?: string;
  /** Name of a theme colour. */
  @Prop() color = 'secondary';
  @Prop() hide = true;

  @State() show = false;

  @Event() floatingMessageClick!: EventEmitter<MouseEvent>;

  @Element() host!: HTMLElement;

  private bar?: HTMLElement;
  /** A long text takes a second line. */
  private readonly heightWatch = new ResizeObserver(() => this.follow());

  connectedCallback() {
    this.follow();
  }

  disconnectedCallback() {
    freeRoomOf(this.host);
  }

  componentDidLoad() {
    this.heightWatch.observe(this.bar!);
  }

  @Watch('hide')
  follow() {
    this.show = !this.hide;
    if (this.show && this.bar && this.host.isConnected) reserveRoomFor(this.host, this.bar.offsetHeight);
    else freeRoomOf(this.host);
  }

  render() {
    return (
      <button
        ref={(bar) => (this.bar = bar)}
        type="button"
        data-test-id="oxel-floating-message"
        class={{ bar: true, shown: this.show }}
        style={{
          backgroundColor: getColorVariable(this.color)!,
          color: getColorVariable(this.color, 'contrast')!,
        }}
        onClick={(click) => this.floatingMessageClick.emit(click)}
      >
        {this.icon && (
          <span class="disc">
            <oxel-icon name={this.icon} size="medium" />
          </span>
        )}
        <span class="texts">
          <span class="text">{this.text}</span>
          <slot />
        </span>
      </button>
    );
  }
}
