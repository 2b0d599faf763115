import { Component, Element, Event, type EventEmitter, Listen, Prop, State, Watch, h } from '@stencil/core';
import { defineCustomElement as defineIonInput } from '@ionic/core/components/ion-input.js';
import { kitColorStyle } from '../../colours/kit-color-style';
import { createPopover } from '../../kit/create-popover';
import { type OptionsListSelection } from '../oxel-options-list/oxel-options-list';
import { type Datalist, type MatchFrom, hasOption, matchingOptions, valueOfText } from './datalist';

defineIonInput();

/** A text field that proposes known entries while the user types, or completes them by itself. */
@Component({
  tag: 'oxel-autocomplete',
  styleUrls: ['../../kit/input.css', 'oxel-autocomplete.css'],
  shadow: true,
})
export class OxelAutocomplete {
  /** Empties the field a while after a match or the Enter key. */
  @Prop() autoClear = false;
  @Prop() autoClearDelay = 2000;
  @Prop() autofocus = false;
  /** Shows no list: completes the text as soon as one entry remains, or, where it may still go on, when it is done. */
  @Prop() autoMatch = false;
  @Prop() capitalize = false;
  @Prop() clearable = false;
  /** Name of a theme colour. */
  @Prop() color?: string;
  @Prop() datalist?: Datalist;
  @Prop() disabled = false;
  @Prop() inputmode?: 'none' | 'text' | 'tel' | 'url' | 'email' | 'numeric' | 'decimal' | 'search';
  @Prop() labelPosition?: string;
  @Prop() matchFrom: MatchFrom = 'all';
  /** Characters needed before anything is proposed or told. */
  @Prop() minMatchingChars = 3;
  @Prop() placeholder?: string;
  @Prop() required = false;
  @Prop() type: 'text' | 'email' | 'number' | 'password' | 'search' | 'tel' | 'url' = 'text';
  /** The text in the field. */
  @Prop({ mutable: true }) inputValue?: string;
  /** What the text stands for. A value written from outside shows as it is. */
  @Prop({ mutable: true }) value?: string;

  @State() filteredOptions: string[] = [];
  @State() previousFilteredOptions: string[] = [];

  @Event() valueChanged!: EventEmitter<string>;
  @Event() autocompleteMatched!: EventEmitter<string>;
  @Event() autocompleteNoPossibleMatch!: EventEmitter<string>;
  @Event() valueOnEnterPressed!: EventEmitter<string>;
  /** After every change of `value`, typed or set; the one event that form controls of the kit listen to. */
  @Event() ionChange!: EventEmitter<{ value?: string }>;

  @Element() host!: HTMLElement;

  /** Text and value as they belong together; what differs from it was written from outside. */
  private settled: { text: string; value?: string } = { text: '' };
  /** The text that was matched or ended by Enter, until something is typed. */
  private done?: string;
  private list?: HTMLElement;
  private popover?: HTMLIonPopoverElement;

  componentWillLoad() {
    if (this.inputValue != null) this.settle(this.inputValue);
    else if (this.value != null) this.showWrittenValue(this.value);
  }

  disconnectedCallback() {
    this.closeList();
  }

  @Watch('value')
  showWrittenValue(value?: string) {
    if (value === this.settled.value) return;
    const text = value == null ? '' : String(value);
    this.settled = { text, value };
    if (text === (this.inputValue ?? '')) this.ionChange.emit({ value });
    else this.inputValue = text;
  }

  @Watch('inputValue')
  followText(newText?: string) {
    const text = newText ?? '';
    if (text !== this.settled.text) this.settle(text);
    this.filter(text);
    if (!this.autoMatch) {
      if (this.shouldOpenList(text)) void this.openList();
    } else if (!this.mayGoOn) this.match(text);
    this.valueChanged.emit(text);
    this.ionChange.emit({ value: this.value });
  }

  /** The list lies outside this element, so its choice is heard on the document, among those of all other lists. */
  @Listen('optionsListSelect', { target: 'document' })
  selectionHandler({ detail }: CustomEvent<OptionsListSelection>) {
    if (!this.list || detail.element !== this.list) return;
    this.closeList();
    this.setText(detail.value);
  }

  private setText(text: string) {
    this.settle(text);
    this.inputValue = text;
    // At once: a scanner that types writes its next sign before anything is drawn. And through the kit, which would else
    // draw its own text once more.
    const field = this.host.shadowRoot?.querySelector('ion-input');
    if (field) field.value = this.inputValue;
  }

  private settle(text: string) {
    const value = String(valueOfText(this.datalist, text));
    this.settled = { text, value };
    this.value = value;
  }

  private filter(text: string) {
    if (!this.datalist) return;
    if (this.filteredOptions.length > 0) this.previousFilteredOptions = [...this.filteredOptions];
    this.filteredOptions = matchingOptions(this.datalist, text, this.matchFrom);
    if (!this.isLongEnough(text) || (text && this.filteredOptions.length === 0)) this.closeList();
  }

