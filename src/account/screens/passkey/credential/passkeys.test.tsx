/*
 * Checks the passkey helpers without a device or a server: the formatter, the list of passkeys and
 * the reporter are replaced by mocks. The conversions and error texts are pure functions, compared
 * with fixed values. The test of the tracker replaces its mocks' behaviour as it goes, so its
 * steps depend on their order.
 */
import { of, throwError } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { AccountService } from '@/account/client/AccountService';
import { getDisplayDateFromUtc } from '@/account/screens/passkey/manage/PasskeyCredential';
import { $st, findText } from '@/base/texts/translate';
import * as reports from '@/network/report/crashReport';
import { decodeFromBase64Url, encodeToBase64Url } from './encodeCredential';
import { parsePasskeyError } from './passkeyErrors';
import { passkeyTracker } from './passkeyTracker';

test('converts ids between Base64 and Base64URL', () => {
  // Every "=" is removed, not only the padding at the end, because `encodeCredential` converts a
  // whole JSON text at once.
  expect(encodeToBase64Url('a+/=b==')).toBe('a-_b');
  // An id of 16 bytes has 22 characters, and 24 with its padding.
  expect(decodeFromBase64Url('-_'.padEnd(22, 'a'))).toBe(`${'+/'.padEnd(22, 'a')}==`);
  // 24 is already a multiple of 4, so no padding is added.
  expect(decodeFromBase64Url('a'.repeat(24))).toBe('a'.repeat(24));
});

test('treats times of passkeys as UTC', () => {
  const format = vi.fn(() => 'text');
  expect(getDisplayDateFromUtc('2026-01-02 03:04:05', format)).toBe('text');
  // Months count from 0 in `Date.UTC`, so 0 is January. Reading the text as local time would give
  // another number in most time zones.
  expect(format).toHaveBeenCalledWith(Date.UTC(2026, 0, 2, 3, 4, 5), 'YEAR_SECOND');
});

// Android's error if the user cancels.
const notAllowed = 'androidx.credentials.exceptions.domerrors.NotAllowedError: no';
// Only signed-in users read details. The expected value is the id of a text, or the text itself.
test.each([
  [undefined, true, 'Unknown error'],
  ['own words', true, 'own words'],
  [{ error: 'UserCancelled' }, true, ''],
  [{ error: 'x', message: notAllowed }, false, ''],
  [{ error: 'Blocked' }, false, 'passkey_verify_failed_without_sign_in'],
  [{ error: 'Blocked' }, true, 'passkey_verify_failed_retry_too_many'],
  [{ error: 'NoCredentials' }, true, 'passkey_credential_not_found'],
  [{ error: 'Other' }, true, 'passkey_verify_failed'],
  [{ message: 'no name' }, true, 'Unknown error'],
])('describes the error %o, with details: %s, as "%s"', (error, hasDetail, text) => {
  // Ids of texts are looked up, while literal texts such as "Unknown error" are compared as they
  // are.
  expect(parsePasskeyError($st, error, hasDetail)).toBe(findText(text) ?? text);
});

test("reports an error with the account's passkeys, or with the reason why they are missing, and never throws", () => {
  const report = vi.spyOn(reports, 'customReport').mockReturnValue();
  const list = vi.spyOn(AccountService, 'getPasskeyList').mockReturnValue(of({ list: [{}, {}] }));
  const failure = { component: 'Page', authType: 'authenticate' } as const;
  // The mocked list emits during `subscribe`, so the report is complete when this call returns.
  // Spaces in the error's name become underscores in the tag.
  passkeyTracker({ ...failure, err: { error: 'No such key' }, authRequest: { allowCredentials: ['a'] } });
  list.mockReturnValue(throwError(() => ({ message: 'offline' })));
  // This error has no name, so it is reported as "none".
  passkeyTracker({ ...failure, err: { error: 5 } });
  const tags = { pType: 'PasskeyError', pComponent: 'Page', authType: 'authenticate' };
  // `toMatchObject` ignores additional properties but compares the length of arrays, so this also
  // proves that there were exactly two reports.
  expect(report.mock.calls).toMatchObject([
    [
      {
        name: 'PasskeyError',
        tags: { ...tags, pErrType: 'authenticateErr', pAPIErr: 'No_such_key', pPasskeyListLen: '2' },
        extras: { component: 'Page', passkeyList: [{}, {}], allowCredentials: ['a'] },
      },
    ],
    [{ tags: { ...tags, pErrType: 'getPasskeyListErr', pAPIErr: 'none' }, extras: { message: 'offline' } }],
  ]);
  // Needs its own check, as the match above would accept an additional tag.
  expect(report.mock.lastCall?.[0].tags).not.toHaveProperty('pPasskeyListLen');

  // Comes last, since from here on each report throws. The list still fails too, so this covers
  // the tracker's error path.
  report.mockImplementation(() => {
    throw new Error('no reporter');
  });
  expect(() => passkeyTracker({ ...failure, err: undefined })).not.toThrow();
});
