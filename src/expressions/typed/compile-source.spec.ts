/*
 * Takes expressions from source text through compiling to their value, and checks the messages,
 * the places they point at, and the results. Most cases go through the fixture's helpers, whose
 * preset values matter here: x is "abc" with the type "string or null", and a.b is null. What a
 * test passes as "bound" takes the place of these values. Compile errors are returned and not
 * thrown, so many tests cast the result to the kind they expect.
 */
import type { CompiledExpression } from './compiled-expression';
import { isErrorValue } from './source/error-value';
import type { ExpressionError } from './source/expression-error';
import { unwrapOrThrow } from './source/unwrap-or-throw';
import { TypeConstructors as t } from './types/type-constructors';
import { compile, evaluate, run } from './typed.fixture';
import type { ExpressionValue } from './values/expression-value';

/** The message, and the part of the source that it is about. */
function complaint(source: string): [string, string] {
  // The cast is not checked at run time, so this is only for sources that fail to compile. The
  // first range is the innermost one.
  const { message, rangeStack } = compile(source) as ExpressionError;
  return [message, rangeStack[0].code];
}

// The third column is the source text under the error's range. It is empty for a missing argument,
// which is marked by a range without length before the closing parenthesis.
it.each([
  ["1 + 'a'", "Invalid right value: Expected value of type 'number', got value of type 'string'.", "'a'"],
  ['pow(2)', "Missing argument 'exponent' of type 'number'.", ''],
  ['min()', "Missing argument 'value1' or 'values' of type 'number or (list of number)'.", ''],
  ['round(1, 2)', 'Superfluous argument.', '2'],
  [
    'if 1 then 2 else 3',
    "Invalid condition: Expected value of type 'true or false', got value of type 'number'.",
    '1',
  ],
  ['not 1', "Expected value of type 'true or false', got value of type 'number'.", '1'],
  ['lenght(x)', "Unknown function 'lenght'. Did you mean 'length'?", 'lenght'],
  ['length', "'length' is a function, not a value. Are you missing parentheses?", 'length'],
  ['b(1)', "'b' is a value. It cannot be called like a function.", 'b'],
  ['x.y', "Cannot access properties on non-object type 'string or null'.", 'x'],
  ['a.total', "There is no property 'total' on type '{ b: string or null }'.", 'total'],
  [
    '[1, 2 + null]',
    "Invalid right value: Expected value of type 'number', got value of type 'null'.",
    'null',
  ],
])('complains of %s', (source, message, place) => expect(complaint(source)).toEqual([message, place]));

// The type of x admits null, so the bare call is refused. With "and" or "if" the test comes first
// and the call is checked in a scope where x is a string.
it('wants a value that may be null to be tested first', () => {
  expect(complaint('length(x) > 0')[0]).toContain("Value may be 'null'.");
  expect(run('x != null and length(x) > 0')).toBe(true);
  expect(run('if x == null then 0 else length(x)')).toBe(3);
});

// These names exist on every ordinary object through its prototype, so a lookup that did not check
// for own entries would find something.
it.each([
  'constructor',
  'a.constructor',
  'a.__proto__',
  'constructor()',
  '__proto__',
  'definitions.constructor',
])('finds nothing under the inherited name %s', (source) => {
  expect(isErrorValue(compile(source, { definitions: {} }))).toBe(true);
  const unchecked = compile(source, { typecheckErrorStrategy: 'ignore', definitions: {} });
  // With type errors ignored, compiling may still fail, which is fine too. If it succeeds,
  // evaluating must give the message of a failed lookup and not an inherited member.
  if (!isErrorValue(unchecked)) expect(evaluate(unchecked)).toMatch(/^(Unknown|There is no)/);
});

