/*
 * Tests the captcha requests from both ends: what reaches the native module, and what callers
 * receive when a captcha is solved, cancelled or broken. The earlier tests replace the module
 * through `mockCaptchaModule`, while the last ones render `OverlayHost` and use the sandbox's
 * dialog. The kinds of captcha report a failure differently, by an empty result, a substitute
 * token or an error, so each has its own expectation. Some tests overwrite the shared `Constants`,
 * which therefore have to be restored after each test.
 */
import { act, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { firstValueFrom, type Observable } from 'rxjs';
import { afterEach, expect, test, vi } from 'vitest';
import { showCaptcha } from '@/account/verification/captcha';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { Log } from '@/network/log/Log';
import * as analytics from '@/network/report/analytics';
import { Constants } from '@/platform/build/constants';
import * as platform from '@/platform/proof/captchaModule';
import { requestCaptcha } from './requestCaptcha';
import { requestGtCaptcha } from './requestGtCaptcha';
import { requestHCaptcha } from './requestHCaptcha';
import { requestReCaptcha } from './requestReCaptcha';

/** Dialogs stay hidden for queries, as their opening animation doesn't run in tests. */
const hidden = true;

const { locale, isAndroid } = Constants;
afterEach(() => Object.assign(Constants, { locale, isAndroid }));

/** `getResult` replaces the result of the GeeTest captcha, and the initialization of reCAPTCHA. */
const mockCaptchaModule = (getResult?: () => Promise<never>) => {
  const module = {
    getGeeTestAuth: vi.fn(getResult ?? (async () => ({ validate: 'yes' }))),
    getHCaptchaAuth: vi.fn(async () => ({ captcha_token: 'token', e_key: 'native', extra: 1 })),
    initReCaptcha: getResult ?? (async () => {}),
    executeReCaptcha: vi.fn(async () => 'score'),
  };
  // `getGeeTestAuth` looks the module up on subscription, so the mock has to be in place before a
  // test subscribes to a request.
  vi.spyOn(platform, 'getCaptchaModule').mockReturnValue(module);
  return module;
};
/**
 * A function rather than a rejected promise, so that the rejection only arises once a request is
 * there to handle it.
 */
const failWithTypeError = () => Promise.reject(new TypeError('broken'));

// `requestCaptcha` opens a captcha by data from the server, `requestGtCaptcha` by its id. Both replace the language "x" by the
// app's. By data, languages that the service doesn't support, such as Portuguese, fall back to English.
test.each([
  ['zh-CN', 'zho', 'zh_CN'],
  ['zh-TW', 'zho-tw', 'zh-TW'],
  ['pt', 'eng', 'pt'],
])('in %s the challenge uses the language %s, or %s if opened by id', async (language, byData, byId) => {
  Constants.locale = language;
  const { getGeeTestAuth } = mockCaptchaModule();
  await expect(firstValueFrom(requestCaptcha('{"gt":"a","lang":"x"}'))).resolves.toEqual({ validate: 'yes' });
  await firstValueFrom(requestGtCaptcha({ captchaId: 'b', riskType: 'slide', lang: 'x' }));
  // Besides the language, this pins the names that the module expects: `captchaId` arrives as
  // `gt`, and `riskType` as `risk_type`.
  expect(getGeeTestAuth.mock.calls).toEqual([
    [{ gt: 'a', lang: byData, theme: 'light' }],
    [{ gt: 'b', risk_type: 'slide', lang: byId, theme: 'light' }],
  ]);
});

test('rejects invalid captcha data before showing anything', async () => {
  const { getGeeTestAuth } = mockCaptchaModule();
  // Malformed JSON throws during the call itself, hence the wrapping function. "null" is valid
  // JSON, so it passes the parser and fails through the observable instead, with a plain string as
  // the error.
  expect(() => requestCaptcha('{')).toThrow(SyntaxError);
  await expect(firstValueFrom(requestCaptcha('null'))).rejects.toBe('captchaData is wrong: null');
  expect(getGeeTestAuth).not.toHaveBeenCalled();
});

test.each(['{', 'null'])(
  'invalid data of a verification step counts as a failed captcha: %s',
  async (data) => {
    // Both ways of failing, the immediate exception for "{" and the emitted error for "null", must
    // end as the same rejection. An exception that escaped from `showCaptcha` would already fail
    // the test here.
    const failed = firstValueFrom(showCaptcha({ requestGtCaptcha, requestCaptcha }, data));
    await expect(failed).rejects.toMatchObject({ code: -109906 });
  },
);

test('if the service fails, a captcha by data returns an empty result, a score "Limited access", and a captcha by id an error', async () => {
  mockCaptchaModule(failWithTypeError);
  const report = vi.spyOn(analytics, 'report').mockReturnValue();
  const log = vi.spyOn(Log, 'e').mockReturnValue();
  await expect(firstValueFrom(requestCaptcha('{}'))).resolves.toEqual({
    geetest_challenge: '',
    geetest_seccode: '',
    geetest_validate: '',
  });
  await expect(firstValueFrom(requestReCaptcha({ siteKey: 'k', action: 'login' }))).resolves.toEqual({
    captcha_token: 'Limited access',
  });
  // Compares all reports so far, in order, so it has to stay before the requests by id.
  expect(report.mock.calls).toEqual([
    ['captcha_error', { value: 'TypeError' }],
    ['recaptcha_error', { value1: 'TypeError', message: 'broken' }],
  ]);
  // The captcha with an id fails in its service, the one without an id before.
  for (const captchaId of ['id', '']) {
    // "The captcha request failed"
    const failure = { message: '验证码请求失败', code: -109906 };
    const pendingResult = firstValueFrom(requestGtCaptcha({ captchaId, riskType: '' }));
    await expect(pendingResult).rejects.toMatchObject(failure);
  }
  // "The captcha id must not be empty"
  expect(log.mock.calls.at(-1)).toEqual(['requestGtCaptcha error', new Error('验证码ID不能为空')]);
});

test('uses the native captcha on Android, but always returns an empty e_key', async () => {
  Constants.isAndroid = true;
  const { getHCaptchaAuth } = mockCaptchaModule();
  await expect(firstValueFrom(requestHCaptcha({ siteKey: 'key', lang: 'fr' }))).resolves.toEqual({
    captcha_token: 'token',
    // Must be empty for this captcha, although the module has returned "native".
    e_key: '',
    extra: 1,
  });
  expect(getHCaptchaAuth).toHaveBeenCalledWith({ siteKey: 'key', lang: 'fr', theme: 'light' });
});

/** Kind of captcha, its request, and the expected results after it was passed and after it was cancelled. */
const sandboxCases: [string, () => Observable<unknown>, unknown, unknown][] = [
  ['data', () => requestCaptcha('{}'), { geetest_validate: 'sandbox' }, { geetest_validate: '' }],
  [
    'a site key',
    () => requestHCaptcha({ siteKey: 'key' }),
    { captcha_token: 'sandbox', e_key: '' },
    { code: -10, message: 'HCaptcha cancel' },
  ],
];

test.each(sandboxCases)(
  'without a captcha service, the sandbox shows its own for %s',
  async (_kind, request, passed, cancelled) => {
    vi.spyOn(analytics, 'report').mockReturnValue();
    const user = userEvent.setup();
    render(<OverlayHost />);
    const pressButton = async (button: string) => {
      // Not awaited yet, as the result only arrives after the click below. Turning an error into a
      // value lets both outcomes be compared in the same way, and keeps the rejection handled in
      // the meantime.
      const pendingResult = firstValueFrom(request()).catch((error: unknown) => error);
      expect(await screen.findByText('Sandbox captcha')).toBeTruthy();
      await user.click(screen.getByText(button));
      const result = await pendingResult;
      // Passing and cancelling both end the subscription, which has to remove the overlay. Without
      // `hidden`, this query would find nothing even if the dialog were still open.
      expect(screen.queryByRole('dialog', { hidden })).toBeNull();
      return result;
    };
    await expect(pressButton("I'm a person")).resolves.toMatchObject(passed as object);
    // The same button leads to different outcomes: by data, the request still emits a result, with
    // empty fields, while the one with a site key fails with code -10.
    await expect(pressButton('Cancel')).resolves.toMatchObject(cancelled as object);
  },
);

test('a new captcha cancels the one that is open', async () => {
  render(<OverlayHost />);
  const failed = vi.fn();
  act(() => void requestHCaptcha({ siteKey: 'first' }).subscribe({ error: failed }));
  const second = requestHCaptcha({ siteKey: 'second' });
  let leave = () => {};
  act(() => {
    const subscription = second.subscribe();
    leave = () => subscription.unsubscribe();
  });
  // Subscribing to the second request sends "cancel" to the first one's handler before registering
  // its own. The first therefore ends with an error, as if the user had cancelled it, and its
  // overlay is removed.
  expect(failed).toHaveBeenCalledWith({ code: -10, message: 'HCaptcha cancel' });
  expect(await screen.findAllByRole('dialog', { hidden })).toHaveLength(1);
  // Nobody has answered this captcha, so the dialog can only disappear through the cleanup that
  // runs on unsubscribing.
  act(leave);
  expect(screen.queryByRole('dialog', { hidden })).toBeNull();
});
