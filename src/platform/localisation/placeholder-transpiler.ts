import { Injectable } from '@angular/core';
import { TranslocoTranspiler, TranspileParams } from '@jsverse/transloco';

/**
 * Fills `{{Name}}` by the parameter, else by the text of that key, else by nothing. Each placeholder is read
 * once, so braces inside a value (a file's name, a server's message) stay as they are.
 */
@Injectable()
export class PlaceholderTranspiler implements TranslocoTranspiler {
  transpile({ value, params = {}, translation }: TranspileParams): unknown {
    if (typeof value !== 'string') return value;
    return value.replace(/\{\{\s*([^{}]+?)\s*\}\}/g, (_placeholder, name: string) => {
      const filling = own(params, name) ?? own(translation, name);
      return filling == null ? '' : String(filling);
    });
  }
}

function own(record: Record<string, unknown>, name: string): unknown {
  return Object.hasOwn(record, name) ? record[name] : undefined;
}
