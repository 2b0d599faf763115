import { Component, Event, type EventEmitter, Host, Prop, State, Watch, h } from '@stencil/core';
import { clearNumbersFor, writeNumber } from '../../../../src/core/format/typed-number';
import { selectAll } from '../../../../src/platform/focus/select-all';
import { formattingLocaleOf } from '../../../../src/platform/localisation/languages';
import { type AmountLimits, clampAmount, parseAmount, smallAmountSize, steppedAmount } from './amounts';

export interface AmountChangeEvent {
  dataId?: string;
  /** The amount asked for. */
  actualAmount: number;
}

export interface AmountInputEvent {
  dataId?: string;
  inputAmount: number;
}

export interface UnreadableAmountEvent {
  /** Only whole pieces are counted. */
  isWhole: boolean;
  /** How to write it. */
  example: string;
}

const highest = 999999;
const editDebounce = 30;

/**
 * An amount with buttons to step it and, where allowed, a field to type it.
 * It only asks for another amount; the host owns it and feeds it back into `actualAmount`.
 */
@Component({ tag: 'oxel-amount', styleUrl: 'oxel-amount.css', shadow: true })
export class OxelAmount {
  /** Comes back with every event. */
  @Prop() dataId?: string;
  @Prop() minAmount = 0;
  /** What may be typed although the buttons stop earlier: half a metre, where they count whole ones. */
  @Prop() minTypedAmount?: number;
  @Prop() maxAmount = highest;
  @Prop() actualAmount = highest;
  /** Without it every step leads straight to the limit. */
  @Prop() isDivisible = true;
  /** One button on each side for each of them; without any there is the single step of 1. */
  @Prop() countSteps?: number[];
  /** Shows the maximum below the amount, like a fraction. */
  @Prop() showMaxAmount = false;
  @Prop() manualInput = false;
  /** Typed amounts may have decimals. */
  @Prop() useFloatingPoint = false;
  @Prop() readonlyAmount = false;
  /** CSS colour of the amount and the maximum. */
  @Prop() amountColor?: string;
  @Prop() unit?: string;
  /** Prefix of the test ids. */
  @Prop() dataTestid?: string;
  /** A field left without an amount takes its old one back and tells nobody. */
  @Prop() skipEmitOnBlur = false;
  /** What is counted, for a screen reader. */
  @Prop({ attribute: 'aria-label' }) spokenLabel?: string;

  @State() inputHasFocus = false;

  @Event() changeAmount!: EventEmitter<AmountChangeEvent>;
  /** While the amount is being typed. */
  @Event() inputChange!: EventEmitter<AmountInputEvent>;

  /** The field was left with a text that is no clear number, or has decimals, and has its old amount back. */
  @Event() unreadableAmount!: EventEmitter<UnreadableAmountEvent>;

  private field?: HTMLInputElement;
  private lastInputChange?: number;
  /** When the field last got the focus; what is typed is held against it. */
  private lastValidValue = 0;
  /** Asked for a moment ago: the host hasn't had the time to feed it back. */
  private requested?: number;
  private edit?: ReturnType<typeof setTimeout>;

  disconnectedCallback() {
    clearTimeout(this.edit);
    // A row that scrolls away comes back with another amount, and iPhones don't say that its field lost the focus.
    this.leaveField();
  }

  componentDidRender() {
    this.writeField();
  }

  @Watch('actualAmount')
  takeAnswer() {
    this.requested = undefined;
  }

  private get limits(): AmountLimits {
    return { min: this.minAmount ?? 0, max: this.maxAmount ?? highest };
  }

  /** Two hurried taps are two steps, and a tap right after typing starts from what was typed. */
  private get newestAmount(): number {
    return this.requested ?? this.actualAmount;
  }

  private get locale(): string {
    return formattingLocaleOf(document.documentElement.lang);
  }

  private get steps(): number[] {
    return this.countSteps?.length ? this.countSteps : [1];
  }

  private request(actualAmount: number) {
    this.requested = actualAmount;
    this.changeAmount.emit({ dataId: this.dataId, actualAmount });
    requestAnimationFrame(() => setTimeout(() => this.endRequest(actualAmount)));
  }

  /** A host that hasn't answered by now keeps its amount. */
  private endRequest(amount: number) {
    if (this.requested !== amount) return;
    this.requested = undefined;
    this.writeField();
  }

  private press(step: number) {
    // Not every browser takes the focus off the field by itself.
    this.field?.blur();
    const amount = steppedAmount(this.newestAmount, this.isDivisible ? step : step * Infinity, this.limits);
    if (Math.sign(amount - this.newestAmount) === Math.sign(step)) this.request(amount);
  }

  private readField(): number | undefined {
    const amount = parseAmount(this.field?.value ?? '', this.useFloatingPoint, this.locale);
    const { min, max } = this.limits;
    return amount === undefined ? undefined : clampAmount(amount, { min: this.minTypedAmount ?? min, max });
  }

  private write(amount: number): string {
    return writeNumber(amount, this.locale);
  }

  /** While it has the focus, its text is the user's. */
  private writeField() {
    if (!this.field || this.inputHasFocus) return;
    this.field.value = this.write(this.newestAmount);
    this.fitField();
  }

