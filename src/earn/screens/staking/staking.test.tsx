/*
 * Tests staking and redemption through the pages that a user sees, against a sandbox that plays
 * the server. Most tests open a page, act on it by role and name, and wait for the texts that
 * follow. Stakes or redemptions from elsewhere are sent directly with `doStake` and `doRedeem`,
 * and some responses are replaced by spies. The last group moves the clock while a sheet is open,
 * to check what happens when the displayed term is over.
 */
import { act, screen, waitFor, within } from '@testing-library/react';
import { firstValueFrom, map, of } from 'rxjs';
import { afterEach, describe, expect, test, vi } from 'vitest';
import { openPageForTests } from '@/account/views/openPageForTests';
import { simulateLostResponse } from '@/change/recovery/lostResponsesForTests';
import { discardSheets } from '@/component/sheet/appSheet';
import { earnLockKey } from '@/earn/money/changeEarn';
import { redemptionDedupeKeyOf } from '@/earn/money/redeem';
import { doRedeem, doStake } from '@/earn/requests/changes';
import * as holdings from '@/earn/requests/holdings';
import * as earnRecords from '@/earn/requests/records';
import { noon, sandboxAtNoonForTests } from '@/earn/sandboxAtNoonForTests';
import EarnProductPage from '@/earn/screens/product/EarnProductPage';
import { FMStakingPage } from '@/earn/screens/tab/FMStakingPage';
import { syncServerTime } from '@/network/clock/now';
import { day } from '@/network/clock/spans';
import { queries } from '@/network/query/queries';

// Passes the identity check before a form opens: the data for it isn't loaded here.
vi.mock('@/bot/create/checks/identityGate', () => ({ CreateOrderPrepare: () => of(true) }));

/**
 * Taken from the module before a test replaces it there. The replacement calls this one, and would
 * call itself endlessly if it looked the function up in `earnRecords`.
 */
const { getUserStakingHistory } = earnRecords;

// Each test starts a new sandbox, on 2026/05/06. Its product 101 is flexible, 102 has a term of 30 days, and 104 is sold out. The
// demo user has staked 0.5 ETH in 101, and 0.4 ETH in 102.
const { simulate } = sandboxAtNoonForTests();

// Closes what a test has left open, so that the next one doesn't find its buttons. `act` applies
// the resulting React updates before the test ends.
afterEach(() => act(discardSheets));

/**
 * `Home` is only a placeholder here. The tests of the product list pass their own map, with the
 * real list as `Home`.
 */
const pages = { Home: () => 'Home', FMStakingDetailPage: EarnProductPage };

/** The open sheet with this button. Its other buttons can have the same names as those of the page below. */
const sheetWith = async (button: string) => {
  // Waits until there is a dialog, but not for the button: the sheets are searched once. Callers
  // therefore wait for something inside the new sheet first.
  const dialogs = await screen.findAllByRole('dialog');
  const sheet = dialogs
    .map((dialog) => within(dialog))
    .find((row) => row.queryByRole('button', { name: button }));
  // Names the button in the error, which is easier to understand than a failing query on
  // `undefined`.
  if (!sheet) throw new Error(`no sheet has "${button}"`);
  return sheet;
};

test('stakes for a single term by default, and charges a fee for early redemption', async () => {
  const user = await openPageForTests(pages, 'FMStakingDetailPage', { productId: '102' });
  // The demo user's stake is renewed, so its state ends with "then again". Once this text is
  // visible, the stakes have been loaded.
  await screen.findByText(/^Until .*, then again$/);
  await user.click(screen.getByRole('button', { name: 'Stake' }));
  await user.type(await screen.findByRole('textbox', { name: 'Amount' }), '0.5');
  await user.click(screen.getByRole('button', { name: 'Stake 0.5 ETH' }));
  // The fee is 1%.
  await screen.findByText('Up to 0.005 ETH');
  // Automatic re-staking is off at first, and stays as the user has set it.
  await user.click(screen.getByRole('switch', { checked: false }));
  // Closes the confirmation only. The form below keeps its amount, so the same button can open the
  // confirmation again, now with the switch on.
  await user.click(screen.getByRole('button', { name: 'Cancel' }));
  await user.click(screen.getByRole('button', { name: 'Stake 0.5 ETH' }));
  await user.click(await screen.findByRole('switch', { checked: true }));
  // The page and this sheet both have a button that is named "Stake", so the following queries are
  // limited to the sheet.
  const confirmation = await sheetWith('Cancel');
  // 30 days after 2026/05/06, as May has 31 days.
  confirmation.getByText(/^Until 2026\/06\/05/);
  await user.click(confirmation.getByRole('checkbox'));
  await user.click(confirmation.getByRole('button', { name: 'Stake' }));
  // The total with the 0.4 ETH that were staked before.
  await screen.findByText('0.9 ETH');
  // This must be the new stake, as the term of the earlier one ends on 2026/05/20.
  expect(await screen.findByText(/^Until 2026\/06\/05 \d\d:\d\d$/)).toBeTruthy();
});

