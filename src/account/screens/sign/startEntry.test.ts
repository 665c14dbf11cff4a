import { expect, test } from 'vitest';
import { AccountCode } from '../../errors/inputChecks';
import { findCountry } from '../../regions/getCountryList';
import { readStartEntry } from './startEntry';

test.each([
  ['+353850000000', 'JP', 'IE', '850000000'],
  ['+819012345678', 'JP', 'JP', '9012345678'],
  ['+12125550100', 'CA', 'CA', '2125550100'],
])('the number %s, likely of %s, stands behind the code of %s', (account, likely, code, text) => {
  const params = { account, accountCode: AccountCode.PHONE_NUMBER, countryInfo: findCountry(likely) };
  expect(readStartEntry(params, 'signIn')).toMatchObject({ country: { code }, text });
});
