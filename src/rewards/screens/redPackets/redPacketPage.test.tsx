/*
 * Tests the page for opening packets and the choice of what to do with received coins. Requests
 * are replaced by spies on `Network`: a GET returns the packet, a POST returns it with the user's
 * share. The tests count the POST calls to tell showing a packet from opening it. Pages outside
 * the tested ones are replaced by spies too, and the tests check the calls to them or run the
 * callbacks they were given.
 */
import { act, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { of } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import * as sign from '@/account/state/signNavigation';
import { openPageForTests } from '@/account/views/openPageForTests';
import { navigationContainerRef } from '@/base/route/navigation';
import { dispatch } from '@/base/store/store';
import { setSymbolMode } from '@/futures/account/symbolModes';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import * as tradePage from '@/order/tradePage';
import * as walletSheets from '@/wallet/views/walletSheets';
import RedPacketSelectProduct from './detail/RedPacketSelectProduct';
import RedPacketPage from './RedPacketPage';

const token = 'CALMWATERS22';
const packet = {
  gift_box_token: token,
  // Ends with a character that reverses the direction of the following text.
  sender_name: 'Ann\u202E',
  wishing: 'For you',
  coin: 'USDT',
  total_amount: '50',
  total_count: 5,
  gift_box_type: 'random',
  expire_time: 4e12,
};
/** Sends the request that opens a packet. Showing a packet only sends a GET request. */
const post = vi.fn<typeof Network.post>();

// `post` is shared by the tests, so `mockReset` clears its calls first. Without it, a packet
// opened in one test would break `not.toHaveBeenCalled` in the next.
beforeEach(() => {
  // No server listens at this address, as all responses are mocked.
  setDependenciesForTests('http://127.0.0.1:9');
  vi.spyOn(Network, 'get').mockReturnValue(of(packet) as never);
  post
    .mockReset()
    .mockReturnValue(of({ result: 'success', gift_box: { ...packet, own_amount: '7.5' } }) as never);
  vi.spyOn(Network, 'post').mockImplementation(post);
});

/**
 * Opens the `RedPacket` page, with an empty `main` page as the only other route.
 */
const open = (params?: object) =>
  openPageForTests({ main: () => null, RedPacket: RedPacketPage }, 'RedPacket', params);
const address = () => navigationContainerRef.getCurrentRoute()?.params;

// The sender's name ends with U+202E, which must be gone from the dialog's name. U+2068 and U+2069
// enclose the name instead, so its direction can't affect the text around it.
test('a link shows the packet without opening it, and its code is removed from the address', async () => {
  dispatch(AccountAction.init, { userId: '1' });
  const user = await open({ gift_box_token: token });
  // Names and messages are quoted, so that a sender can't imitate the exchange.
  await screen.findByRole('dialog', { name: '\u2068Ann\u2069 sent you a red packet' });
  screen.getByText('“\u2068For you\u2069”');
  expect(address()).toEqual({ gift_box_token: undefined });
  expect(post).not.toHaveBeenCalled();
  // Only this tap may send the POST. The share '7.5' from its response is shown as '7.50'.
  await user.click(screen.getByRole('button', { name: 'Open' }));
  await screen.findByText('7.50');
  expect(post).toHaveBeenCalledOnce();
});

// An account without `userId` stands for a guest. The tap on "Open" must lead to signing up and
// send nothing, while the packet stays visible.
test('guests sign up before opening a packet, and see it again afterwards', async () => {
  dispatch(AccountAction.init, {});
  const goTo = vi.spyOn(sign, 'GotoSignInOrSignUpPage').mockReturnValue();
  const user = await open();
  await user.type(await screen.findByRole('textbox', { name: 'Code of the packet' }), 'CALMWATERS22');
  await user.click(screen.getByRole('button', { name: 'See the packet' }));
  await user.click(await screen.findByRole('button', { name: 'Open' }));
  expect(post).not.toHaveBeenCalled();
  expect(screen.queryByText(/For you/)).not.toBeNull();
  // The packet is closed first, so that finding it again below proves that the callback brought it
  // back. `act` is needed because the callback is called directly, not through `user`.
  await user.click(screen.getByRole('button', { name: 'Close' }));
  // The sign-up page is mocked, so its callback is called here.
  const onSignIn = goTo.mock.lastCall?.[1]?.signSuccessCallback as () => void;
  act(onSignIn);
  await screen.findByText(/For you/);
});

test('received coins are moved for manual futures only, as one-click positions are paid from the spot account', async () => {
  const goToFutures = vi.spyOn(tradePage, 'changeFuturesPageSymbol').mockReturnValue();
  const transfer = vi.spyOn(walletSheets, 'showTransferSheet').mockReturnValue(undefined as never);
  // Unmounts after the tap, as otherwise the second call would find two matching buttons.
  const tap = async () => {
    const { unmount } = render(<RedPacketSelectProduct coin="USDT" amount="7.5" onDone={() => {}} />);
    await userEvent.click(screen.getByRole('button', { name: /^Trade futures/ }));
    unmount();
  };
  await tap();
  // The counts are those of `transfer` and `goToFutures`, and add up over both taps. The first tap
  // gives [1, 0], the second only raises `goToFutures`, to [1, 1]. The manual case has to come
  // first, since the mode set below stays in place.
  expect([transfer.mock.calls.length, goToFutures.mock.calls.length]).toEqual([1, 0]);
  // Switches the pair to one-click trading.
  setSymbolMode('BTC.PERP/USDT', 'COMPLETELY_ISOLATED');
  await tap();
  expect([transfer.mock.calls.length, goToFutures.mock.calls.length]).toEqual([1, 1]);
});
