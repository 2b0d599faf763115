import { Component, Element, Event, type EventEmitter, Host, Prop, Watch, h } from '@stencil/core';
import { defineCustomElement as defineIonSearchbar } from '@ionic/core/components/ion-searchbar.js';
import { kitColorStyle } from '../../colours/kit-color-style';

defineIonSearchbar();

/** A search field whose `value` keeps in step with what is typed. */
@Component({
  tag: 'oxel-searchbar',
  styleUrls: ['../../kit/searchbar.css', 'oxel-searchbar.css'],
  shadow: true,
})
export class OxelSearchbar {
  @Prop({ mutable: true }) value?: string;
  @Prop() placeholder?: string;
  /** Milliseconds without a keystroke before `value` follows. */
  @Prop() debounce?: number | string;
  /** Name of a theme colour. */
  @Prop() color?: string;
  @Prop() mode?: 'ios' | 'md';

  /** After every change of `value`, typed or set; the one event that form controls of the kit listen to. */
  @Event() ionChange!: EventEmitter<{ value?: string }>;

  @Element() host!: HTMLElement;

  /** Among the groups of articles it shows by its colour that not all of them are to be seen. */
  private isInAccordion = false;
  private bar?: HTMLIonSearchbarElement;

  connectedCallback() {
    this.isInAccordion = this.host.closest('.article-accordion-searchbar') !== null;
  }

  /** The kit calls every search field "search text". */
  async componentDidRender() {
    const field = await this.bar?.getInputElement();
    if (field && this.placeholder) field.ariaLabel = this.placeholder;
  }

  @Watch('value')
  tellChange(value?: string) {
    this.ionChange.emit({ value });
  }

  private type = (input: CustomEvent<{ value?: string | null }>) => {
    this.value = input.detail.value ?? '';
  };

  render() {
    const debounce = this.debounce == null ? undefined : Number(this.debounce);
    return (
      <Host class={{ filtering: this.isInAccordion && !!this.value }}>
        <ion-searchbar
          color={this.color}
          debounce={debounce}
          mode={this.mode}
          placeholder={this.placeholder ?? ''}
          value={this.value}
          style={kitColorStyle(this.color)}
          ref={(bar) => (this.bar = bar)}
          onIonInput={this.type}
          // The bar tells its change only on leaving the field; hosts have heard of it by then.
          onIonChange={(change) => change.stopPropagation()}
        />
      </Host>
    );
  }
}
