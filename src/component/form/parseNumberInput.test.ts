/*
 * Checks how typed text is reduced to a plain number, and which texts count as a complete one. One
 * table of inputs drives the parser's test, and the pattern has a test of its own.
 */
import { expect, test } from 'vitest';
import { NumberInputParseValue, regPos } from './parseNumberInput';

/**
 * A point is dropped only as the input's very first character, so ".5" gives "5", but "x.5" gives
 * ".5".
 */
const cases: [string | undefined, string, { minus?: boolean; plus?: boolean; precision?: number }?][] = [
  [undefined, ''],
  ['', ''],
  ['1,234.567', '1.234567'],
  ['1,234.567', '1.23', { precision: 2 }],
  ['1.2.3', '1.23'],
  ['。5', '5'],
  ['.5', '5'],
  ['x.5', '.5'],
  ['0.5', '0.5'],
  ['5..', '5.'],
  ['12a3', '123'],
  ['007', '007'],
  ['-1.5', '1.5'],
  ['-1.5', '-1.5', { minus: true }],
  ['1-5', '15', { minus: true }],
  ['+-3', '+3', { minus: true, plus: true }],
  ['12.9', '12', { precision: 0 }],
  ['1.', '1', { precision: 0 }],
  ['12.999999', '12.999999'],
  ['١٢٫٥', '12.5'],
];

test.each(cases)('%j is read as %j', (text, number, { minus, plus, precision } = {}) => {
  expect(NumberInputParseValue(text, minus, plus, precision)).toBe(number);
});

test('a number is told from what is not one yet', () => {
  expect(['1', '0.5', '-2', '', '1.', '.5', '-'].filter((text) => regPos.test(text))).toEqual([
    '1',
    '0.5',
    '-2',
  ]);
});