describe('with types that do not fit', () => {
  it('runs all the same under "warn", and chooses by the values', () => {
    // The inner "x + 1" fails at its left value for both the number and the string overload, hence
    // the joined type in the message. It is the only warning, although the outer sum is built on
    // it.
    const expression = compile('x + 1 + z', { typecheckErrorStrategy: 'warn' }) as CompiledExpression;
    expect(expression.warnings.map(({ message }) => message)).toEqual([
      "Invalid left value: Expected value of type 'number or string', got value of type 'string or null'.\nValue may be 'null'.",
    ]);
    // "abc" + 1 gives "abc1", and adding 2 gives "abc12"; with x = 1 the same expression adds
    // numbers, 1 + 1 + 2. Null fits neither overload and ends in an error.
    expect(evaluate(expression, { bound: { z: 2 } })).toBe('abc12');
    expect(evaluate(expression, { bound: { x: 1, z: 2 } })).toBe(4);
    expect(evaluate(expression, { bound: { x: null, z: 2 } })).toContain("got value of type 'null'");
  });

  it('catches a wrong result when it comes', () => {
    // Ignoring type errors silences the warnings, but the result type still holds when the
    // expression is evaluated: null is refused, "c" passes.
    const expression = compile('a.b', { typecheckErrorStrategy: 'ignore', resultType: t.string });
    expect((expression as CompiledExpression).warnings).toEqual([]);
    expect(evaluate(expression)).toBe("Expected value of type 'string', got value of type 'null'.");
    expect(evaluate(expression, { bound: { a: { b: 'c' } } })).toBe('c');
  });
});

it('follows a path into an object, however long', () => {
  // Wraps "end" in 24 objects and reads it back through 24 property accesses. Work that doubled
  // with each level would come to more than 16 million steps here.
  const names = Array.from({ length: 24 }, () => 'b');
  const nested = names.reduce<ExpressionValue>((b) => ({ b }), 'end');
  const expression = compile(['x', ...names].join('.'), { valueTypes: { x: t.any } });
  expect(evaluate(expression, { bound: { x: nested } })).toBe('end');
});

it('says which value is missing', () => {
  // The type is declared, so compiling succeeds; the missing value shows only at evaluation, where
  // the suggestion comes from the names that are bound.
  const expression = compile('total', { valueTypes: { total: t.number } });
  expect(evaluate(expression, { bound: { totel: 1 } })).toBe("Unknown value 'total'. Did you mean 'totel'?");
});

it('tells a name without a value from null', () => {
  const expression = compile('x', { resultType: t.string, typecheckErrorStrategy: 'warn' });
  const message = "Expected value of type 'string', got value of type 'unknown'.";
  expect(evaluate(expression, { bound: { x: undefined } })).toBe(message);
  // A name bound to undefined does not equal null, yet fallback replaces it.
  expect(evaluate(compile('[x == null, fallback(x, 1)]'), { bound: { x: undefined } })).toEqual([false, 1]);
});

describe('definitions', () => {
  const definitions = {
    isThere: 'x != null',
    bad: '1 + b',
    open: '1 +',
    first: 'definitions.second',
    second: 'definitions.first',
  };
  const errorOf = (source: string) => compile(source, { definitions }) as ExpressionError;
  const places = ({ rangeStack }: ExpressionError) => rangeStack.map(({ code }) => code);

  it('stand for their text, and see the names around them', () => {
    // The length call compiles only because the included definition passes on what it tells of x:
    // that it is not null.
    expect(evaluate(compile('definitions.isThere and length(x) == 3', { definitions }))).toBe(true);
    // The definition is read where it is used, so it sees the inner x, which is null, and not the
    // fixture's.
    expect(evaluate(compile('with x = null: definitions.isThere', { definitions }))).toBe(false);
  });

  it('tell where they are wrong, and where they are used', () => {
    // From the inside out: first the faulty part within the definition, then the place that uses
    // it.
    expect(places(errorOf('not definitions.bad'))).toEqual(['b', 'definitions.bad']);
    // A syntax error within a definition is traced in the same way; its own range is empty, as the
    // text ends where an operand is due.
    expect(places(errorOf('definitions.open'))).toEqual(['', 'definitions.open']);
    // The stray parenthesis is an error as well, but the unknown name is the one reported.
    expect(errorOf('definitions.isThree )').message).toBe(
      "Unknown definition 'isThree'. Did you mean 'isThere'?",
    );
  });

  it('may not use themselves', () => {
    expect(errorOf('definitions.first').message).toBe(
      'Definition depends on itself: definitions.first -> definitions.second -> definitions.first',
    );
  });
});

