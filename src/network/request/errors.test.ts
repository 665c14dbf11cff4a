/*
 * Pins down how failures become error records, how response bodies are unwrapped, and what may
 * appear in logs. Raw errors go through `ErrorGenerate.formatterError` and bodies through
 * `resolveResponse`; both must agree on codes and on `isUnknown`, which tells callers that a
 * change may have happened. The last tests run texts through `maskSecrets` and through `Log`, so
 * that secrets are hidden while ordinary fields stay readable.
 */
import { firstValueFrom, of } from 'rxjs';
import { beforeEach, expect, test } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Log } from '@/network/log/Log';
import { maskSecrets } from '@/network/log/maskSecrets';
import { ErrorUtils } from '@/network/spare/requests';
import { HttpError } from '@/platform/connection/httpClient';
import { ErrorGenerate } from './errors';
import { resolveResponse } from './reply';

// Runs before each row of the tables too, so no case depends on dependencies left by an earlier
// one.
beforeEach(() => setDependenciesForTests('http://127.0.0.1'));

// Each row holds a raw error and the fields expected in its record. A code in the body wins over
// the HTTP status, and a numeric text becomes a number. Without one, the status is the code, as
// with 503, and without either it is -1. A `message` in the body replaces that of the `HttpError`,
// but HTML and `detail` don't.
test.each([
  [undefined, { code: -1, message: 'null error' }],
  ['offline', { code: -1, message: 'offline' }],
  [new Error('broken'), { code: -1, message: 'broken' }],
  [{ msg: 'old' }, { code: -1, message: 'old' }],
  [
    { status: 500, headers: {}, data: 'down' },
    { code: 500, message: 'down' },
  ],
  [
    new HttpError('ERR_BAD_RESPONSE', 'failed', { status: 503, headers: {}, data: '' }),
    { code: 503, message: 'failed' },
  ],
  [
    new HttpError('ERR_BAD_RESPONSE', 'failed', { status: 403, headers: {}, data: '<html>Forbidden' }),
    { code: 403, message: 'failed' },
  ],
  // Incomplete JSON isn't used as a message, as it may contain secrets.
  [
    new HttpError('ERR_BAD_RESPONSE', 'failed', { status: 502, headers: {}, data: '{"card_number":"42' }),
    { code: 502, message: 'failed', data: {}, isUnknown: true },
  ],
  // Eight-digit codes start with an HTTP status: 504 is a timeout.
  [
    { status: 500, headers: {}, data: { code: 50_401_800, message: 'no answer' } },
    { code: 50_401_800, isUnknown: true },
  ],
  [
    new HttpError('ERR_BAD_RESPONSE', 'failed', { status: 429, headers: {}, data: { message: 'slow down' } }),
    { code: 429, message: 'slow down' },
  ],
  [
    new HttpError('ERR_BAD_RESPONSE', 'failed', { status: 400, headers: {}, data: { detail: 'no' } }),
    { code: 400, message: 'failed' },
  ],
  [
    { status: 200, headers: {}, data: { code: 5, message: 'no' } },
    { code: 5, message: 'no' },
  ],
  [
    { status: 200, headers: {}, data: { code: '40300993', message: 'no' } },
    { code: 40_300_993, message: 'no' },
  ],
])('converts %o to an error record', (error, record) => {
  // `toMatchObject` compares only the listed fields, so a row that omits `isUnknown` says nothing
  // about it.
  expect(ErrorGenerate.formatterError(error)).toMatchObject(record);
});

// The status decides here, not the form of the body. 400, 403 and 429 are refusals, so nothing was
// changed; after 408 or 503 the change may have been made. `worked` depends on this difference: it
// turns the first kind into false and passes the second on as an error.
test.each([
  [400, '', false],
  [403, '<html>Forbidden', false],
  [429, 'Too many requests', false],
  [429, { error: 'slow down' }, false],
  [408, '<html>', true],
  [408, { message: 'too slow' }, true],
  [503, '<html>', true],
])('status %i with %o leaves the result of a change unknown: %s', (status, data, hasUnknownResult) => {
  const error = new HttpError('ERR_BAD_RESPONSE', 'failed', { status, headers: {}, data });
  expect(ErrorGenerate.formatterError(error).isUnknown ?? false).toBe(hasUnknownResult);
});

