/*
 * Renders the home ranking and the watchlist in a DOM, with `Network` mocked, and checks both what
 * the user sees and which requests are sent. GET requests are answered from two lists, picked by
 * the end of the URL: eight fixed ranked bots, or `watched`, which a test edits to play the
 * server's state. POST requests go through `mockChanges`, which records them in `sentRequests`.
 * Each test sets the account in the store before it renders, as signed-in users and guests get
 * different tabs and reactions.
 */
import { act, render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { of, throwError } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import * as navigation from '@/base/route/navigation';
import { dispatch } from '@/base/store/store';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { ToastHost } from '@/component/toast/ToastHost';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { signedIn } from '../../../../../../sandbox/core/signedIn';
import HomeRanking from './HomeRanking';
import { RobotProfitRankFollow } from './RobotProfitRankFollow';

/** A bot in the server's ranking or watchlist. `rota` is its return: 0.05 is 5%. */
const rowOf = (id: number, fields = {}) => ({
  hm_order_id: String(id),
  hm_order_type: 'grid_v5',
  rota_period: 'ROTA_RANK_24H',
  trade_type: 'spot',
  base: `COIN${id}`,
  quote: 'USDT',
  rota: '0.05',
  status: 'open',
  order_create_time: 1,
  is_user_follow: false,
  ...fields,
});

/**
 * Shared by all tests, and a constant array, so it is emptied in place before each test rather
 * than replaced.
 */
const sentRequests: unknown[] = [];
/**
 * The GET mock reads this variable at the time of each request, so a test can push to it or assign
 * a new list after the mock is set up.
 */
let watched: object[];
beforeEach(() => {
  setDependenciesForTests('https://velkor.test', signedIn);
  sentRequests.length = 0;
  watched = [rowOf(9, { status: 'close', is_user_follow: true })];
  const ranked = Array.from({ length: 8 }, (_, i) => rowOf(i + 1));
  // A URL that ends in `rota_follow_list` gets the watchlist; any other GET gets the ranked bots,
  // whatever it asks for.
  vi.spyOn(Network, 'get').mockImplementation(({ url = '' }) =>
    // `never`, as the mock can't know the type that each caller expects.
    of({ list: url.endsWith('rota_follow_list') ? watched : ranked } as never),
  );
});
/** Mocks requests that change the watchlist, and stores each one's endpoint and data in `sentRequests`. */
const mockChanges = (response: () => ReturnType<typeof Network.post>) =>
  vi.spyOn(Network, 'post').mockImplementation(({ url = '', data }) => {
    // Stored before the response is made, so requests that fail are recorded too. A URL ending in
    // `/rota_follow` is stored as `rota_follow`.
    sentRequests.push([url.split('/').at(-1), data]);
    return response() as never;
  });

/**
 * Waits until the star appears, so the tests also use it to wait for a list to load. The name must
 * match in full: bot 1 does not match `COIN10/USDT`.
 */
const star = (id: number) => screen.findByRole('checkbox', { name: `Watch COIN${id}/USDT` });
const renderRanking = () =>
  render(
    <>
      <HomeRanking />
      <ToastHost />
    </>,
  );

test('ranks six bots, and adds a bot to the watchlist and removes it again', async () => {
  dispatch(AccountAction.init, { userId: '1' });
  mockChanges(() => of({}));
  renderRanking();
  await userEvent.click(await star(2));
  // The home page only shows the first six of eight ranked bots.
  expect(screen.getAllByRole('checkbox')).toHaveLength(6);
  expect(await screen.findByText('On your watchlist')).toBeTruthy();
  expect((await star(2)).getAttribute('aria-checked')).toBe('true');
  const bot = { hm_order_id: '2', hm_order_type: 'grid_v5', rota_period: 'ROTA_RANK_24H' };
  // Compares the whole list, so a second request or an additional field would fail the test.
  expect(sentRequests).toEqual([['rota_follow', bot]]);

  // The server's watchlist now contains bot 2 beside bot 9.
  watched.push(rowOf(2, { is_user_follow: true }));
  // Bot 9 is in `watched` but not among the ranked bots, so finding its star proves that the
  // watchlist has been loaded.
  await userEvent.click(screen.getByRole('tab', { name: 'Watchlist' }));
  await star(9);
  const navigateSpy = vi.spyOn(navigation, 'navigate').mockReturnValue();
  // Bot 9 has ended: it can stay on the watchlist, but no longer be opened.
  await userEvent.click(screen.getByRole('link', { name: /COIN9/ }));
  expect(await screen.findByText(/This bot has ended/)).toBeTruthy();
  expect(navigateSpy).not.toHaveBeenCalled();

  // `watched` still holds bot 2 here, so its row must vanish because of the removal itself and not
  // because of a new answer from the mock.
  await userEvent.click(await star(2));
  await waitFor(() => expect(screen.queryByRole('checkbox', { name: /COIN2/ })).toBeNull());
  // The last entry is compared, as the request that added bot 2 is still the first one. Removing
  // takes a list of ids and, unlike adding, no `hm_order_type`.
  expect(sentRequests.at(-1)).toEqual([
    'rota_unfollow',
    { hm_order_ids: ['2'], rota_period: 'ROTA_RANK_24H' },
  ]);
});

test('opens a ranked bot with the same return and period', async () => {
  dispatch(AccountAction.init, { userId: '1' });
  const navigateSpy = vi.spyOn(navigation, 'navigate').mockReturnValue();
  renderRanking();
  // This pattern matches one link because the ranked bots end at 8. With ten or more, `COIN10`
  // would match too, and the query would throw.
  await userEvent.click(await screen.findByRole('link', { name: /COIN1/ }));
  // The server sends the return as the text '0.05', and the page must receive the number 0.05.
  // Further parameters are allowed by `objectContaining`.
  const expectedParams = { hmOrderId: '1', rota: 0.05, rota_period: 'ROTA_RANK_24H' };
  await waitFor(() =>
    expect(navigateSpy).toHaveBeenCalledWith(
      'GridRatioRankGridV4Page',
      expect.objectContaining(expectedParams),
    ),
  );
});

test('resets the star after a rejection, and asks guests to sign in without a request', async () => {
  dispatch(AccountAction.init, { userId: '1' });
  // The error is emitted on subscription, so the request starts normally and then fails.
  mockChanges(() => throwError(() => ({ code: 4001, message: 'no' })));
  const { unmount } = renderRanking();
  await userEvent.click(await star(3));
  expect(await screen.findByText('It could not be put on your watchlist')).toBeTruthy();
  expect((await star(3)).getAttribute('aria-checked')).toBe('false');
  // Without this, the second ranking would be rendered beside the first, and `star(3)` would find
  // two checkboxes and throw.
  unmount();

  dispatch(AccountAction.signOut);
  // The rejected request was recorded as well. It is dropped so that the last expectation covers
  // just what the guest does.
  sentRequests.length = 0;
  const navigateSpy = vi.spyOn(navigation, 'navigateTo').mockReturnValue();
  renderRanking();
  await userEvent.click(await star(3));
  await userEvent.click(screen.getByRole('link', { name: /COIN4/ }));
  // Once for the star, and once for the bot: both open the sign-in.
  expect(navigateSpy).toHaveBeenCalledTimes(2);
  expect(sentRequests).toEqual([]);
});

test('selects a ranking when the user signs out on the watchlist', async () => {
  dispatch(AccountAction.init, { userId: '1' });
  renderRanking();
  await userEvent.click(await screen.findByRole('tab', { name: 'Watchlist' }));
  await star(9);
  // `act` applies the updates that follow the sign-out before the test goes on.
  act(() => dispatch(AccountAction.signOut));
  // Bot 1 is among the ranked bots but not in `watched`, so its star shows that a ranking has
  // replaced the watchlist.
  await star(1);
  // The watchlist's tab, which was selected, is not shown to guests.
  expect(screen.getByRole('tab', { selected: true })).toBeTruthy();
});

test('clears the watchlist with one request per period after the confirmation', async () => {
  dispatch(AccountAction.init, { userId: '1' });
  const week = 'ROTA_RANK_7D';
  // Bots 10 and 11 keep the 24-hour period of `rowOf`, and bot 12 gets the week. For the other ids
  // the condition is `false`, and spreading that adds nothing.
  watched = [10, 11, 12].map((id) =>
    rowOf(id, { is_user_follow: true, ...(id === 12 && { rota_period: week }) }),
  );
  mockChanges(() => of({}));
  render(
    <>
      <RobotProfitRankFollow />
      <OverlayHost />
    </>,
  );
  await userEvent.click(await screen.findByRole('button', { name: 'Clear' }));
  // The first click must not send anything yet: it just asks for confirmation.
  expect(sentRequests).toEqual([]);
  await screen.findByText('Take all these bots off your watchlist?');
  // The last of these buttons is the one in the confirmation.
  const buttons = screen.getAllByRole('button', { name: 'Clear' });
  await userEvent.click(buttons.at(-1)!);
  await waitFor(() => expect(screen.queryByRole('checkbox')).toBeNull());
  // Three bots in two periods make two requests, since each request carries a single `rota_period`
  // for all its ids.
  expect(sentRequests).toEqual([
    ['rota_unfollow', { hm_order_ids: ['10', '11'], rota_period: 'ROTA_RANK_24H' }],
    ['rota_unfollow', { hm_order_ids: ['12'], rota_period: week }],
  ]);
});
