/*
 * Drives the start of push notices with a fake phone and a spied network. A tap that arrives
 * during the start is held until pages are admitted from outside, the address is posted once, and
 * signing out closes it without a second post.
 */
import { of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { letOutsideIn } from '@/base/route/outside';
import * as navigation from '@/base/route/navigation';
import { dispatch } from '@/base/store/store';
import { lendForTests } from '@/network/dependency/lendForTests';
import { Network } from '@/network/request/Network';
import * as phone from '@/platform/push';
import { startPush } from './startPush';

test('notices go to the phone of whoever is signed in, and open their page once the account is known', async () => {
  lendForTests('http://127.0.0.1:1');
  const post = vi.spyOn(Network, 'post').mockReturnValue(of(undefined));
  const close = vi.spyOn(phone, 'closePushAddress');
  const open = vi.spyOn(navigation, 'navigateTo').mockReturnValue();
  vi.spyOn(phone, 'getPushAddress').mockResolvedValue({ type: 'ios', token: 'abc' });
  vi.spyOn(phone, 'onPushTapped').mockImplementation(async (tell) =>
    tell({ type: 'page', page: 'CoinMarketPushPage', base: 'BTC', token: 'x' }),
  );
  dispatch(AccountAction.init, { userId: '1' });
  await startPush();
  // The phone has already reported the tap by now, but no page has been admitted yet, so nothing
  // may open.
  expect([post.mock.calls, open.mock.calls]).toEqual([[], []]);

  // The map names the parameters that a page accepts from outside: `base` reaches it, while the
  // `token` of the notice is dropped.
  letOutsideIn(new Map([['CoinMarketPushPage', ['base']]]));
  expect(open).toHaveBeenCalledExactlyOnceWith('CoinMarketPushPage', { base: 'BTC' });
  const data = expect.objectContaining({ type: 'ios', token: 'abc' });
  await vi.waitFor(() => expect(post).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ data })));

  dispatch(AccountAction.signOut);
  await vi.waitFor(() => expect(close).toHaveBeenCalled());
  expect(post).toHaveBeenCalledOnce();
});