// The first code is an exception: others that start with 500 leave the result unknown.
test.each([50_020_299, '40300993', -2020])('code %s means rejected, whatever the HTTP status', (code) => {
  // The status is 500 in every row, so that only the code in the body can make the result certain.
  const reply = { status: 500, headers: {}, data: { code, message: 'no' } };
  // `toEqual` also fails on additional fields, so this proves that `isUnknown` isn't set to true.
  // `Number` is needed for the row whose code is a text.
  expect(ErrorGenerate.formatterError(reply)).toEqual({ code: Number(code), message: 'no' });
});

// A zero in `code` or `status` marks a wrapper, of which only `data` is returned. Bodies with
// neither field, including lists, are returned whole.
test.each([
  [{ code: 0, data: { x: 1 } }, { x: 1 }],
  [{ status: 0, data: 7 }, 7],
  [{ x: 1 }, { x: 1 }],
  [[1], [1]],
])('unwraps %o', async (body, data) => {
  expect(await firstValueFrom(resolveResponse(of(body)))).toEqual(data);
});

test('error records do not contain parts of an incomplete response', async () => {
  const cut = firstValueFrom(resolveResponse(of('{"code":0,"data":{"number":"4242')));
  // Turns the rejection into a value, so that two checks can examine it. If the body were accepted
  // by mistake, its data would fail the first check.
  const error: unknown = await cut.catch((reason: unknown) => reason);
  // 3841 is the app's code for malformed responses.
  expect(error).toMatchObject({ code: 3841, isUnknown: true });
  // Searches the serialized record, so that a leak in nested fields is found as well as one in the
  // message.
  expect(JSON.stringify(error)).not.toContain('4242');
});

test.each([[''], ['<html>']])('rejects %o as a response', async (body) => {
  await expect(firstValueFrom(resolveResponse(of(body)))).rejects.toBeTruthy();
});

// This `status` is a field of the body, not the HTTP status. It is the counterpart of the row
// above in which `status: 0` means success.
test('reads the error code from `status` if there is no `code`', async () => {
  const rejection = firstValueFrom(resolveResponse(of({ status: 677, message: 'no' })));
  await expect(rejection).rejects.toMatchObject({ code: 677, message: 'no' });
});

test.each([
  [0, 'no error message'],
  ['text', 'text'],
  [{ a: 1 }, '{"a":1}'],
])('converts %o to a text', (error, text) => expect(ErrorUtils.transErrorToString(error)).toBe(text));

// SECRET marks what has to disappear. The samples cover queries, headers, JSON, JSON encoded in a
// URL, and JSON escaped within a text. Two are cut off before the closing quote, so masking can't
// depend on finding one. In the last, an escaped quote stands inside the password, and masking
// must not stop there.
test.each([
  'wss://host/orders?tk=SECRET&a=1',
  'Authorization: Bearer SECRET',
  '{"access_token":"SECRET","coin":"BTC"}',
  '{"headers":{"Signature":"SECRET=="}}',
  'password=SECRET&oauth_verifier=SECRET',
  '{"otp_key":"SECRET","mnemonic":"SECRET words"}',
  '{"email_code":"SECRET","srp_A":"SECRET"}',
  '{"new_password":"SECRET","verify_otp":"SECRET","biometric_signature":"SECRET","secret_key":"SECRET"}',
  '{"card_number":"SECRET","expiry":"SECRET","cvv":"SECRET","new_pin":"SECRET","verifyCode":"SECRET","redeem_code":"SECRET"}',
  'cardNo=SECRET&exp_month=SECRET&security_code=SECRET',
  '{"equity_id":"PRIORITY_PASS","redeem_code":"SECRET","expire_at":7}',
  'https://host/?page=Gift&params=%7B%22gift_token%22%3A%22SECRET%22%7D',
  '{"access_token":{"token":"SECRET',
  String.raw`{"message":"{\"token\":\"SECRET`,
  String.raw`{"message":"{\"password\":\"a\\\"SECRET\"}"}`,
])('masks the secret in %s', (text) => {
  expect(maskSecrets(text)).not.toContain('SECRET');
  // Passes the unmasked text, to prove that the log hides secrets by itself, without help from its
  // callers.
  Log.d('test', { text });
  expect(JSON.stringify(Log.lines())).not.toContain('SECRET');
});

// The names resemble masked ones: `email_code_id` begins like `email_code`, and `mapping` contains
// `pin`. Matching names too loosely would make logs useless, so the text must come back unchanged.
test('does not mask other values', () => {
  const text = '{"code":5,"message":"low balance","coin":"BTC","expire_at":7,"email_code_id":8,"mapping":9}';
  expect(maskSecrets(text)).toBe(text);
});
