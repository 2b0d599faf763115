import { Component, Element, Event, type EventEmitter, Host, Prop, State, Watch, h } from '@stencil/core';
import { defineCustomElement as defineIonButton } from '@ionic/core/components/ion-button.js';
import { kitColorStyle } from '../../colours/kit-color-style';

defineIonButton();

/** A button that can also submit or reset the form around it. */
@Component({
  tag: 'oxel-button',
  styleUrls: {
    ios: ['../../kit/button.css', 'oxel-button.css', 'oxel-button.ios.css'],
    md: ['../../kit/button.css', 'oxel-button.css'],
  },
  shadow: true,
})
export class OxelButton {
  /** Name of a theme colour. */
  @Prop() color?: string;
  @Prop() fill?: 'solid' | 'outline' | 'clear' | 'default';
  @Prop() expand?: 'block' | 'full';
  @Prop() shape?: 'round';
  @Prop() size?: 'small' | 'default' | 'large';
  @Prop({ reflect: true }) disabled = false;
  @Prop() type: 'button' | 'submit' | 'reset' = 'button';
  /** What a screen reader says in place of the content: a symbol has no words of its own. */
  @Prop({ attribute: 'aria-label' }) spokenLabel?: string;
  /** "true" or "false" on a button that opens and closes something. */
  @Prop({ attribute: 'aria-expanded' }) spokenExpanded?: string;

  /** A tap on a button of type "button"; the others act on their form instead. */
  @Event() buttonClick!: EventEmitter<MouseEvent>;

  @Element() host!: HTMLElement;
  @State() isIconOnly = false;

  private isInToolbar = false;
  private formButton?: HTMLButtonElement;

  connectedCallback() {
    this.isInToolbar = this.host.closest('ion-toolbar') !== null;
    this.findIconOnly();
    this.placeFormButton();
  }

  disconnectedCallback() {
    this.formButton?.remove();
  }

  /**
   * The form doesn't see the button in the shadow root: a hidden one beside it presses for it,
   * and lets the Enter key in a field do the same.
   */
  @Watch('type')
  @Watch('disabled')
  placeFormButton() {
    this.formButton?.remove();
    this.formButton = undefined;
    if (this.type === 'button') return;
    const button = document.createElement('button');
    button.type = this.type;
    button.disabled = this.disabled;
    button.hidden = true;
    button.slot = 'form';
    this.formButton = this.host.appendChild(button);
  }

  private findIconOnly = () => {
    this.isIconOnly = this.host.querySelector(':scope > [slot="icon-only"]') !== null;
  };

  private press = (click: MouseEvent) => {
    if (this.disabled) return;
    if (this.type === 'button') {
      this.buttonClick.emit(click);
      return;
    }
    click.preventDefault();
    if (this.formButton?.form) this.formButton.click();
  };

  render() {
    const { expand, isIconOnly, isInToolbar, color } = this;
    return (
      <Host class={{ wide: !!expand, 'in-toolbar': isInToolbar, 'icon-only': isIconOnly, coloured: !!color }}>
        <ion-button
          color={color}
          fill={this.fill ?? (isInToolbar ? 'clear' : undefined)}
          expand={expand}
          shape={this.shape}
          size={this.size}
          disabled={this.disabled}
          aria-label={this.spokenLabel}
          aria-expanded={this.spokenExpanded}
          style={kitColorStyle(color)}
          onClick={this.press}
        >
          <slot name="start" slot="start" />
          {isIconOnly && <slot name="icon-only" slot="icon-only" />}
          <slot onSlotchange={this.findIconOnly} />
          <slot name="end" slot="end" />
        </ion-button>
      </Host>
    );
  }
}
