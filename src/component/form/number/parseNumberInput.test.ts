import { expect, test } from 'vitest';
import { regPos } from '@/component/spare/texts';
import { isIncompleteNumber, NumberInputParseValue, readNumber } from './parseNumberInput';

/** Expected for ambiguous or malformed numbers, and for those that a word or sign changes, such as "2 k" and "1/2". */
const noNumber = undefined;

/** Results by the app's language and the phone's region, which decides about the decimal separator on the keypad. */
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
      // As the app displays low prices: the small digit is the number of zeros.
      ['0.0₄1234', '0.00001234'],
      ['1.5e-7', '0.00000015'],
      ['1e5', '100000'],
      // Either an incomplete 60,000 or a decimal comma.
      ['60,00', noNumber],
      ['60,0005', noNumber],
      ['1.2.3', noNumber],
      ['60.000.00', noNumber],
      ['0.5 BTC', '0.5'],
      ['$60,000', '60000'],
      ['1.5M', noNumber],
      ['2 k', noNumber],
      ['2 MIO', noNumber],
      ['2 MILLION', noNumber],
      ['5 MILES', noNumber],
      ['5 MINA', '5'],
      ['5 MILK', '5'],
      ['3万', noNumber],
      ['1/2', noNumber],
      ['1½', noNumber],
      ['5 lakh', noNumber],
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
      ['60.00', noNumber],
    ],
  ],
  // The comma on the keypad is a decimal separator, although the app uses it to group digits.
  [
    'en',
    'de-DE',
    [
      ['1,5', '1.5'],
      ['1,2345', '1.2345'],
      ['1,234', noNumber],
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
      ['1.234', noNumber],
    ],
  ],
])('reads numbers in %s on a phone from %s', (locale, keyboard, cases) => {
  const read = cases.map(([text]) => [text, readNumber(text, { format: { locale, keyboard } }).value]);
  expect(read).toEqual(cases);
});

test('the decimal separator is unambiguous if typed on a keypad, but not if pasted', () => {
  const format = { locale: 'en', keyboard: 'de-DE', isKeypad: true };
  // Fields correct their text after each key.
  const type = (keys: string, by = format) =>
    [...keys].reduce(
      (previousText, key) => readNumber(previousText + key, { previousText, format: by }).text,
      '',
    );
  expect(type('1,234')).toBe('1.234');
  expect(readNumber(type('1,234'), { format }).value).toBe('1.234');
  // Physical keyboards have both separators.
  expect(readNumber(type('60,000', { ...format, isKeypad: false }), { format }).value).toBeUndefined();
  // Texts in the field after typing.
  expect(['1e5', '2k', '1/2', '5 BTC'].map((keys) => type(keys))).toEqual(['100000', '2k', '1/2', '5']);
  // Pasted: more than one character is added at once.
  expect(readNumber('60,000', { previousText: '', format }).value).toBeUndefined();
});

/** Text, expected number, and options. `minus` and `plus` allow these signs. */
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

test.each(cases)(
  '`NumberInputParseValue` reads %j as %j',
  (text, number, { minus, plus, precision } = {}) => {
    expect(NumberInputParseValue(text, minus, plus, precision)).toBe(number);
  },
);

test('distinguishes incomplete numbers from invalid ones', () => {
  expect(['60,', '60,00', '1.2.3', '60,0005'].map((text) => isIncompleteNumber(text))).toEqual([
    true,
    true,
    false,
    false,
  ]);
});

test('`regPos` matches only complete numbers', () => {
  expect(['1', '0.5', '-2', '', '1.', '.5', '-'].filter((text) => regPos.test(text))).toEqual([
    '1',
    '0.5',
    '-2',
  ]);
});
