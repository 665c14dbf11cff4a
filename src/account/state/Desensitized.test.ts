import { expect, test } from 'vitest';
import { Desensitized } from './Desensitized';

const { desensitizedCommon, desensitizedEmail, desensitizedPhone, idNoReg, phoneReg } = Desensitized;

test.each([
  [undefined, ''],
  ['alice@example.com', 'ali****@example.com'],
  ['bob@example.com', 'bo****@example.com'],
  ['x@example.com', '****@example.com'],
  ['@example.com', '****@example.com'],
  ['nobody', 'nob****'],
])('masks the address %s as %s', (email, maskedText) => {
  expect(desensitizedEmail(email)).toBe(maskedText);
});

// The mask always has four asterisks, however many digits it hides. Longer numbers show their first six and last four digits, so
// only one of eleven is hidden. Numbers of up to ten digits show only their end, at most half of the digits.
test.each([
  [null, ''],
  ['13812345678', '138123****5678'],
  ['1381234567', '****4567'],
  ['12345', '****45'],
  ['1', '****'],
])('masks the number %s as %s', (phone, maskedText) => {
  expect(desensitizedPhone(phone)).toBe(maskedText);
});

test.each([
  [undefined, ''],
  // Seven visible characters would be the whole text.
  ['1234567', ''],
  ['1234567890', '123***7890'],
])('masks %s except for the first three and last four characters as %s', (text, maskedText) => {
  expect(desensitizedCommon(text, 3, 4)).toBe(maskedText);
});

test('splits phone and identity numbers into visible and hidden parts', () => {
  expect('13812345678'.replace(phoneReg, '$1****$3')).toBe('138****5678');
  // These aren't mobile phone numbers of mainland China.
  expect(
    ['14212345678', '15412345678', '19412345678', '138123456789'].filter((n) => phoneReg.test(n)),
  ).toEqual([]);
  expect('11010519491231002X'.replace(idNoReg, '$1***$3')).toBe('110105***02X');
});