  private match(text: string) {
    if (!this.isLongEnough(text)) return;
    const [option, ...others] = this.filteredOptions;
    if (option === undefined) this.autocompleteNoPossibleMatch.emit(text);
    else if (others.length > 0 || !text) return;
    else if (option === text) this.finishMatch(option);
    else this.setText(option);
  }

  /** The beginning of a known entry may be that of a new one. */
  private get mayGoOn(): boolean {
    return this.autoMatch && this.matchFrom === 'start';
  }

  private finishText() {
    const text = this.inputValue ?? '';
    if (!this.mayGoOn || text === this.done) return;
    this.match(text);
    if (this.inputValue !== text) this.match(this.inputValue!);
  }

  private finishMatch(option: string) {
    this.autocompleteMatched.emit(option);
    this.clearSoon();
  }

  /** What is typed meanwhile stays. */
  private clearSoon() {
    const done = this.inputValue;
    this.done = done;
    const clear = () => this.inputValue === done && this.setText('');
    if (this.autoClear) setTimeout(clear, this.autoClearDelay);
  }

  private isLongEnough(text: string): boolean {
    return text.length >= this.minMatchingChars;
  }

  /** Only for who is writing here: a text set by the application must not open a list over the page. */
  private shouldOpenList(text: string): boolean {
    return (
      this.host.matches(':focus-within') &&
      text !== '' &&
      this.isLongEnough(text) &&
      !hasOption(this.datalist, text) &&
      this.filteredOptions.length > 0 &&
      (!this.list || !haveSameEntries(this.filteredOptions, this.previousFilteredOptions))
    );
  }

  private async openList() {
    this.closeList();
    const list = Object.assign(document.createElement('oxel-options-list'), {
      options: this.filteredOptions,
      spokenLabel: this.placeholder,
    });
    this.list = list;
    const popover = await createPopover({
      component: list,
      cssClass: 'oxel-options-popover',
      event: new CustomEvent('open', { detail: { ionShadowTarget: this.host } }),
      size: 'cover',
      arrow: false,
      showBackdrop: false,
      translucent: true,
      keyboardClose: false,
      focusTrap: false,
    });
    if (this.list !== list) {
      popover.remove();
      return;
    }
    this.popover = popover;
    // The kit takes the focus from the page for every popover; the user is still typing.
    popover.addEventListener('ionPopoverWillPresent', () => this.field?.focus());
    await popover.present();
  }

  private get field() {
    return this.host.shadowRoot?.querySelector('input');
  }

  private closeList() {
    void this.popover?.dismiss();
    this.popover = undefined;
    this.list = undefined;
  }

  private take = (input: CustomEvent<{ value?: string | number | null }>) => {
    const text = String(input.detail.value ?? '');
    const { done } = this;
    this.done = undefined;
    // What is typed behind it begins the next text.
    const isNext = this.autoClear && done !== undefined && done === this.inputValue && text.startsWith(done);
    this.setText(isNext ? text.slice(done.length) : text);
  };

  private pressKey = (press: KeyboardEvent) => {
    if (press.key !== 'Enter') return;
    this.finishText();
    this.valueOnEnterPressed.emit(this.inputValue ?? '');
    this.clearSoon();
  };

  /** Whoever only looks at another application goes on afterwards. */
  private leaveField = () => {
    if (document.hasFocus()) this.finishText();
  };

  render() {
    const text = this.inputValue ?? '';
    const isKnown = hasOption(this.datalist, text);
    return (
      <ion-input
        class={{
          stacked: this.labelPosition === 'stacked',
          'valid-value': isKnown,
          'invalid-value': !isKnown && this.isLongEnough(text) && this.matchesNothing(text),
        }}
        aria-label={this.host.getAttribute('aria-label') ?? this.placeholder}
        disabled={this.disabled}
        color={this.color}
        style={kitColorStyle(this.color)}
        type={this.type}
        required={this.required}
        clearInput={this.clearable}
        autofocus={this.autofocus}
        inputmode={this.inputmode}
        autocapitalize={this.capitalize ? 'on' : 'off'}
        value={text}
        placeholder={this.placeholder}
        onIonInput={this.take}
        // The inner field tells its change only on being left; hosts have heard of it by then.
        onIonChange={(change) => change.stopPropagation()}
        onIonBlur={this.leaveField}
        onKeyDown={this.pressKey}
      />
    );
  }

  private matchesNothing(text: string): boolean {
    const { datalist, matchFrom } = this;
    if (!datalist || Object.keys(datalist).length === 0) return false;
    return matchingOptions(datalist, text, matchFrom).length === 0;
  }
}

function haveSameEntries(one: string[], other: string[]): boolean {
  return one.length === other.length && one.every((entry, index) => entry === other[index]);
}
