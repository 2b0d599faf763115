import { isPlainObject } from '../../core/utility/values/type-tests';
import type { Expression } from './expression';

/** A constant, or the expression that gives it. */
export type Dynamic<T> = T | Expression;

/** A report as its reader fills it in: plain data, as it stands in a JSON document. */
export interface PellForm {
  readonly title: string;
  readonly pages: readonly PellFormPage[];
  /** Conditions that the expressions of the form include by "definitions.name". */
  readonly definitions?: Readonly<Record<string, unknown>>;
  /** Entries of lists, by the name that lists give instead of a template of their own. */
  readonly templates?: Readonly<Record<string, PellFormItem>>;
}

export interface PellFormPage {
  readonly title: Dynamic<string>;
  readonly items: readonly PellFormItem[];
}

export type PellFormItem =
  | TextInput
  | NumberInput
  | CheckboxInput
  | DateTimeInput
  | DateInput
  | TimeInput
  | SignatureInput
  | SelectInput
  | ListInput
  | TableItem
  | TextItem
  | SeparatorItem
  | ImageItem
  | GroupItem;

export type PellFormItemType = PellFormItem['type'];

/** An item that holds a value of its own. */
export interface InputItem<Value> {
  /** The key of the value in the form. */
  readonly id: string;
  readonly label?: Dynamic<string>;
  readonly hidden?: Dynamic<boolean>;
  readonly readonly?: Dynamic<boolean>;
  readonly mandatory?: Dynamic<boolean>;
  readonly defaultValue?: Dynamic<Value>;
  /** What is wrong with the present value; null where nothing is. */
  readonly errorMessage?: Dynamic<string> | null;
}

export interface TextInput extends InputItem<string> {
  readonly type: 'textInput';
  readonly multiLine?: Dynamic<boolean>;
  readonly useBarcodeScanner?: Dynamic<boolean>;
  readonly minLength?: Dynamic<number>;
  readonly maxLength?: Dynamic<number>;
  readonly format?: Dynamic<string>;
}

export interface NumberInput extends InputItem<number> {
  readonly type: 'numberInput';
  readonly min?: Dynamic<number>;
  readonly max?: Dynamic<number>;
  readonly icon?: Dynamic<string>;
}

export interface CheckboxInput extends InputItem<boolean> {
  readonly type: 'checkboxInput';
}

/** Dates and times are texts: "2024-05-01", "07:30", "2024-05-01T07:30". */
interface Range {
  readonly min?: Dynamic<string>;
  readonly max?: Dynamic<string>;
}

export interface DateTimeInput extends InputItem<string>, Range {
  readonly type: 'dateTimeInput';
  readonly minDate?: Dynamic<string>;
  readonly maxDate?: Dynamic<string>;
  readonly minTime?: Dynamic<string>;
  readonly maxTime?: Dynamic<string>;
}

export interface DateInput extends InputItem<string>, Range {
  readonly type: 'dateInput';
}

export interface TimeInput extends InputItem<string>, Range {
  readonly type: 'timeInput';
}

/** Its value are the strokes as a text. */
export interface SignatureInput extends InputItem<string> {
  readonly type: 'signatureInput';
}

export interface SelectInput extends InputItem<unknown> {
  readonly type: 'selectInput';
  readonly options?: Dynamic<readonly SelectOption[]>;
  readonly activeGroup?: Dynamic<string> | null;
}

/** A text is value and caption in one. */
export type SelectOption = Dynamic<string> | OptionRecord;

export interface OptionRecord {
  /** Without a value the option isn't offered. */
  readonly value: unknown;
  readonly text?: Dynamic<string>;
  readonly group?: string;
}

export interface ListInput extends Pick<
  InputItem<never>,
  'id' | 'label' | 'hidden' | 'readonly' | 'mandatory' | 'errorMessage'
> {
  readonly type: 'listInput';
  readonly minItems?: Dynamic<number>;
  readonly maxItems?: Dynamic<number>;
  readonly defaultItemCount?: Dynamic<number>;
  readonly icon?: Dynamic<string>;
  /** What one entry holds, or the name of one of the form's templates. */
  readonly itemTemplate?: PellFormItem | string;
}

/** What was booked on the call. Only the last names of the expressions are read. */
export interface TableItem {
  readonly type: 'table';
  readonly rows: Expression;
  readonly columns: readonly Expression[];
  readonly hidden?: Dynamic<boolean>;
}

export interface TextItem {
  readonly type: 'text' | 'heading';
  readonly text?: Dynamic<string>;
  readonly hidden?: Dynamic<boolean>;
}

export interface SeparatorItem {
  readonly type: 'separator';
  readonly hidden?: Dynamic<boolean>;
}

export interface ImageItem {
  readonly type: 'image';
  readonly image: Dynamic<string>;
  readonly hidden?: Dynamic<boolean>;
}

export interface GroupItem {
  readonly type: 'group';
  readonly title?: string;
  readonly items?: readonly PellFormItem[] | null;
  readonly hidden?: Dynamic<boolean>;
  readonly readonly?: Dynamic<boolean>;
}

/** Looks no deeper than what tells a form from other data. */
export function isPellForm(value: unknown): value is PellForm {
  return isPlainObject(value) && typeof value['title'] === 'string' && Array.isArray(value['pages']);
}
