/*
 * Checks how an account handed over to the form is split into a country and the text that remains
 * after the area code, both when its kind comes with it and when the kind must be worked out.
 */
import { expect, test } from 'vitest';
import { AccountCode } from '@/account/errors/inputChecks';
import { findCountry } from '@/account/regions/getCountryList';
import { readStartEntry } from './startEntry';

// A number's own area code beats the likely country, so +353 gives IE although JP was likely. The
// likely country decides only where a code is shared, as +1 is.
test.each([
  ['+353850000000', 'JP', 'IE', '850000000'],
  ['+819012345678', 'JP', 'JP', '9012345678'],
  ['+12125550100', 'CA', 'CA', '2125550100'],
])('the number %s, likely of %s, stands behind the code of %s', (account, likely, code, text) => {
  const params = { account, accountCode: AccountCode.PHONE_NUMBER, countryInfo: findCountry(likely) };
  expect(readStartEntry(params, 'signIn')).toMatchObject({ country: { code }, text });
});

test.each([
  ['+819012345678', AccountCode.PHONE_NUMBER, '9012345678'],
  ['alice@mail.test', AccountCode.EMAIL, 'alice@mail.test'],
])('an account that is handed over by itself, %s, is one of the kind %s', (account, accountCode, text) => {
  expect(readStartEntry({ account }, 'signIn')).toMatchObject({ accountCode, text });
});
