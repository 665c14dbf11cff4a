/*
 * Checks how the app builds Google's sign-in address and how it reads the answers that Google and
 * Telegram append to their redirect addresses. The tests call the parsers directly with handmade
 * addresses, so no page is opened and no request is sent. Build settings are replaced within a
 * test and restored after each one.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { findText } from '@/base/texts/translate';
import { Constants } from '@/platform/build/constants';
import { getGoogleAuthData } from './google/getGoogleAuthData';
import { readAuthorisationCode } from './google/readAuthorisationCode';
import { haveTgAuthResult, readTelegramResult } from './telegram/haveTgAuthResult';

/**
 * Saved before any test runs, because `Constants` is a shared object and `vi.unstubAllEnvs`
 * restores only environment variables.
 */
const { googleAuthClientId } = Constants;
afterEach(() => {
  Constants.googleAuthClientId = googleAuthClientId;
  vi.unstubAllEnvs();
});

/** Page to which Google redirects after the sign-in. */
const landing = 'https://go.velkor.test/sl/download?page=google';

test("the address of Google's sign-in page contains the client id, the scopes and the state", () => {
  Constants.googleAuthClientId = 'client';
  vi.stubEnv('EXPO_PUBLIC_SHORT_LINK_HOST', 'https://go.velkor.test');
  vi.stubEnv('EXPO_PUBLIC_GOOGLE_AUTH_URL', 'https://google.test/o/oauth2/v2/auth');
  // Called after the settings are replaced, since the client id is read at the time of this call.
  const { getRedirectUri, getAuthURL, grant_type } = getGoogleAuthData();
  expect(getRedirectUri('google')).toBe(landing);
  expect(grant_type).toBe('authorization_code');
  expect(getAuthURL('google', 'mine')).toBe(
    `https://google.test/o/oauth2/v2/auth?redirect_uri=${landing}&response_type=code&client_id=client&scope=` +
      'https://www.googleapis.com/auth/userinfo.email+https://www.googleapis.com/auth/userinfo.profile+openid' +
      '&state=mine',
  );
});

test('accepts a redirect only with the current state and on the expected page', () => {
  const read = (address: string, state = 'mine') => readAuthorisationCode(address, landing, state);
  // The code is percent-encoded in the address, and the parser must return it decoded: `4%2Fx`
  // becomes `4/x`.
  expect(read(`${landing}&state=mine&code=4%2Fx`)).toBe('4/x');
  // The user has cancelled.
  expect(read(`${landing}&state=mine&error=access_denied`)).toBeUndefined();
  // The state is missing, empty and different, in this order. A code is present each time, so only
  // the state can cause the refusal.
  for (const query of ['&code=x', '&state=&code=x', '&state=other&code=x'])
    expect(() => read(landing + query)).toThrow(findText('third_sign_refused'));
  // If no state was stored, an address without one isn't accepted either.
  expect(() => read(`${landing}&code=x`, '')).toThrow(findText('third_sign_refused'));
  // The state matches here, which leaves the wrong host as the reason for the refusal.
  expect(() => read('https://evil.test/sl/download?state=mine&code=x')).toThrow(
    findText('third_sign_refused'),
  );
  // The address contains neither a code nor an error.
  expect(() => read(`${landing}&state=mine`)).toThrow(findText('third_sign_failed'));
});

/**
 * The base64url form has no trailing `=`. The JSON texts of ids 1, 12 and 123 have 8, 9 and 10
 * bytes, which would need one, no and two of them.
 */
const encode = (value: unknown) => Buffer.from(JSON.stringify(value)).toString('base64url');
const addressWith = (value: string) =>
  `https://go.velkor.test/sl/download?page=telegram#tgAuthResult=${value}`;

// Base64 texts that need different padding, and one with characters that are replaced in URLs.
test.each([{ id: 1 }, { id: 12 }, { id: 123 }, { name: 'Ünïcödé ÿÿ>>??' }])(
  'reads the Telegram result %o from the address',
  (person) => expect(haveTgAuthResult(addressWith(encode(person)))).toEqual(person),
);

// Unreadable input must give false rather than throw: `%%%` isn't base64, a single `a` is too
// short for one byte, and the fifth value decodes to text that isn't JSON.
test.each([
  '',
  addressWith(''),
  addressWith('%%%'),
  addressWith('a'),
  addressWith(Buffer.from('no JSON').toString('base64url')),
  // The result must be the last part of the address.
  `${addressWith(encode({ id: 1 }))}&more=1`,
  'https://go.velkor.test/sl/download?page=telegram',
])('finds no Telegram result in "%s"', (address) => expect(haveTgAuthResult(address)).toBe(false));

test('ignores a Telegram result on any other page', () => {
  const redirectUrl = 'https://go.velkor.test/sl/download?page=telegram';
  const query = `#tgAuthResult=${encode({ id: 1 })}`;
  expect(readTelegramResult(redirectUrl + query, redirectUrl)).toEqual({ id: 1 });
  // Each address carries the same valid result. The first differs in its host, the second only in
  // its scheme before the query, and the third isn't a web address.
  for (const other of [
    'https://evil.test/sl/download',
    'http://go.velkor.test/sl/download',
    'data:text/html,',
  ])
    expect(readTelegramResult(other + query, redirectUrl)).toBeUndefined();
});