describe('a function of the host', () => {
  const calls = vi.fn((value: number) => value + 1);
  const functionSignatures = {
    next: t.fnSignature('', t.fnOverload(t.fnParam('value', t.number), t.fnResult(t.number))),
  };
  // nested(2) is "next(next(0))". Each call adds 1, so the value equals the depth.
  const nested = (depth: number) => 'next('.repeat(depth) + '0' + ')'.repeat(depth);
  const expression = compile(nested(40), { functionSignatures }) as CompiledExpression;
  // The mock and the compiled expression are shared by the tests below; clearing resets the count
  // of calls but keeps the implementation.
  beforeEach(() => calls.mockClear());

  it('runs once for each call, however deeply nested', () => {
    expect(expression.evaluate({ values: new Map(), functions: new Map([['next', calls]]) })).toBe(40);
    // An evaluation that ran its argument twice at each level would not finish at this depth.
    expect(calls).toHaveBeenCalledTimes(40);
  });

  it('is not asked again for the very same values and functions', () => {
    // Reusing one context object keeps both maps identical, so the second evaluation adds no
    // calls. A new map of values, though just as empty, makes all 40 run again.
    const context = { values: new Map(), functions: new Map([['next', calls]]) };
    expect([expression.evaluate(context), expression.evaluate(context)]).toEqual([40, 40]);
    expect(calls).toHaveBeenCalledTimes(40);
    expression.evaluate({ ...context, values: new Map() });
    expect(calls).toHaveBeenCalledTimes(80);
  });

  it.each([
    ['fails', () => JSON.parse('{') as number, /JSON/],
    ['gives something else', () => 'one', /returned invalid result. Expected value of type 'number'/],
    ['is missing', undefined, /^Missing function implementation for 'next'.$/],
  ])('gives an error value when it %s', (_what, implementation, message) => {
    // Without an implementation the map is built from undefined and stays empty, which is the "is
    // missing" case.
    const functions = new Map(implementation && [['next', implementation]]);
    const result = (compile('next(1)', { functionSignatures }) as CompiledExpression).evaluate({
      values: new Map(),
      functions,
    });
    expect((result as ExpressionError).message).toMatch(message);
  });
});

it('throws for callers that prefer it, and tells the place', () => {
  // The range reads line:column, with the end just past the last character: "b" runs from 1:1 to
  // 1:2.
  expect(() => unwrapOrThrow(compile('b + 1'))).toThrow(
    /^Invalid left value: .*\n\{ rangeStack: \[1:1-1:2\] \}$/,
  );
  expect(unwrapOrThrow(compile('b')).generateCode()).toBe('b');
});

it('gives an error value for a text nested without end', () => {
  // Deep enough to exhaust the stack of a recursive walk; the outcome must still be an error value
  // and not a thrown RangeError.
  const source = 'not '.repeat(10_000) + 'b';
  expect((compile(source) as ExpressionError).message).toBe('The expression is nested too deeply.');
});

it('prints an expression with the parentheses it needs', () => {
  const print = (source: string) =>
    (compile(source, { typecheckErrorStrategy: 'ignore' }) as CompiledExpression).generateCode();
  // Each of these must come back unchanged. Without its parentheses "a - (b - c)" would mean "(a -
  // b) - c": for 5, 3 and 1 that is 1 and not 3.
  const sources = [
    '(a + b) * c',
    'a - (b - c)',
    'not (not a)',
    '(if a then 1 else 2) + 1',
    'f(if a then 1 else 2)',
  ];
  expect(sources.map(print)).toEqual(sources);
  // Parentheses that only repeat the precedence are dropped.
  expect(print('a + (b * c) - (d)')).toBe('a + b * c - d');
  // Printing gives one fixed spelling: two variables in one "forall" come out as two nested
  // "every" forms.
  expect(print('forall x = L, y = M: e')).toBe('every x in L: every y in M: e');
});
