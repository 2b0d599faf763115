import { Pipe, type PipeTransform } from '@angular/core';

export interface StringMapping {
  readonly input: unknown;
  readonly output: unknown;
}

/** The text that a workflow gives for a value; without one the default, or nothing. */
@Pipe({ name: 'stringMapping' })
export class StringMappingPipe implements PipeTransform {
  transform(value: unknown, mappings: unknown, defaultText?: unknown): string {
    const found =
      Array.isArray(mappings) && (mappings as StringMapping[]).find(({ input }) => input === value);
    return [found && found.output, defaultText].find((text) => typeof text === 'string') ?? '';
  }
}