test('redeems one of two stakes early', async () => {
  // Besides the demo user's stake of 0.4 ETH.
  const secondStake = { product_id: '102', coin: 'ETH', amount: '0.5', unique_id: 'in', repeat: false };
  // Sent before the page opens, so that its first request returns both stakes, 0.4 + 0.5 = 0.9
  // ETH.
  await firstValueFrom(doStake(secondStake));
  const user = await openPageForTests(pages, 'FMStakingDetailPage', { productId: '102' });
  await screen.findByText('0.9 ETH');
  await user.click(screen.getByRole('button', { name: 'Redeem' }));
  const amount = await screen.findByRole('textbox', { name: 'Amount' });
  // A part of a stake: the amount stays when the user selects another stake.
  await user.clear(amount);
  // 0.2 isn't the whole amount of either stake, so `changeSelection` must leave it alone.
  await user.type(amount, '0.2');
  await user.click(screen.getByRole('radio', { name: /^0.4 ETH/ }));
  screen.getByRole('button', { name: 'Redeem 0.2 ETH' });
  // The whole stake: the amount changes to the whole of the other one.
  await user.clear(amount);
  // Now the text equals the amount of the selected stake, which `changeSelection` takes for
  // "everything" and replaces with 0.5.
  await user.type(amount, '0.4');
  await user.click(screen.getByRole('radio', { name: /^0.5 ETH/ }));
  // The term has just begun, so this opens the early redemption and sends nothing yet.
  await user.click(screen.getByRole('button', { name: 'Redeem 0.5 ETH' }));
  await screen.findByText('Redeem before the end?');
  const earlyRedemption = await sheetWith('Keep it');
  // The fee of 1%.
  earlyRedemption.getByText('Up to 0.005 ETH');
  await user.click(earlyRedemption.getByRole('button', { name: 'Redeem' }));
  await waitFor(() => expect(screen.queryByText('0.9 ETH')).toBeNull());
  // The holding, and the only remaining stake in the list.
  expect(screen.getAllByText('0.4 ETH')).toHaveLength(2);
  // The redeemed stake disappears from the list.
  act(discardSheets);
  await waitFor(() => expect(screen.queryByText('0.5 ETH')).toBeNull());
});

test('offers no renewal settings for stakes without an id, which can’t be changed', async () => {
  // Only the ids are removed. The records still come from the sandbox, so the stake itself is
  // listed as usual.
  vi.spyOn(earnRecords, 'getUserStakingHistory').mockImplementation((...query) =>
    getUserStakingHistory(...query).pipe(
      map((page) => ({ ...page, records: page.records.map((record) => ({ ...record, txid: undefined })) })),
    ),
  );
  await openPageForTests(pages, 'FMStakingDetailPage', { productId: '102' });
  // Without this wait, the check below would also pass while the stakes are still loading.
  await screen.findByText(/^Until .*, then again$/);
  expect(screen.queryByRole('button', { name: 'Automatic re-staking' })).toBeNull();
});

test('shows the time of the next interest, with a countdown', async () => {
  await openPageForTests(pages, 'FMStakingDetailPage', { productId: '102' });
  // Interest is paid at midnight UTC, twelve hours from now. Some seconds may have passed.
  const countdown = /^Next profit: 2026\/05\/0\d \d\d:00:00 \((12:00:00|11:59:\d\d)\)$/;
  // The last digit of the day and the hour are left open, as midnight UTC has another local time
  // elsewhere. The countdown doesn't depend on the time zone.
  expect(await screen.findByText(countdown)).toBeTruthy();
});

test('redeems a single flexible stake, whose id is repeated in the record', async () => {
  const user = await openPageForTests(pages, 'FMStakingDetailPage', { productId: '101' });
  await screen.findByText('0.5 ETH');
  await user.click(screen.getByRole('button', { name: 'Redeem' }));
  await screen.findByText('Free now');
  // Nothing was typed: the form starts with the whole amount of the stake. As it isn't locked, no
  // second sheet asks for confirmation.
  await user.click(screen.getByRole('button', { name: 'Redeem 0.5 ETH' }));
  await waitFor(() => expect(screen.queryByText('0.5 ETH')).toBeNull());
  const { records } = await firstValueFrom(getUserStakingHistory('101', '', 1, 10));
  const [stake, redemption] = ['stake', 'un-stake'].map((kind) =>
    records.find((row) => row.op_type === kind),
  );
  // `txid` is the id of the stake, which the record of its redemption repeats.
  expect(stake?.txid).toBeDefined();
  // Needs the check above, as two missing ids would be equal too.
  expect(redemption?.txid).toBe(stake?.txid);
});

