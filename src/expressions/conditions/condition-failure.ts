/** What a condition's author reads in the log. */
export function conditionFailure(text: string): Error {
  return new Error(`Boolean interpreter: ${text}`);
}

export function print(value: unknown): string {
  return JSON.stringify(value);
}
