import { Component, Event, type EventEmitter, Host, Prop, h } from '@stencil/core';
import { defineCustomElement as defineIonRippleEffect } from '@ionic/core/components/ion-ripple-effect.js';
import { pressByKey } from '../../kit/press-by-key';
import { type PrimaryActionTrigger, type Zone, actionOfZone } from './tap-zones';

defineIonRippleEffect();

/** The row of nearly every list: a symbol, a content and at most one thing at the end, each of which can be tapped. */
@Component({ tag: 'oxel-item', styleUrl: 'oxel-item.css', shadow: true })
export class OxelItem {
  @Prop() icon?: string;
  @Prop() suffixIcon?: string;
  /** A line under the item, over its full width or from the content column on. */
  @Prop() divider: 'none' | 'full' | 'half' = 'none';
  @Prop() condensed = false;
  /** Without indent on the left. */
  @Prop() internal = false;
  /** Keeps the prefix column without an icon. */
  @Prop() prefixed = false;
  /** The part of the row that sends `primaryAction`; "default" is the prefix and the content. */
  @Prop() primaryActionTrigger: PrimaryActionTrigger = 'default';
  /** The suffix column can be tapped. */
  @Prop() enableSecondaryAction = false;
  @Prop() testId?: string;
  /** Accepted without effect. */
  @Prop() contentAlign = 'flex-start';
  /** Lets screen readers and keyboards know that the content can be tapped; it looks the same. */
  @Prop() enablePrimaryAction = false;

  @Event() primaryAction!: EventEmitter<MouseEvent>;
  @Event() secondaryAction!: EventEmitter<MouseEvent>;

  private tap(zone: Zone, click: MouseEvent) {
    const action = actionOfZone(zone, this.primaryActionTrigger, this.enableSecondaryAction);
    if (action) this[action].emit(click);
  }

  render() {
    const { condensed, internal, divider } = this;
    return (
      <Host class={{ condensed, internal, [`divider-${divider}`]: true }} data-testid={this.testId}>
        <div class="row">
          <div class="above" onClick={(click) => this.tap('content', click)} />
          <div class="label">
            <slot name="label" />
          </div>
          {(this.icon || this.prefixed) && this.prefix()}
          {this.content()}
          {this.suffixIcon && this.suffix()}
        </div>
      </Host>
    );
  }

  private content() {
    const isButton =
      this.enablePrimaryAction && actionOfZone('content', this.primaryActionTrigger, false) !== undefined;
    return (
      <div
        id="content"
        class="content"
        role={isButton ? 'button' : undefined}
        tabindex={isButton ? 0 : undefined}
        onClick={(click) => this.tap('content', click)}
        onKeyDown={pressByKey}
      >
        <slot />
      </div>
    );
  }

  private prefix() {
    const content = [this.icon && <oxel-icon name={this.icon} size="medium" />, <slot name="prefix" />];
    const tap = (click: MouseEvent) => this.tap('prefix', click);
    if (this.primaryActionTrigger !== 'prefix') {
      return (
        <div class="prefix" onClick={tap}>
          {content}
        </div>
      );
    }
    return (
      <button type="button" class="prefix tappable ion-activatable" aria-labelledby="content" onClick={tap}>
        {content}
        <ion-ripple-effect />
      </button>
    );
  }

  private suffix() {
    const content = [<oxel-icon name={this.suffixIcon} size="medium" />, <slot name="suffix" />];
    if (!this.enableSecondaryAction) return <div class="suffix">{content}</div>;
    return (
      <button
        type="button"
        class="suffix ion-activatable"
        aria-labelledby="content"
        onClick={(click) => this.tap('suffix', click)}
      >
        {content}
        <ion-ripple-effect />
      </button>
    );
  }
}
