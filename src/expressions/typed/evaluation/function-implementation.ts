import type { ExpressionValue } from '../values/expression-value';

export type Values = ReadonlyMap<string, ExpressionValue>;

/** An argument that is evaluated when it is called, with more names than hold around it if need be. */
export type ValueFactory = (bindings?: Values) => ExpressionValue;

/** Takes one argument for each parameter of the overload that was chosen. Fails by throwing. */
export type FunctionImplementation = (...args: never[]) => ExpressionValue;

export type FunctionImplementations = ReadonlyMap<string, FunctionImplementation>;
