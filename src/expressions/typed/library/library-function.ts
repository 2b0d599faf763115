import type { FunctionImplementation } from '../evaluation/function-implementation';
import type { FunctionSignature } from '../types/function-signature';

/** What a function takes and gives, beside what it does. */
export interface LibraryFunction {
  readonly signature: FunctionSignature;
  /** Some functions write texts as the user's language has them. */
  readonly implement: (locale: string) => FunctionImplementation;
}

export type LibraryFunctions = Readonly<Record<string, LibraryFunction>>;

export function libraryFunction(
  signature: FunctionSignature,
  implementation: FunctionImplementation,
): LibraryFunction {
  return { signature, implement: () => implementation };
}
