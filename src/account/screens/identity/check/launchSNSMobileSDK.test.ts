/*
 * Checks how `launchSNSMobileSDK` turns the outcome of an identity module into one of its three
 * callbacks. The module is replaced by a mock, so each case decides what the check returns or
 * throws.
 */
import { expect, test, vi } from 'vitest';
import { $st } from '@/base/texts/translate';
import * as build from '@/platform/build/isSandboxed';
import * as identity from '@/platform/proof/identityModule';
import { launchSNSMobileSDK } from './launchSNSMobileSDK';

/**
 * Feeds all three callbacks into one mock, so that a second call of any of them is counted too.
 * Resolves to the arguments of the call, such as `['failed', error]`.
 */
const launch = () => {
  const onEnd = vi.fn<(how: string, error?: unknown) => void>();
  launchSNSMobileSDK({
    accessToken: 'token',
    refreshAccessToken: async () => 'token',
    localeStr: 'ja',
    onSuccess: () => onEnd('success'),
    onFailed: (error) => onEnd('failed', error),
    onCanceled: () => onEnd('canceled'),
  });
  // `launchSNSMobileSDK` returns nothing to await, and its callbacks run later, so the assertion
  // is repeated until it holds.
  return vi.waitFor(() => {
    expect(onEnd).toHaveBeenCalledOnce();
    return onEnd.mock.calls[0];
  });
};

test.each<[string, () => Promise<unknown>, 'success' | 'failed' | 'canceled']>([
  ['an accepted check', async () => ({ status: 'Pending', actionResult: { answer: 'GREEN' } }), 'success'],
  // Once a user is approved, the answer to the last check no longer matters.
  ['an approved user', async () => ({ status: 'Approved', actionResult: { answer: 'RED' } }), 'success'],
  ['an unfinished check', async () => ({ status: 'Initial' }), 'canceled'],
  ['a missing result', async () => null, 'failed'],
  ['a failed launch', () => Promise.reject(new Error('no camera')), 'failed'],
])('%s ends the check exactly once, as "$2"', async (_what, getResult, expected) => {
  const check = vi.fn(getResult);
  vi.spyOn(identity, 'getIdentityModule').mockReturnValue(check);
  expect((await launch())?.[0]).toBe(expected);
  // Tests run as a debug build.
  expect(check).toHaveBeenCalledWith(
    { accessToken: 'token', locale: 'ja', isDebug: true },
    expect.any(Function),
  );
});

test('a release without the identity service fails instead of opening the sandbox page', async () => {
  // Without a module and outside the sandbox, the launch throws a plain text, which has to reach
  // `onFailed` unchanged.
  vi.spyOn(identity, 'getIdentityModule').mockReturnValue(undefined);
  vi.spyOn(build, 'isSandboxed').mockReturnValue(false);
  expect(await launch()).toEqual(['failed', $st('check_not_here')]);
});
