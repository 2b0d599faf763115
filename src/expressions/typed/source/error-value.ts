/** An error that is returned, not thrown. Most are dropped unread, so the message is made on first read. */
export class ErrorValue {
  private text?: string;

  constructor(private readonly compute: () => string) {}

  get message(): string {
    return (this.text ??= this.compute());
  }
}

export function isErrorValue(value: unknown): value is ErrorValue {
  return value instanceof ErrorValue;
}

export function isNotErrorValue<T>(value: T): value is Exclude<T, ErrorValue> {
  return !isErrorValue(value);
}
