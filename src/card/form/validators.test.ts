/*
 * Exercises the card form's rules in three steps: respelling text with letters a card can carry,
 * validating fields, and tidying spaces. Most cases go through `checkFields`, which builds the
 * issuer's validators and returns only the invalid keys, so an empty object means success. The
 * same values are checked under Visa and Mastercard rules where the two differ.
 */
import { expect, test } from 'vitest';
import { $st } from '@/base/texts/translate';
import { toCardLetters } from './toCardLetters';
import {
  baseValidators,
  type CardFieldKey,
  type CardFieldValues,
  checkFields,
  compose,
  regex,
  required,
  tidyFields,
} from './validators';

const visa = { st: $st, issuer: 'VISA' } as const;
const master = { st: $st, issuer: 'MASTER' } as const;
const names = ['cardholder_first_name', 'cardholder_surname'] as const;
const holder = (first: string, last: string) => ({ cardholder_first_name: first, cardholder_surname: last });

test.each([
  ['José Núñez', 'cardholder_first_name', 'en', 'Jose Nunez'],
  ['Jürgen Groß', 'cardholder_first_name', 'de', 'Juergen Gross'],
  ['D’Été', 'cardholder_surname', 'fr', 'D Ete'],
  ['Saint-Étienne', 'city', 'fr', 'Saint Etienne'],
  ['12, rue de l’Église', 'street', 'fr', '12, rue de l Eglise'],
  // Valid already, or written in another alphabet.
  ['Ada', 'cardholder_first_name', 'en', undefined],
  ['Мария', 'cardholder_first_name', 'ru', undefined],
] as const)('spells "%s" with the letters that a card can carry', (text, key, locale, expected) => {
  // The field's own Visa validator is passed in, so the result depends on the field: the street
  // keeps its comma, while its apostrophe becomes a space.
  expect(toCardLetters(text, baseValidators(visa)[key], locale)).toBe(expected);
});

test('reports empty values as missing, and others as invalid', () => {
  // `regex` lets an empty text through, so '' is reported by `required` alone; 'a' passes
  // `required` and fails the pattern.
  const check = compose(required('missing'), regex(/^\d+$/, 'wrong'));
  expect(['', 'a', '1'].map((text) => check(text))).toEqual(['missing', 'wrong', undefined]);
});

test.each<[CardFieldKey, good: string, ...bad: string[]]>([
  ['contact_number', '+35385000000', '35385000000', '+353850'],
  ['email', 'ada@example.com', 'ada@example', ''],
  ['birth_date', '1990/01/31', '1990/1/31', '1990-01-31'],
  ['region', 'IE', ''],
  ['city', 'New York', 'Zürich', 'A'],
  ['street', 'Main St. 5 (rear)', 'Hauptstraße'],
  ['post_code', 'D02X285', 'D02 X285', '123'],
  ['share_user_id', '10000002', '1000000', '100000021', '1000000a'],
  // At most ten characters.
  ['share_card_tips', 'ten in all', 'eleven here', ''],
])('%s accepts "%s" and rejects invalid values', (key, good, ...bad) => {
  expect(checkFields({ [key]: good }, [key], visa)).toEqual({});
  // Keeps the bad values that were wrongly accepted, so a failure lists exactly those.
  expect(bad.filter((text) => !(key in checkFields({ [key]: text }, [key], visa)))).toEqual([]);
});

// On Visa cards, each name has up to 23 letters, and both together up to 25. On Mastercards, it is 26 and 31. If both names
// together are invalid, the surname is reported.
test.each<[string, CardFieldValues, typeof visa | typeof master, CardFieldKey[]]>([
  [
    'together too long for a Visa card',
    holder('Maximiliana', 'Featherstonehaugh'),
    visa,
    ['cardholder_surname'],
  ],
  ['short enough for a Mastercard', holder('Maximiliana', 'Featherstonehaugh'), master, []],
  [
    'of 24 letters, on a Visa card',
    holder('A'.repeat(24), 'Li'),
    visa,
    ['cardholder_first_name', 'cardholder_surname'],
  ],
  ['of 24 letters, on a Mastercard', holder('A'.repeat(24), 'Li'), master, []],
  ['with an accented letter', holder('Zoë', 'Miller'), visa, ['cardholder_first_name', 'cardholder_surname']],
])('validates names %s', (_, values, rules, invalid) => {
  // "Maximiliana" and "Featherstonehaugh" have 11 + 17 = 28 letters: each fits alone, but 28 is
  // above 25 and within 31. With 24 + 2 = 26 letters, "Li" is reported on a Visa card only because
  // of the total. A surname that fails both checks still appears once, as the result is an object.
  expect(Object.keys(checkFields(values, names, rules))).toEqual(invalid);
});

// `checkFields` returns `true` for each invalid field.
test('accepts the special characters of each issuer in addresses', () => {
  const values = { street: 'Rock & Roll Street' };
  expect(checkFields(values, ['street'], visa)).toEqual({ street: true });
  expect(checkFields(values, ['street'], master)).toEqual({});
});

test('removes spaces added by keyboards', () => {
  // `toEqual` ignores keys whose value is undefined, so `email` needs no entry here; `tidyFields`
  // passes such values through unchanged.
  expect(tidyFields({ city: ' Dublin ', post_code: 'D02 X285', email: undefined })).toEqual({
    city: 'Dublin',
    post_code: 'D02X285',
  });
});