  private fitField = () => {
    this.field!.style.setProperty('--characters', String(this.field!.value.length));
  };

  private enterField = () => {
    // A question over the page has taken it back already.
    if (!this.field!.matches(':focus')) return;
    this.inputHasFocus = true;
    this.lastValidValue = this.newestAmount;
    selectAll(this.field!);
  };

  private leaveField = () => {
    if (!this.inputHasFocus) return;
    this.inputHasFocus = false;
    // An amount that its field couldn't take, such as one with decimals, stays as long as nobody types.
    if (this.field!.value !== this.write(this.lastValidValue)) this.commit();
    this.writeField();
  };

  private commit() {
    const amount = this.readField();
    if (amount === undefined) {
      const text = this.field!.value.trim();
      const example = clearNumbersFor(text, this.locale);
      if (text) this.unreadableAmount.emit({ isWhole: !this.useFloatingPoint, example });
      if (!this.skipEmitOnBlur) this.request(this.lastValidValue);
    } else if (amount !== this.lastValidValue) {
      this.request(amount);
    }
  }

  private typeIntoField = () => {
    this.fitField();
    clearTimeout(this.edit);
    this.edit = setTimeout(() => this.tellEdit(), editDebounce);
  };

  private tellEdit() {
    const inputAmount = this.readField();
    if (inputAmount === undefined || inputAmount === this.lastInputChange) return;
    this.lastInputChange = inputAmount;
    this.inputChange.emit({ dataId: this.dataId, inputAmount });
  }

  /**
   * Phones don't tell which key was pressed, only what it is about to write. A decimal sign stays also where whole pieces are
   * counted: without it, "2,5" would become 25.
   */
  private refuseOthers = (input: InputEvent) => {
    if (input.inputType === 'insertText' && !/^[\d.,]*$/.test(input.data ?? '')) input.preventDefault();
  };

  private leaveOnEnter = ({ key }: KeyboardEvent) => {
    if (key === 'Enter') this.field!.blur();
  };

  render() {
    const { readonlyAmount, steps } = this;
    const isPlain = readonlyAmount && !this.countSteps?.length;
    return (
      <Host
        role="group"
        data-each-tap
        class={{ plain: isPlain, 'in-steps': steps.length > 1, 'in-many-steps': steps.length > 2 }}
      >
        <div class="buttons minus">{steps.map((step) => this.button(-step))}</div>
        {this.manualInput && !readonlyAmount ? this.entry() : this.display()}
        <div class="buttons">{steps.map((step) => this.button(step))}</div>
      </Host>
    );
  }

  private button(step: number) {
    const isPlus = step > 0;
    const { min, max } = this.limits;
    const isAtLimit = isPlus ? this.actualAmount >= max : this.actualAmount <= min;
    const name = isPlus ? `+${step}` : String(step);
    return (
      <button
        type="button"
        disabled={this.readonlyAmount || isAtLimit}
        aria-label={this.spokenLabel ? `${name}, ${this.spokenLabel}` : name}
        data-testid={this.testId(isPlus ? 'increment-button' : 'decrement-button')}
        onClick={() => this.press(step)}
      >
        {this.steps.length === 1 && Math.abs(step) === 1 ? (
          <oxel-icon name={isPlus ? 'add' : 'remove'} size="medium" />
        ) : (
          name
        )}
      </button>
    );
  }

  /** A text field with the keypad for numbers: a number field refuses the comma in half of the languages. */
  private entry() {
    return (
      <input
        ref={(field) => (this.field = field)}
        class={{ number: true, zero: this.isPlainZero }}
        style={{ color: this.inputHasFocus ? '' : this.amountColor! }}
        type="text"
        inputmode="decimal"
        autocomplete="off"
        enterkeyhint="done"
        name={this.dataId}
        placeholder={this.write(this.actualAmount)}
        aria-label={this.spokenLabel}
        data-testid={this.testId('amount')}
        onFocus={this.enterField}
        onBlur={this.leaveField}
        onInput={this.typeIntoField}
        on-beforeinput={this.refuseOthers}
        onKeyDown={this.leaveOnEnter}
      />
    );
  }

  private display() {
    const { actualAmount, showMaxAmount, manualInput, maxAmount } = this;
    const isSmall = showMaxAmount && !manualInput;
    return (
      <div
        class={{ number: true, small: isSmall, zero: this.isPlainZero }}
        style={{ color: this.amountColor! }}
      >
        {this.line(actualAmount, isSmall, 'amount')}
        {showMaxAmount && this.line(maxAmount, isSmall, 'max-amount')}
      </div>
    );
  }

  /** Pale, so that what was chosen stands out in a list. */
  private get isPlainZero(): boolean {
    return this.actualAmount === 0 && !this.amountColor;
  }

  private line(amount: number, isSmall: boolean, part: string) {
    return (
      <span
        class="line"
        style={{ fontSize: isSmall ? smallAmountSize(amount) : '' }}
        data-testid={this.testId(part)}
      >
        {this.write(amount)}
        {this.unit && <sup data-testid={this.testId(`${part}-unit`)}>{this.unit}</sup>}
      </span>
    );
  }

  private testId(part: string): string | undefined {
    return this.dataTestid && `${this.dataTestid}-${part}`;
  }
}