test('shows no payout for more than the holding', async () => {
  const user = await openPageForTests(pages, 'FMStakingDetailPage', { productId: '101' });
  await user.click(await screen.findByRole('button', { name: 'Redeem' }));
  // The payout is read from the element around its label, which contains the texts of both.
  const findPayoutText = async () => (await screen.findByText('You get back')).parentElement?.textContent;
  expect(await findPayoutText()).toContain('0.5 ETH');
  const amount = screen.getByRole('textbox', { name: 'Amount' });
  await user.clear(amount);
  // More than the 0.5 ETH of the stake, so neither a fee nor a payout can be calculated.
  await user.type(amount, '0.7');
  expect(await findPayoutText()).toContain('--');
});

describe('a sold-out product', () => {
  test('has a tag in the list', async () => {
    await openPageForTests({ Home: FMStakingPage }, 'Home');
    const card = await screen.findByRole('button', { name: /Sold out for now/ });
    // The name of the card contains the tag, while its text has to start with the coin of product
    // 104.
    expect(card.textContent).toMatch(/^SOL/);
  });

  test('is detected by its total quota, which is refetched with each refresh', async () => {
    // The user's own quota stays 0: it doesn't matter here.
    const reported = (product_quota_available: string) =>
      of([{ product_id: '101', user_quota_available: '0', product_quota_available }]);
    // At first both quotas are 0. Later only that of the product changes, so the tag can't have
    // disappeared because of the user's quota.
    const getQuota = vi.spyOn(holdings, 'getUserQuota').mockReturnValue(reported('0'));
    const user = await openPageForTests({ Home: FMStakingPage }, 'Home');
    await screen.findByRole('button', { name: /Sold out for now/ });
    getQuota.mockReturnValue(reported('50000'));
    await user.click(screen.getByRole('button', { name: 'Refresh' }));
    await waitFor(() => expect(screen.queryByText('Sold out for now')).toBeNull());
    // Makes sure that the list still has products, and that the tag isn't missing just because the
    // list is empty.
    expect(screen.getAllByText('ETH')).not.toHaveLength(0);
  });

  test('can’t be invested in, except to check the outcome of a lost request', async () => {
    // Any request for the product counts, so its input can be empty.
    const resolveLostRequest = await simulateLostResponse(earnLockKey('104'), []);
    await openPageForTests(pages, 'FMStakingDetailPage', { productId: '104' });
    await screen.findAllByText('0 SOL');
    // While the outcome of the lost request is open, the button keeps its usual name and can be
    // pressed, although the product is sold out.
    expect(await screen.findByRole('button', { name: 'Stake' })).toHaveProperty('disabled', false);
    // With the outcome known, there is nothing left to check, so the button is disabled like that
    // of any sold-out product.
    await act(resolveLostRequest);
    const button = await screen.findByRole('button', { name: 'Sold out for now' });
    expect(button).toHaveProperty('disabled', true);
  });
});

test('a stake that was redeemed meanwhile isn’t replaced by another one', async () => {
  const order = { product_id: '101', coin: 'ETH' };
  // A second stake, besides the demo user's 0.5 ETH, so that the form offers a choice.
  await firstValueFrom(doStake({ ...order, amount: '0.7', unique_id: 'in', repeat: false }));
  const user = await openPageForTests(pages, 'FMStakingDetailPage', { productId: '101' });
  await user.click(await screen.findByRole('button', { name: 'Redeem' }));
  await user.click(await screen.findByRole('radio', { name: /^0.7 ETH/ }));
  const { records } = await firstValueFrom(getUserStakingHistory('101', 'stake', 1, 10));
  // The amount identifies the stake, as the other one has 0.5 ETH. Its id is needed to redeem
  // exactly this one.
  const unstake_id = records.find(({ amount }) => Number(amount) === 0.7)?.txid;
  await firstValueFrom(doRedeem({ ...order, amount: '0.7', unique_id: 'out', unstake_id }));
  // Loads the records again, as the redemption was sent past the page, which doesn't know about it
  // yet.
  await act(() => queries.refresh(['earnRecords']));
  await waitFor(() => expect(screen.queryByRole('radio', { name: /^0.7 ETH/ })).toBeNull());
  const amount = screen.getByRole('textbox', { name: 'Amount' });
  await user.clear(amount);
  await user.type(amount, '0.2');
  // 0.2 ETH would fit into the remaining stake, so the amount isn't the reason: the user has to
  // select that stake first.
  expect(screen.getByRole('button', { name: 'Redeem 0.2 ETH' })).toHaveProperty('disabled', true);
  await user.click(screen.getByRole('radio', { name: /^0.5 ETH/ }));
  expect(screen.getByRole('button', { name: 'Redeem 0.2 ETH' })).toHaveProperty('disabled', false);
  // 0.5 + 0.7 - 0.7 = 0.5 ETH, so the form itself has redeemed nothing.
  const [balance] = await firstValueFrom(holdings.getUserStakingBalance('101'));
  expect(Number(balance?.amount)).toBe(0.5);
});

