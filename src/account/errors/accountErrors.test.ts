import { expect, test } from 'vitest';
import en from '@/account/texts/en.json';
import type { Translate } from '@/base/texts/translate';
import { accountErrors } from './accountErrors';
import { describeFailure } from './describeFailure';

/** Returns the text's id and values if the English texts have it. */
const translate = ((id: string, values?: object, instead?: string) =>
  id in en ? `<${id}${values ? JSON.stringify(values) : ''}>` : instead) as Translate;

const { LOCK_ACCOUNT_STR, parseChanceError, parseErrorTips, parseInviteError, parseQRLoginError } =
  accountErrors;

// -1009: the account is locked. -4209: a wrong code, which uses up an attempt. -4: a new code was requested too early, which
// doesn't. `un_used`: number of remaining attempts.
test.each([
  [undefined, 'Unknown error'],
  ['plain', 'plain'],
  [{ code: -1009, data: { un_used: 3 } }, LOCK_ACCOUNT_STR],
  [{ code: -4209, data: { un_used: 0 } }, LOCK_ACCOUNT_STR],
  [{ code: -4209 }, '<account_error_-4209>'],
  [{ code: -4, data: { un_used: 2 } }, '<account_error_-4>'],
  [{ code: 7, message: 'own words' }, 'own words'],
  [{ code: -4209, message: 'session not existed' }, '<account_session_timeout>'],
])('shows %j as %s', (failure, text) => {
  expect(parseChanceError(translate, failure)).toBe(text);
});

test.each([
  [false, '<account_error_-4201><account_chance_error_other'],
  [true, '<account_error_signIn_-4201><account_chance_error_signIn'],
])('appends the remaining attempts to the message (sign-in: %s)', (isSignIn, start) => {
  // -4201: a wrong password, which uses up an attempt. 30 minutes is the default lock time.
  const failure = { code: -4201, data: { un_used: 2 } };
  const text = parseChanceError(translate, failure, isSignIn);
  expect(text).toBe(`${start}{"count":2,"time":"<account_lock_minutes{\\"count\\":30}>"}>`);
});

test('says for how long the account is locked, instead of that the code was wrong', () => {
  // The last attempt was used up. `incr_ex`: seconds until the account is unlocked.
  const failure = { code: -4209, data: { un_used: 0, incr_ex: 60 } };
  expect(parseErrorTips(translate, failure)).toMatch(/^<account_locked_other/);
  const isSignIn = true;
  expect(parseErrorTips(translate, failure, isSignIn)).toMatch(/^<account_locked_sign_in/);
});

test('both codes of locked accounts have the same text if the server omits the time', () => {
  expect(parseErrorTips(translate, { code: -1009 })).toBe('<account_error_-1009>');
  expect(parseErrorTips(translate, { code: -109907 })).toBe('<account_error_-1009>');
});

test('uses separate texts for codes of other services', () => {
  expect(parseErrorTips(translate, { code: -99998 })).toBe('<account_error_-99998>');
  expect(parseQRLoginError(translate, { code: -100621 })).toBe('<scan_login_qr_code_expired>');
  expect(parseQRLoginError(translate, { code: -5, message: 'no' })).toBe('-5: no');
  expect(parseInviteError(translate, { code: -30007 })).toBe('<fill_referrals_error_had_circle>');
  expect(parseInviteError(translate, { code: -5 })).toBe('<unknown_error>\n{"code":-5}');
  // Of several reasons, only the most important one is shown.
  expect(accountErrors.parseKYCLevelTwoReason(translate, ['BLACKLIST', 'DUPLICATE'])).toBe(
    '<kyc_final_reject_DUPLICATE>',
  );
});

test('hides technical messages of network errors from users', () => {
  const failure = { code: -99900, message: 'status:500 statusText: message:Request failed' };
  expect(describeFailure(translate, failure)).toEqual({ code: -99900, message: '<account_error_-99900>' });
  expect(describeFailure(translate, null)).toBeUndefined();
});

// Each row: the check, valid inputs, and invalid ones. Email addresses have at most 254 characters.
test.each([
  [
    accountErrors.isEmail,
    ['a@b.co', 'a.b+c@d.e-f.org', `${'a'.repeat(249)}@b.co`],
    ['a@b', '@b.co', 'a b@c.de', 'a@b..c', `${'a'.repeat(250)}@b.co`],
  ],
  [accountErrors.isPhoneNumber, ['9012345678', '+81 90-1234-5678'], ['1234', 'a@b.co', '12345678901234567']],
  [accountErrors.isVerifyCode, ['012345'], ['12345', '1234567', '12 456', '']],
])('validates input: %s', (check, valid, invalid) => {
  expect(valid.filter(check)).toEqual(valid);
  expect(invalid.filter(check)).toEqual([]);
});
