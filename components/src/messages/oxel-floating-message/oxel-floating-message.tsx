import { Component, Element, Event, type EventEmitter, Prop, State, Watch, h } from '@stencil/core';
import { getColorVariable } from '../../colours/get-color-variable';
import { reserveRoomFor } from './floating-reserve';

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

  connectedCallback() {
    this.follow();
  }

  disconnectedCallback() {
    reserveRoomFor(this.host, false);
  }

  @Watch('hide')
  follow() {
    this.show = !this.hide;
    reserveRoomFor(this.host, this.show);
  }

  render() {
    return (
      <button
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
