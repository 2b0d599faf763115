import type { FunctionImplementations } from '../evaluation/function-implementation';
import type { FunctionSignature } from '../types/function-signature';
import { bindingForms } from './binding-forms';
import { dateFunctions } from './date-functions';
import { fallback } from './fallback';
import type { LibraryFunctions } from './library-function';
import { numberFunctions } from './number-functions';
import { operators } from './operators';
import { textFunctions } from './text-functions';

const standardFunctions: LibraryFunctions = {
  ...operators,
  ...bindingForms,
  ...numberFunctions,
  ...textFunctions,
  ...dateFunctions,
  fallback,
};

/** Everything an expression can do, for `compileSource`. */
export const standardFunctionSignatures: ReadonlyMap<string, FunctionSignature> = new Map(
  Object.entries(standardFunctions).map(([name, { signature }]) => [name, signature]),
);

/** What the functions do, for `evaluate`. The locale, such as "de", shapes numbers and dates in texts. */
export function standardFunctionImplementations(locale: string): FunctionImplementations {
  return new Map(Object.entries(standardFunctions).map(([name, { implement }]) => [name, implement(locale)]));
}
