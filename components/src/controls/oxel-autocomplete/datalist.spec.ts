import { matchingOptions, valueOfText } from './datalist';

describe('matchingOptions', () => {
  const codes = { 'B-7123': 1, '1234': 2, 'A-0123': 3 };

  it.each([
    ['all', '123', ['1234', 'A-0123', 'B-7123']],
    ['start', '123', ['1234']],
    ['end', '123', ['A-0123', 'B-7123']],
    ['all', 'a-0', ['A-0123']],
    ['all', '', ['1234', 'A-0123', 'B-7123']],
    ['end', 'x', []],
  ] as const)('from %s, "%s"', (matchFrom, text, options) => {
    expect(matchingOptions(codes, text, matchFrom)).toEqual(options);
  });
});

describe('valueOfText', () => {
  const drivers = { 'Ada (T204)': 'T204' };

  it.each([
    ['Ada (T204)', 'T204'],
    ['Ada', 'Ada'],
    ['toString', 'toString'],
  ])('"%s" stands for "%s"', (text, value) => {
    expect(valueOfText(drivers, text)).toBe(value);
  });
});
