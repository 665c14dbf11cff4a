/*
 * Tests the rules for an account's security: whether its factors suffice for withdrawals, which
 * items the security list offers, and which level results. The cases are plain account objects, so
 * nothing is rendered or requested. `Constants.isDunra` is a shared flag that the tests switch
 * directly.
 */
import { afterEach, expect, test } from 'vitest';
import { OtpState } from '@/account/client/OtpState';
import type { AccountInfo } from '@/account/state/accountInfo';
import { Constants } from '@/platform/build/constants';
import { hasSecondFactor, securityItemsOf } from './securityItems';
import { securityLevelOf } from './useSecurityLevel';

// The flag outlives a test, so a value left at true would change the results of later ones.
afterEach(() => {
  Constants.isDunra = false;
});

/**
 * The two accounts differ in type and also in tag: the email address is the `master` one, the
 * phone number is added with `bind`.
 */
const email = { account: 'ann@example.com', account_type: 'email', account_info_tag: 'master' } as const;
const phone = { account: '+8190', account_type: 'phone_number', account_info_tag: 'bind' } as const;

test.each<[string, AccountInfo, boolean]>([
  ['only an email address', { accounts: [email] }, false],
  ['both addresses', { accounts: [email, phone] }, true],
  ['an address and an authenticator', { accounts: [phone], otpState: OtpState.BOUND }, true],
  ['an unknown authenticator state', { accounts: [phone] }, false],
])('%s is sufficient for withdrawals: $2', (_what, account, expected) => {
  // A missing `otpState` doesn't count as a factor. One address therefore isn't enough until the
  // state is `BOUND`.
  expect(hasSecondFactor(account)).toBe(expected);
});

test('the sister edition offers no phone number, but shows an existing one', () => {
  Constants.isDunra = true;
  // Keeps the order of the items, so the expectations below also fix that email comes before
  // phone, and phone before `otp`.
  const keys = (account: AccountInfo) => securityItemsOf(account).map(({ key }) => key);
  expect(keys({ accounts: [email] })).toEqual(['email', 'otp']);
  expect(keys({ accounts: [email, phone] })).toEqual(['email', 'phone', 'otp']);
});

// The level depends on the number of factors, even if no further ones are available.
test.each<[string, AccountInfo, boolean, string | undefined]>([
  ['nothing', {}, false, undefined],
  ['only an email address', { accounts: [email] }, false, 'low'],
  ['two of three', { accounts: [email], otpState: OtpState.BOUND }, false, 'mid'],
  ['both, if phone numbers are unavailable', { accounts: [email], otpState: OtpState.BOUND }, true, 'mid'],
  ['all three', { accounts: [email, phone], otpState: OtpState.BOUND }, false, 'high'],
])('%s results in the security level $3', (_what, account, isDunra, expected) => {
  // Set for every case, true or false, before the level is calculated.
  Constants.isDunra = isDunra;
  // For an account without factors the expected level is undefined, and `?.` also allows for a
  // missing result. One factor gives low, two mid and three high.
  expect(securityLevelOf(account)?.level).toBe(expected);
});
