/*
 * Runs `startPush` against the sandbox, with the functions of the phone replaced by mocks. It
 * follows one signed-in user in order: taps that arrive too early, loading of the account, a
 * failed registration, a retry, and finally the sign-out. The steps build on each other, as the
 * module remembers whether the last registration has failed.
 */
import { of, tap } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { enableDeepLinks } from '@/base/route/deepLinks';
import * as navigation from '@/base/route/navigation';
import { dispatch } from '@/base/store/store';
import { AppState, getTradeDependencyInstance } from '@/network/dependency/holder';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import * as phone from '@/platform/otherApps/push';
import { demoAccount } from '../../../sandbox/core/demoAccount';
import { startSandbox } from '../../../sandbox/startSandbox';
import { startPush } from './startPush';

test('registers the device for push messages of the signed-in user, and opens their pages once the account is loaded', async () => {
  const sandbox = await startSandbox();
  vi.stubEnv('EXPO_PUBLIC_SERVER_ORIGIN', sandbox.origin);
  setDependenciesForTests(sandbox.origin, { getAccessToken: () => of(demoAccount.awsToken) });
  const outcomes: string[] = [];
  // Kept before the spy replaces it, so that requests still reach the sandbox and `outcomes`
  // records their real results.
  const send = Network.post;
  vi.spyOn(Network, 'post').mockImplementation((request) =>
    send(request).pipe(
      tap({ next: () => outcomes.push('registered'), error: () => outcomes.push('failed') }),
    ),
  );
  const close = vi.spyOn(phone, 'closePushAddress');
  const open = vi.spyOn(navigation, 'navigateTo').mockReturnValue();
  vi.spyOn(phone, 'getPushAddress').mockResolvedValue({ type: 'ios', token: 'abc' });
  const notice = { type: 'page', page: 'CoinMarketPushPage' };
  // Emits both taps as soon as `startPush` subscribes, which is before deep links are enabled.
  vi.spyOn(phone, 'onPushTapped').mockImplementationOnce(async (emitTap) => {
    // A message for the previous user of the device.
    emitTap({ ...notice, base: 'ETH', to_user_id: '2' });
    // The user id is a number here but the string '1' in the account, so the two must be compared
    // as strings.
    emitTap({ ...notice, base: 'BTC', multiplier: '1000', to_user_id: 1, token: 'x' });
  });
  dispatch(AccountAction.init, { userId: '1' });
  // Makes the first registration fail.
  sandbox.faults.add({ path: '/reminderHost/remind/device/', kind: 'errorCode', times: 1 });
  await startPush();
  // Taps and the registration wait until the account is loaded, which enables deep links.
  expect(open).not.toHaveBeenCalled();
  expect(Network.post).not.toHaveBeenCalled();

  enableDeepLinks(new Map([['CoinMarketPushPage', ['base']]]));
  // Other apps can forge a tap, so unexpected parameters are dropped.
  expect(open).toHaveBeenCalledExactlyOnceWith('CoinMarketPushPage', { base: 'BTC' });
  await vi.waitFor(() => expect(outcomes).toEqual(['failed']));

  // Retries when the app returns to the foreground.
  getTradeDependencyInstance().appState.next(AppState.enterToForeground);
  // Only the failure makes this event register again. The fault was limited to one request, so the
  // second one succeeds.
  await vi.waitFor(() => expect(outcomes).toEqual(['failed', 'registered']));

  dispatch(AccountAction.signOut);
  // Closing the address shows that the change of user was handled, so a wrong third registration
  // isn't merely late.
  await vi.waitFor(() => expect(close).toHaveBeenCalled());
  // A guest isn't registered.
  expect(outcomes).toHaveLength(2);
  vi.unstubAllEnvs();
  await sandbox.close();
});
