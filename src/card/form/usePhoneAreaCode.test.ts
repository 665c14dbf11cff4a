import { expect, test } from 'vitest';
import { findCountry } from '@/account/regions/getCountryList';
import { splitPhone } from './usePhoneAreaCode';

const list = ['US', 'BS', 'IE'].flatMap((code) => findCountry(code) ?? []);

test.each([
  ['+353850000000', '+353', '850000000'],
  ['353850000000', '+353', '850000000'],
  // Matches the area codes of the US (1) and the Bahamas (1242): the first country in `list` is used.
  ['+12425551234', '+1', '2425551234'],
  ['+999123', undefined, '999123'],
  ['', undefined, ''],
])('splits %s into %s and %s', (phone, symbolAreaCode, remainingNumber) => {
  expect(splitPhone(phone, list)).toMatchObject({ remainingNumber });
  expect(splitPhone(phone, list).symbolAreaCode).toBe(symbolAreaCode);
});
