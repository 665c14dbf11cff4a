/*
 * Opens the home page and its editing page against a sandbox that is started afresh for each test,
 * and compares the button names in order. The account state and the phone's storage are shared by
 * the tests, so storage is emptied before each one. The longer tests sign in or out first, then
 * run `customizeShortcuts`, which needs a user who still has the default shortcuts. What the home
 * page shows afterwards tells whether the selection was kept, restored or rejected.
 */
import { act, renderHook, screen, waitFor } from '@testing-library/react';
import { throwError } from 'rxjs';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { signInForTests } from '@/account/state/signInForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { goBack } from '@/base/route/navigation';
import { dispatch } from '@/base/store/store';
import { $st } from '@/base/texts/translate';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { StorageUtils } from '@/network/store/StorageUtils';
import { Constants } from '@/platform/build/constants';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../../sandbox/startSandbox';
import { HomeShortcuts } from './HomeShortcuts';
import { shortcutGroups } from './shortcutGroups';
import ShortcutsPage from './ShortcutsPage';
import { useHomeQuickFeaturesSource } from './useHomeQuickFeaturesSource';

let sandbox: Sandbox;
beforeEach(async () => {
  sandbox = await startSandbox();
  onTestFinished(() => sandbox.close());
  // Storage outlives a test. Shortcuts left there by an earlier one would replace the defaults
  // that `customizeShortcuts` waits for.
  for (const key of StorageUtils.getAllKeys()) StorageUtils.remove(key);
});

test.each([
  ['trade_bot_spot_grid_title', 'grid_v5'],
  ['futures_grid', 'future_grid_v4'],
  ['hedge_grid_title', 'future_hedge_grid'],
  ['martingale_bot_title', 'martingale_single'],
  ['trading_smart_rebalance', 'smart_rebalance_multi_coins'],
  ['order_ig', 'ig'],
  ['home_quick_features_aip', 'aip'],
])('gives the shortcut %s the title and icon of its bot', async (shortcut, key) => {
  const { botKinds } = await import('@/bot/screens/create/botKinds');
  const { title, icon } =
    // `false` omits the predictions.
    shortcutGroups(false)
      .flatMap(({ items }) => items)
      .find((item) => item.key === shortcut) ?? {};
  const kind = botKinds.find((candidate) => candidate.key === key);
  expect(icon).toBe(kind?.icon);
  // Compares the translated texts, not their ids, so a shortcut and its bot may use different ids
  // for the same words.
  expect(title && $st(title)).toBe(kind && $st(kind.title));
});

const signIn = () => signInForTests(sandbox.origin, signedIn);
const signOut = () => {
  setDependenciesForTests(sandbox.origin);
  // An account without an id is a guest.
  dispatch(AccountAction.signIn, { userId: undefined, isInitialized: true });
};

/**
 * The first seven of `defaultShortcuts`; the two after them don't fit. Meme coins is also
 * promoted, but as it already stands among the seven, it isn't added again.
 */
const defaultNames = [
  'Deposit',
  'Buy crypto',
  'Transfer',
  'Spot grid',
  'Futures grid',
  'Savings',
  'Meme coins',
];
/**
 * Seven defaults less two, plus Staking at the end, make six. Meme coins must stay away although
 * it is promoted and there is a free cell.
 */
const customNames = ['Buy crypto', 'Transfer', 'Spot grid', 'Futures grid', 'Savings', 'Staking'];
/** Names of the shortcuts, without their "Hot" badges and the button that opens all shortcuts. */
const namesOnHomePage = () =>
  screen
    .getAllByRole('button')
    .map(({ textContent }) => textContent?.replace('Hot', ''))
    .filter((name) => name !== 'All');

/** Removes two shortcuts from the home page, and adds another one. */
const customizeShortcuts = async () => {
  const user = await openPageForTests({ Home: HomeShortcuts, ShortcutsPage }, 'Home');
  // `getAllByRole` throws while there are no buttons, and `waitFor` tries again until the names
  // match. The removals below rely on this starting point.
  await waitFor(() => expect(namesOnHomePage()).toEqual(defaultNames));
  await user.click(screen.getByRole('button', { name: 'All' }));
  await user.click(await screen.findByRole('button', { name: 'Arrange' }));
  await user.click(screen.getByRole('button', { name: 'Remove Meme coins' }));
  await user.click(screen.getByRole('button', { name: 'Remove Deposit' }));
  await user.click(screen.getByRole('button', { name: 'Add Staking' }));
  await user.click(screen.getByRole('button', { name: 'Save' }));
};

