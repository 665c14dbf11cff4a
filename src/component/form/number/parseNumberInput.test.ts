import { expect, test } from 'vitest';
import { regPos } from '@/component/spare/texts';
import { isBegunNumber, NumberInputParseValue, readNumber } from './parseNumberInput';

const unclear = undefined;

/** In the app's language, on a phone of a region: what a text means. */
test.each<[locale: string, region: string, [text: string, number: string | undefined][]]>([
  [
    'en',
    'en-US',
    [
      ['60,000.00', '60000.00'],
      ['60,000', '60000'],
      ['1,234.567', '1234.567'],
      [' 1.234,5 ', '1234.5'],
      ['1.234.567', '1234567'],
      ['12,34,567.8', '1234567.8'],
      ['1.234', '1.234'],
      [',5', '0.5'],
      ['0,123', '0.123'],
      ['0.0₄1234', '0.00001234'],
      ['1.5e-7', '0.00000015'],
      ['1e5', '100000'],
      // Less than 60,000, or a decimal comma?
      ['60,00', unclear],
      ['60,0005', unclear],
      ['1.2.3', unclear],
      ['60.000.00', unclear],
      ['0.5 BTC', '0.5'],
      ['$60,000', '60000'],
      ['1.5M', unclear],
      ['2 k', unclear],
      ['2 MIO', unclear],
      ['3万', unclear],
      ['1/2', unclear],
      ['1½', unclear],
      ['5 lakh', unclear],
    ],
  ],
  [
    'de',
    'de-DE',
    [
      ['60.000,00', '60000.00'],
      ['0,0₄1234', '0.00001234'],
      ['1.2345e2', '123.45'],
      ['60.000', '60000'],
      [' 1.234,5 ', '1234.5'],
      ['1,234.5', '1234.5'],
      ['1,234', '1.234'],
      ['60.00', unclear],
    ],
  ],
  // The comma of the keypad is a decimal sign, though the app writes its groups with it.
  [
    'en',
    'de-DE',
    [
      ['1,5', '1.5'],
      ['1,2345', '1.2345'],
      ['1,234', unclear],
      ['1.234', '1.234'],
      ['1,234.5', '1234.5'],
    ],
  ],
  [
    'fr',
    'fr-FR',
    [
      ['60\u202F000,5', '60000.5'],
      ['1.5', '1.5'],
      ['1.234', unclear],
    ],
  ],
])('in %s on a phone from %s', (locale, keyboard, cases) => {
  const read = cases.map(([text]) => [text, readNumber(text, { writer: { locale, keyboard } }).value]);
  expect(read).toEqual(cases);
});

test('the decimal sign of the keypad is clear where it is typed, and is asked about where a number is pasted', () => {
  const writer = { locale: 'en', keyboard: 'de-DE', isKeypad: true };
  const type = (keys: string, by = writer) =>
    [...keys].reduce((before, key) => readNumber(before + key, { before, writer: by }).text, '');
  expect(type('1,234')).toBe('1.234');
  expect(readNumber(type('1,234'), { writer }).value).toBe('1.234');
  // A computer's keyboard has both signs.
  expect(readNumber(type('60,000', { ...writer, isKeypad: false }), { writer }).value).toBeUndefined();
  expect(['1e5', '2k', '1/2', '5 BTC'].map((keys) => type(keys))).toEqual(['100000', '2k', '1/2', '5']);
  expect(readNumber('60,000', { before: '', writer }).value).toBeUndefined();
});

const cases: [string | undefined, string, { minus?: boolean; plus?: boolean; precision?: number }?][] = [
  [undefined, ''],
  ['', ''],
  ['.5', '0.5'],
  ['。5', '0.5'],
  ['5.', '5'],
  ['.', ''],
  ['12a3', '123'],
  ['007', '007'],
  ['-', '', { minus: true }],
  ['-1.5', '1.5'],
  ['-1.5', '-1.5', { minus: true }],
  ['1-5', '15', { minus: true }],
  ['+-3', '+3', { minus: true, plus: true }],
  ['1,234.567', '1234.56', { precision: 2 }],
  ['12.9', '12', { precision: 0 }],
  ['1.', '1', { precision: 0 }],
  ['12.999999', '12.999999'],
  ['١٢٫٥', '12.5'],
];

test.each(cases)('%j is read as %j', (text, number, { minus, plus, precision } = {}) => {
  expect(NumberInputParseValue(text, minus, plus, precision)).toBe(number);
});

test('a number on its way is told from what can never be one', () => {
  expect(['60,', '60,00', '1.2.3', '60,0005'].map((text) => isBegunNumber(text))).toEqual([
    true,
    true,
    false,
    false,
  ]);
});

test('a number is told from what is not one yet', () => {
  expect(['1', '0.5', '-2', '', '1.', '.5', '-'].filter((text) => regPos.test(text))).toEqual([
    '1',
    '0.5',
    '-2',
  ]);
});
