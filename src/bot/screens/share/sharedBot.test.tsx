/*
 * Opens a shared bot by its link on a simulated exchange, and renders the loader for published
 * bots directly. The tests cover the way through the sign-up and back, and the texts and buttons
 * for each kind of failure. They use the same share id and query cache, so a test that depends on
 * a fresh answer drops the cached key before it opens the page. Failures are set up either as
 * faults of the sandbox or by replacing `Network.get`.
 */
import { act, render, screen } from '@testing-library/react';
import { firstValueFrom, from, of, throwError } from 'rxjs';
import { beforeAll, expect, test, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { goBack, navigationContainerRef } from '@/base/route/navigation';
import { dispatch } from '@/base/store/store';
import { botNotPublishedCode, toBotReference } from '@/bot/published/publishedBot';
import { PublishedBotLoader } from '@/bot/screens/published/PublishedBotLoader';
import { sharedBot } from '@/bot/share/sharedBot';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { queries } from '@/network/query/queries';
import { Network } from '@/network/request/Network';
import SharedBot from './SharedBot';

const sandbox = exchangeForTests();
/** Share of a futures grid by the sandbox user Juno Rise. */
const shareId = 'leader4';
beforeAll(() => SymbolDataProvider.init());
/**
 * Only `SharedBot` is the real screen. The others are plain texts that show which page was
 * reached.
 */
const pages = {
  Home: () => 'Home',
  SharedBot,
  CreateBotDetails: () => 'The form',
  PreSignUpPage: () => 'Sign up here',
};
const apiKey = { exchange: '', key_id: '', alias: '' };

test.each([
  ['opens the form', false, true, 'The form'],
  // The dots match the invisible characters that isolate a name.
  [
    'shows that an invitation is required',
    true,
    true,
    /^This is only for people whom .Juno Rise. has invited/,
  ],
  ['shows the shared bot again without an account', false, false, 'Start the same bot'],
])('returning from the sign-up %s', async (_, isInviteOnly, hasSignedUp, expectedText) => {
  // The link holds only the share id, but the simulated flag needs the id of the bot. Calling
  // `queryFn` directly reads it without filling the query cache.
  const { parseOrder } = await firstValueFrom(from(sharedBot(shareId).queryFn()));
  await sandbox.simulate('bots/invite-only', { hm_order_id: parseOrder?.id, isInviteOnly });
  // The flag is cached by the bot's type and id, which are the same in each row, so the answer
  // from the row before could be used again.
  await queries.drop(['inviteOnly']);
  dispatch(AccountAction.signOut);
  const user = await openPageForTests(pages, 'SharedBot', { shareId });
  await user.click(await screen.findByRole('button', { name: 'Start the same bot' }));
  await screen.findByText('Sign up here');
  // The sign-in happens while the sign-up page is on top, so the shared page has to act on it when
  // the user returns.
  if (hasSignedUp) act(() => void dispatch(AccountAction.signIn, { userId: '10000001', apiKey }));
  act(() => goBack());
  expect(await screen.findByText(expectedText)).toBeTruthy();
  // Only the first row moves on to the form. The other two must still be on the shared page.
  await vi.waitFor(() =>
    expect(navigationContainerRef.getCurrentRoute()?.name).toBe(
      expectedText === 'The form' ? 'CreateBotDetails' : 'SharedBot',
    ),
  );
});

test('shows the reason if a shared bot fails to load, and offers a retry', async () => {
  // The tests above load the same share id. With a cached bot, the request that is meant to fail
  // might not be sent.
  await queries.drop(['sharedBot']);
  // The fault applies once, so the request sent by the retry succeeds.
  await sandbox.simulate('faults', {
    path: '/TRADE_HOST/orders/order_share/',
    kind: 'errorCode',
    code: 40011,
    times: 1,
  });
  const user = await openPageForTests(pages, 'SharedBot', { shareId });
  const retryButton = await screen.findByRole('button', { name: 'Try again' });
  expect(screen.getByText(/Code: 40011$/)).toBeTruthy();
  await user.click(retryButton);
  await screen.findByRole('button', { name: 'Start the same bot' });
});

/** This version of the app doesn't support bots of the type "swing". */
const unknownKind = { hm_order_type: 'swing', hm_order_id: '1', order_data: {} };
test.each<[string, object, RegExp, string[]]>([
  [
    'a missing bot links to other bots',
    { code: botNotPublishedCode, message: 'gone' },
    /^No bot is shared/,
    ['Find bots'],
  ],
  ['an unknown kind asks for an update', unknownKind, /Update the app/, []],
])('for a shared bot, %s', async (_, response, text, expectedButtons) => {
  await queries.drop(['sharedBot']);
  // Kept before the spy replaces it. Otherwise the mock would call itself for the requests that it
  // passes on.
  const { get } = Network;
  vi.spyOn(Network, 'get').mockImplementation((request) => {
    if (!request.url.includes('/order_share/')) return get(request);
    return 'code' in response ? throwError(() => response) : of(response);
  });
  await openPageForTests(pages, 'SharedBot', { shareId });
  expect(await screen.findByText(text)).toBeTruthy();
  const buttons = screen.getAllByRole('button').map(({ textContent }) => textContent);
  // Buttons without text are left out. Comparing the whole list also proves that no retry is
  // offered, as it can't help in either case.
  expect(buttons.filter(Boolean)).toEqual(expectedButtons);
});

// Nothing is awaited here, so the text must be there after the first render, before any answer
// could arrive.
test('does not link to other bots if the published one requires an update', () => {
  render(
    <PublishedBotLoader bot={toBotReference({ hmOrderId: '1', hmOrderType: 'swing' })}>
      {() => null}
    </PublishedBotLoader>,
  );
  expect(screen.getByText(/can.t be copied here$/)).toBeTruthy();
  expect(screen.queryByRole('button')).toBeNull();
});

test('offers a retry if the server rejects the request for a published bot', async () => {
  await sandbox.simulate('faults', { path: '/kolFApi/order_feed_list/', kind: 'errorCode', code: 40011 });
  render(
    <PublishedBotLoader bot={toBotReference({ hmOrderId: '1', hmOrderType: 'grid_v5' })}>
      {() => null}
    </PublishedBotLoader>,
  );
  // Waiting for the button makes sure that the failure is displayed. Checked earlier, the absence
  // below would also hold while the bot is loading.
  await screen.findByRole('button', { name: 'Try again' });
  // A rejected request doesn't mean that the bot is no longer published.
  expect(screen.queryByText('This bot is not shown to others')).toBeNull();
});