test('restores the shortcuts of each user, also on another phone, and shows others the default ones', async () => {
  signIn();
  await customizeShortcuts();
  await waitFor(() => expect(namesOnHomePage()).toEqual(customNames));
  // Signing out changes the state outside of a user event, so `act` lets React finish rendering
  // before the names are read.
  act(signOut);
  await waitFor(() => expect(namesOnHomePage()).toEqual(defaultNames));
  act(signIn);
  await waitFor(() => expect(namesOnHomePage()).toEqual(customNames));

  // Signs out before clearing, so that the user's next sign-in finds an empty phone and the names
  // can only come from the server. The record of removed promoted shortcuts is gone as well, so
  // the absence of Meme coins has to follow from the saved list.
  act(signOut);
  // Like another phone, which has no stored shortcuts.
  for (const key of StorageUtils.getAllKeys()) StorageUtils.remove(key);
  act(signIn);
  await waitFor(() => expect(namesOnHomePage()).toEqual(customNames));
});

test('shows an error and keeps the old shortcuts if the server rejects to save', async () => {
  signIn();
  // Taken before the spy replaces the method. Calling `Network.post` inside the mock would call
  // the mock again, without end.
  const post = Network.post.bind(Network);
  const send = vi.spyOn(Network, 'post').mockImplementation((options) =>
    // Endpoint of the shortcuts.
    options.url.endsWith('/kingkong') ? throwError(() => ({ code: 5, message: 'Too many' })) : post(options),
  );
  // The spy would otherwise stay in place and reject the shortcuts of later tests, too.
  onTestFinished(() => send.mockRestore());
  await customizeShortcuts();
  await screen.findByText(/Too many/);
  // A rejected save doesn't call `onSaved`, so the test leaves the editing page itself, once the
  // message has appeared.
  act(goBack);
  await waitFor(() => expect(namesOnHomePage()).toEqual(defaultNames));
});

test('stores the shortcuts of guests on the phone only', async () => {
  // Without an implementation of their own, these spies pass calls on to the real methods and just
  // record them. They are set before the page opens, so that requests made while loading count as
  // well.
  const ask = vi.spyOn(Network, 'get');
  const send = vi.spyOn(Network, 'post');
  signOut();
  await customizeShortcuts();
  await waitFor(() => expect(namesOnHomePage()).toEqual(customNames));
  expect([ask.mock.calls, send.mock.calls]).toEqual([[], []]);
});

test.each([
  [false, ['snar_low', 'buy_coin'], ['red_packet']],
  [true, [], ['snar_low', 'buy_coin', 'wallet_account', 'predict_page_title', 'straitsx_pay_card']],
])('offers the shortcuts of the edition (sister edition: %s)', (isDunra, expectedKeys, unexpectedKeys) => {
  const { isDunra: isDunraBefore } = Constants;
  // The flag is global, so it is changed for the first render only. It is put back before the
  // expectations, as a failing one would end the test and leave the wrong edition to the next.
  Constants.isDunra = isDunra;
  const { result } = renderHook(useHomeQuickFeaturesSource);
  Constants.isDunra = isDunraBefore;
  const keys = result.current.flatMap(({ items }) => items.map(({ key }) => key));
  // `arrayContaining` ignores order and further keys, so new shortcuts don't break this. The next
  // line checks separately that those of the other edition are absent.
  expect(keys).toEqual(expect.arrayContaining(['balance_deposit_title', 'title_service', ...expectedKeys]));
  expect(keys.filter((key) => unexpectedKeys.includes(key))).toEqual([]);
});

test('the shortcut for lock-fund bots, which are long-term grids, opens the page of the featured one', async () => {
  signIn();
  // Stands in for the real page. Its text can appear only if the button has led to the route
  // `EBBotFeedDetail`.
  const botPage = vi.fn(() => 'A lock-fund grid');
  const pages = { ShortcutsPage, EBBotFeedDetail: botPage };
  const user = await openPageForTests(pages, 'ShortcutsPage');
  await user.click(await screen.findByRole('button', { name: 'Lock-fund bot' }));
  expect(await screen.findByText('A lock-fund grid')).toBeTruthy();
});
