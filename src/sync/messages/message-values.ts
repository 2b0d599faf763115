import { type DataType } from '../../core/entities/data-type';
import { type MessageField, type MessageFields } from './message-fields';
import { type RecordFields } from './record-types';

/**
 * Sends a field that holds nothing: an empty element in XML, no member in JSON.
 * `undefined` means that the field was never set, so that a spread of optional values adds no elements.
 */
export const withoutValue: WithoutValue = { isWithoutValue: true };

export interface WithoutValue {
  readonly isWithoutValue: true;
}

/** What a sender may give: each field is left out, null, `withoutValue` or a value. */
export type RequestValues<T extends MessageFields> = {
  readonly [N in keyof T]?: Sent<T[N]> | null | WithoutValue;
};

/** What a decoded answer holds: plain values that came and converted, records and lists always. */
export type AnswerValues<T extends MessageFields> = {
  readonly [N in keyof T as T[N]['customType'] extends '' ? N : never]?: Received<T[N]>;
} & {
  readonly [N in keyof T as T[N]['customType'] extends '' ? never : N]: Received<T[N]>;
};

export type SentRecord<R extends keyof RecordFields> = {
  readonly [N in keyof RecordFields[R]]?: Sent<FieldOf<RecordFields[R][N]>> | null;
};

export type ReceivedRecord<R extends keyof RecordFields> = AnswerValues<RecordFields[R]>;

export type Agent = SentRecord<'Agent'>;

type FieldOf<F> = F extends MessageField ? F : never;

interface PlainValues {
  [DataType.TString]: string;
  [DataType.TInt]: number;
  [DataType.TBool]: boolean;
  [DataType.TFloat]: number;
  [DataType.TDateTime]: Date;
}

type Plain<F extends MessageField> = F['type'] extends keyof PlainValues ? PlainValues[F['type']] : never;

type Sent<F extends MessageField> = F['customType'] extends ''
  ? F['type'] extends DataType.TDateTime
    ? Date | string
    : Plain<F>
  : ListOrOne<F, SentItem<F['customType']>>;

type SentItem<R extends string> = R extends keyof RecordFields
  ? SentRecord<R>
  : { readonly [N in R]: string };

type Received<F extends MessageField> = F['customType'] extends ''
  ? Plain<F>
  : ListOrOne<F, F['customType'] extends keyof RecordFields ? ReceivedRecord<F['customType']> : string>;

type ListOrOne<F extends MessageField, Item> = F['isArray'] extends true ? readonly Item[] : Item;