test('a redemption can be sent again after a lost response, although it exceeds the stake', async () => {
  const { records } = await firstValueFrom(getUserStakingHistory('101', 'stake', 1, 10));
  const product = { product_id: '101', coin: 'ETH' };
  // The key must equal the one that the form builds from the product, the typed amount and the id
  // of the stake. Otherwise the form wouldn't recognize 0.8 ETH as the lost request, and the limit
  // of 0.5 ETH would apply.
  const resolveLostRequest = await simulateLostResponse(
    earnLockKey('101'),
    redemptionDedupeKeyOf({ product, amount: '0.8' }, records[0]?.txid),
  );
  const user = await openPageForTests(pages, 'FMStakingDetailPage', { productId: '101' });
  await user.click(await screen.findByRole('button', { name: 'Redeem' }));
  const amount = await screen.findByRole('textbox', { name: 'Amount' });
  await user.clear(amount);
  await user.type(amount, '0.8');
  expect(await screen.findByRole('button', { name: 'Redeem 0.8 ETH' })).toHaveProperty('disabled', false);
  await act(resolveLostRequest);
  // After the outcome is known, 0.8 ETH isn't offered for redemption any more.
  await waitFor(() => expect(screen.queryByRole('button', { name: 'Redeem 0.8 ETH' })).toBeNull());
});

describe('a term that ends while its sheet is open', () => {
  const openForm = async (button: RegExp) => {
    const user = await openPageForTests(pages, 'FMStakingDetailPage', { productId: '102' });
    // The link to the settings only appears once a stake with an id has been loaded, so the click
    // has to wait for the stake.
    await screen.findByText(/^Until .*, then again$/);
    await user.click(screen.getByRole('button', { name: button }));
    return user;
  };
  const nextTerm = async () => {
    // The current term of the demo user's stake ends after 14 days, on 2026/05/20, and the next one 30 days later.
    await simulate('clock', { shift: 15 * day });
    // The sandbox and the app have separate clocks. Both have to move, or one of them would still
    // be in the old term. The new time is 2026/05/21, one day into the next term.
    syncServerTime(noon + 15 * day);
  };

  test('is followed by another one, with the same fee for early redemption', async () => {
    const user = await openForm(/^Redeem$/);
    const amount = await screen.findByRole('textbox', { name: 'Amount' });
    await nextTerm();
    await user.clear(amount);
    await user.type(amount, '0.2');
    // The old term is over, but the renewed stake is locked again until 2026/06/19, so redemption
    // isn't free.
    expect(screen.queryByText('Free now')).toBeNull();
    await user.click(screen.getByRole('button', { name: 'Redeem 0.2 ETH' }));
    await screen.findByText('Redeem before the end?');
    // 1% of 0.2 ETH.
    (await sheetWith('Keep it')).getByText('Up to 0.002 ETH');
  });

  test('closes the confirmation of its early redemption, without claiming that the stake was renewed', async () => {
    const user = await openForm(/^Redeem$/);
    await user.click(await screen.findByRole('button', { name: 'Redeem 0.4 ETH' }));
    await screen.findByText('Redeem before the end?');
    const sheet = await sheetWith('Keep it');
    // The confirmation is already open and holds the stake with its old end, so the redemption is
    // stopped when it is sent.
    await nextTerm();
    await user.click(sheet.getByRole('button', { name: 'Redeem' }));
    await screen.findByText(/^Something changed while you were looking, so nothing new was sent/);
    // That message belongs to the renewal settings, which the next test covers.
    expect(screen.queryByText(/Another term has begun/)).toBeNull();
    await waitFor(() => expect(screen.queryByRole('button', { name: 'Keep it' })).toBeNull());
  });

  test('is renewed if the setting is changed too late, which the user is told', async () => {
    const user = await openForm(/^Automatic re-staking$/);
    const repeat = await screen.findByRole('switch', { checked: true });
    await nextTerm();
    // Turns renewal off, but for a term that has ended meanwhile. The stake is already in the term
    // that ends 30 days after 2026/05/20, which is the date in the message.
    await user.click(repeat);
    const reported = await screen.findByText(/^Another term has begun already: .* until 2026\/06\/19/);
    expect(reported).toBeTruthy();
  });
});
