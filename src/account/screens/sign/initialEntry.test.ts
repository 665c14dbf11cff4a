/*
 * Checks which account kind, country and text `readInitialEntry` derives from route parameters.
 * Each case passes an account, so the text never comes from a previous sign-in.
 */
import { expect, test } from 'vitest';
import { AccountCode } from '@/account/errors/inputChecks';
import { findCountry } from '@/account/regions/getCountryList';
import { readInitialEntry } from './initialEntry';

// The area code wins over the default country, except where the default shares that code, as
// Canada does.
test.each([
  ['+353850000000', 'JP', 'IE', '850000000'],
  ['+819012345678', 'JP', 'JP', '9012345678'],
  // The United States and Canada share this code.
  ['+12125550100', 'CA', 'CA', '2125550100'],
])(
  'splits %s, with the default country %s, into the area code of %s and %s',
  (account, defaultCode, code, text) => {
    const params = { account, accountCode: AccountCode.PHONE_NUMBER, countryInfo: findCountry(defaultCode) };
    expect(readInitialEntry(params, 'signIn')).toMatchObject({ country: { code }, text });
  },
);

// Without a selected kind, a missing "+" is added first: "491701234567" becomes "+491701234567",
// then loses "+49".
test.each([
  ['+819012345678', AccountCode.PHONE_NUMBER, '9012345678'],
  ['+49 1701234567', AccountCode.PHONE_NUMBER, '1701234567'],
  ['+49-1701234567', AccountCode.PHONE_NUMBER, '1701234567'],
  // Account names may be stored without "+".
  ['491701234567', AccountCode.PHONE_NUMBER, '1701234567'],
  ['alice@mail.test', AccountCode.EMAIL, 'alice@mail.test'],
])('detects the type of the account %s as %s', (account, accountKind, text) => {
  expect(readInitialEntry({ account }, 'signIn')).toMatchObject({ accountKind, text });
});

// The area code overrides both the selected kind and the default country, here the United States.
test('detects a full phone number in the email field', () => {
  const params = { accountCode: AccountCode.EMAIL, countryInfo: findCountry('US') };
  expect(readInitialEntry({ ...params, account: '+49 1701234567' }, 'signIn')).toMatchObject({
    accountKind: AccountCode.PHONE_NUMBER,
    country: { code: 'DE' },
    text: '1701234567',
  });
  // Without an area code, the selected kind stands.
  expect(readInitialEntry({ ...params, account: 'alice' }, 'signIn')).toMatchObject({
    accountKind: AccountCode.EMAIL,
    text: 'alice',
  });
});
