/** A body that breaks the format; the message names the place. */
export class FormatError extends Error {
  constructor(
    readonly place: string,
    readonly complaint: string,
  ) {
    super(`${place}: ${complaint}`);
    this.name = 'FormatError';
  }
}
