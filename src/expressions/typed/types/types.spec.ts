/*
 * Checks how types are described, compared, joined, intersected and narrowed, mostly through
 * `TypeConstructors` and the methods of the types that it returns. Tables are built directly only
 * where the test is about the narrowings that a table lets through. Expected texts are those of
 * the messages, so a change of wording in a type shows up here too.
 */
import type { ExpressionType } from './expression-type';
import { TypeConstructors as t } from './type-constructors';
import { ValueTable } from './value-table';

const { string, number, boolean, any, unknown, never, nullable, list, object, union, intersection } = t;

// The cases cover what joining simplifies as well as the wording: `null` moves to the end, a
// covered member vanishes, and parentheses appear only around a union inside a list or a list
// inside a union.
it.each<[ExpressionType, string]>([
  [boolean, 'true or false'],
  [nullable(list(string)), '(list of string) or null'],
  [list(nullable(string)), 'list of (string or null)'],
  [union(t.null, string), 'string or null'],
  [object({ 'first name': string }), "{ 'first name': string }"],
  [union(), 'never'],
  [union(number, any), 'any'],
  [union(number, unknown), 'unknown'],
  [union(object({ a: number, b: string }), object({ a: number })), '{ a: number }'],
  [intersection(), 'unknown'],
  [intersection(boolean, t.true), 'true'],
  [intersection(object({ a: string }), object({ a: number })), '{ a: never }'],
  [intersection(nullable(string), union(string, number)), 'string'],
  [t.fromValue([1, 'a', null]), 'list of (number or string or null)'],
  [t.fromValue([{ a: 1 }, { a: 'x' }]), 'list of { a: number or string }'],
  [t.fromValue([{ a: 1, b: 2 }, { a: 1 }]), 'list of { a: number }'],
  [t.fromValue({ a: undefined }), '{ a: unknown }'],
])('describes a type (%#) as %s', (type, description) => {
  expect(type.getDescription({ delimitation: 'plain' })).toBe(description);
});

it('leaves out details that make a description too long', () => {
  // In full this would be 69 characters, more than the 50 that `getShortDescription` allows, so
  // the minimal form without property types is used.
  const person = object({ firstName: string, lastName: string, street: string, city: string });
  expect(String(person)).toBe("'{ firstName: …, lastName: …, street: …, city: … }'");
});

// Here the target comes first and the source second.
it.each<[ExpressionType, ExpressionType, string]>([
  [number, string, "Expected value of type 'number', got value of type 'string'."],
  [object({ a: number }), object({ b: string }), "Property 'a' is missing."],
  [list(number), list(string), "Incompatible list item types: Expected value of type 'number',"],
  [string, nullable(string), "Value may be 'null'."],
  [object({ a: number }), union(object({ a: number }), object({ b: string })), "Property 'a' is missing."],
  [never, any, "got value of type 'any'."],
])('explains why a value does not fit (%#)', (target, source, message) => {
  // A type that fits yields no error, so the message would be `undefined` and the test would fail.
  expect(target.checkAssignableFrom(source)?.message).toContain(message);
});

// The source comes first here, unlike in the cases above. `any` fits in both directions, and
// narrowings don't matter for the fit, so `true` with and without them fit each other.
it.each<[ExpressionType, ExpressionType]>([
  [any, number],
  [number, any],
  [never, number],
  [list(never), list(string)],
  [object({ a: number, b: string }), object({ a: number })],
  [t.narrowingTrue({ x: number }), t.true],
  [t.true, t.narrowingTrue({ x: number })],
])('lets a type fit another (%#)', (source, target) => expect(source.is(target)).toBe(true));

it('keeps of two cases only what holds in both, and of one case all', () => {
  // `y` is known in this case only. It survives when the intersection with `true` rules the other
  // case out, but not when this type is joined with another `true` that says nothing of `y`.
  const isText = t.narrowingTrue({ x: string, y: number });
  const isNull = t.narrowingFalse({ x: t.null });
  expect(intersection(union(isText, isNull), t.true).inspect()).toBe(
    "'true narrowing { x: string, y: number }'",
  );
  expect(union(isText, t.narrowingTrue({ x: t.null })).inspect()).toBe(
    "'true narrowing { x: string or null }'",
  );
});

it('forgets what is known of names that a table lacks', () => {
  const known = t.narrowingTrue({ b: number });
  const inspect = (table: ValueTable) => table.valueTypes.get('a')?.inspect();
  // The table has no `b`, so what `a` tells of `b` is dropped and a bare `true` is left.
  expect(inspect(new ValueTable({ a: known }))).toBe("'true'");
  expect(inspect(new ValueTable({ a: known, b: number }))).toBe("'true narrowing { b: number }'");
});

it('looks a property up in every type that a value may have', () => {
  // Both members have `c`, so its types are joined; `b` is missing from one of them, so access to
  // it is an error even though the other has it.
  const either = union(object({ c: string }), object({ b: string, c: number }));
  expect(String(either.getPropertyType('c'))).toBe("'string or number'");
  expect(either.getPropertyType('b')).toMatchObject({
    message: "There may be no property 'b' on type '{ c: string } or { b: string, c: number }'.",
  });
  expect(list(number).getPropertyType('x')).toMatchObject({
    message: "Cannot access properties on type 'list of number'.",
  });
});

it('refuses a signature that contradicts itself', () => {
  // The contradictions are thrown while the signature is built, which is why the calls below are
  // wrapped in functions.
  const value = t.fnParam('value', string);
  expect(() => t.fnOverload(value, value, t.fnResult(string))).toThrow("Duplicate parameter name 'value'.");
  expect(() => t.fnSignature('')).toThrow('Expected at least one overload, got none.');
});
