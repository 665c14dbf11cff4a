/*
 * Drives the page that creates a bot the way a user would, through its roles, labels and texts,
 * with a simulated exchange behind it. The pairs come from a small catalogue that is published
 * once through `SymbolDataProvider.data$`. That subject is shared, so the tests that publish
 * another catalogue end by publishing this one again. Pages that the form opens, such as the
 * picker of pairs, are replaced by tiny components that print their parameters or answer through
 * the callback they were given.
 */
import { act, screen, waitFor } from '@testing-library/react';
import { beforeAll, expect, test, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { navigationContainerRef } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { dispatch } from '@/base/store/store';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { EmptyExchangeSymbolData, type ExchangeSymbolData } from '@/market/catalogue/ExchangeSymbolData';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { TYPE_FUTURE_USDT_PAIR_CHANGED } from '@/market/selection/selectedSymbols';
import { ExchangeSymbolType } from '@/network/edition/edition';
import { Network } from '@/network/request/Network';
import CreateBotDetails from './CreateBotDetails';

const { simulate } = exchangeForTests();
/**
 * The catalogue below takes these by position: 0 and 2 are the futures, `slice(1, 2)` is just
 * BTC/USDT and `slice(3)` is everything from FUN/USDT on. A pair inserted in between would end up
 * in the wrong market.
 */
const pairs = [
  pairForTests('BTC.PERP/USDT', { symbolType: ExchangeSymbolType.future_perpetual }),
  pairForTests('BTC/USDT'),
  pairForTests('USDT.PERP/BTC', { symbolType: ExchangeSymbolType.future_perpetual }),
  // The server's tag for on-chain pairs.
  pairForTests('FUN/USDT', { tags: ['snarlow'] }),
];

const { spotSymbolData, memeSymbolData, futurePSymbolData } = EmptyExchangeSymbolData;
/**
 * All three markets count as loaded here. This matters because the form calls a pair untraded only
 * when the market it belongs to has loaded without it.
 */
const catalogue: ExchangeSymbolData = {
  allSymbols: pairs,
  symbolMap: new Map(pairs.map((pair) => [pair.symbol, pair])),
  spotSymbolData: { ...spotSymbolData, symbols: pairs.slice(1, 2), isLoaded: true },
  memeSymbolData: { ...memeSymbolData, symbols: pairs.slice(3), isLoaded: true },
  futurePSymbolData: { ...futurePSymbolData, symbols: [pairs[0]!, pairs[2]!], isLoaded: true },
};

beforeAll(() => SymbolDataProvider.data$.next(catalogue));

test.each([
  ['future_grid_v4', true],
  ['future_hedge_grid', false],
])('the form for %s offers coin-margined pairs: %s', async (botType, isOffered) => {
  // `JSON.stringify` leaves out functions, so the callback for the result doesn't appear in the
  // text and the test can look for the flags alone.
  const Picker = () => JSON.stringify(useParams('symbolPicker'));
  // The page below the form.
  const Start = () => null;
  const user = await openPageForTests({ Start, CreateBotDetails, symbolPicker: Picker }, 'CreateBotDetails', {
    botType,
  });
  // Swiping back would discard the form.
  expect(navigationContainerRef.getCurrentOptions()).toMatchObject({ gestureEnabled: false });
  await user.click(await screen.findByRole('button', { name: /BTC/ }));
  const picker = await screen.findByText(/"pickFutures":true/);
  // The flag is the opposite of `isOffered`: the text must contain `"ignoreCoinMargin":false` for
  // `future_grid_v4` and `"ignoreCoinMargin":true` for `future_hedge_grid`.
  expect(picker.textContent).toContain(`"ignoreCoinMargin":${String(!isOffered)}`);
});

/** Replaces the list of pairs by a button that selects ETH. */
const PairPicker = () => {
  const { onSymbolPickResult } = useParams('symbolPicker') ?? {};
  const selectPair = () => {
    // This pair isn't in the catalogue. The form gets the whole pair through the callback, and
    // then the picker closes, so that the form is on top again when a test looks for its ETH
    // button.
    onSymbolPickResult?.(pairForTests('ETH.PERP/USDT', { symbolType: ExchangeSymbolType.future_perpetual }));
    navigationContainerRef.goBack();
  };
  return <button onClick={selectPair}>ETH</button>;
};

test.each([
  ['selected', undefined, 'Rising'],
  ['copied', 'short', 'Falling'],
])('keeps a %s direction for another pair, but not the investment', async (_, trend, initialTab) => {
  // Built in both cases, but passed to the form only in the copied one. There, the trend `short`
  // has to select the tab "Falling" from the start.
  const order = convertToExchangeOrder({
    hm_order_id: '7',
    hm_order_type: 'future_grid_v4',
    base: 'BTC.PERP',
    quote: 'USDT',
    status: 'open',
    hm_order_data: { trend, top: '90000', bottom: '50000', row: '10', leverage: '3' },
  });
  // Without a trend, spreading `undefined` adds no property, so the form opens as a new one rather
  // than as a copy.
  const user = await openPageForTests({ CreateBotDetails, symbolPicker: PairPicker }, 'CreateBotDetails', {
    botType: 'future_grid_v4',
    initSymbol: { base: 'BTC.PERP', quote: 'USDT' },
    ...(trend && { params: { type: 'createOrder', value: { order } } }),
  });
  // Functions rather than elements, because the form may render new elements when the pair changes
  // and one found earlier could be stale.
  const investment = () => screen.findByRole<HTMLInputElement>('textbox', { name: /^Invest/ });
  const tab = (name: string) => screen.findByRole('tab', { name, selected: true });
  await user.type(await investment(), '500');
  await tab(initialTab);
  // This moves a new form from "Rising" to "Falling". In the copied case the tab is selected
  // already, and the tap must leave it so.
  await user.click(screen.getByRole('tab', { name: 'Falling' }));
  await user.click(screen.getByRole('button', { name: /^BTC/ }));
  await user.click(await screen.findByText('ETH'));
  // Waits until the form shows the new pair. An earlier look at the amount could still find the
  // 500 typed for BTC.
  await screen.findByRole('button', { name: /^ETH/ });
  expect((await investment()).value).toBe('');
  expect(await tab('Falling')).toBeTruthy();
});

test('keeps the settings of a martingale for another pair, but not a step between prices in dollars', async () => {
  const user = await openPageForTests({ CreateBotDetails, symbolPicker: PairPicker }, 'CreateBotDetails', {
    botType: 'futures_martingale',
    initSymbol: { base: 'BTC.PERP', quote: 'USDT' },
  });
  const step = () => screen.findByRole<HTMLInputElement>('textbox', { name: 'Price step' });
  const profit = () => screen.findByRole<HTMLInputElement>('textbox', { name: 'Take-profit per round' });
  await user.click(await screen.findByRole('tab', { name: 'By a rule' }));
  // `type` appends to the text in a field, so a preset value has to go first for the field to hold
  // exactly 4.
  await user.clear(await profit());
  await user.type(await profit(), '4');
  // The unit is chosen before the step is typed, so that 500 is a distance in USDT. Such a
  // distance doesn't carry over to a coin with another price, while the take-profit does.
  await user.click(screen.getByRole('button', { name: /^Unit/ }));
  await user.click(await screen.findByRole('radio', { name: 'USDT' }));
  await user.type(await step(), '500');
  await user.click(screen.getByRole('button', { name: /^BTC/ }));
  await user.click(await screen.findByText('ETH'));
  await screen.findByRole('button', { name: /^ETH/ });
  expect([(await step()).value, (await profit()).value]).toEqual(['', '4']);
  // Only the number of the step is dropped. The unit chosen for it stays.
  expect(screen.getByRole('button', { name: /^Unit.*USDT/ })).toBeTruthy();
});

test.each([
  // The picker depends on `isSnarlow`, set by links to on-chain grids, not on the pair or the bot type (here an arbitrage).
  ['for an on-chain grid', { isSnarlow: true }, 'coins on the chain'],
  ['with an on-chain pair', {}, 'all pairs'],
])('a form opened %s (%o) offers %s', async (_, botParams, expectedPage) => {
  // Both pickers are registered, so either can open, and the text tells which one did. The two
  // cases open the same pair, FUN/USDT, and differ only in `botParams`.
  const pages = {
    CreateBotDetails,
    symbolPicker: () => 'all pairs',
    OnChainSymbolPicker: () => 'coins on the chain',
  };
  const user = await openPageForTests(pages, 'CreateBotDetails', {
    botType: 'fsa',
    botParams,
    initSymbol: { base: 'FUN', quote: 'USDT' },
  });
  await user.click(await screen.findByRole('button', { name: /^FUN/ }));
  expect(await screen.findByText(expectedPage)).toBeTruthy();
});

test('calls an arbitrage unavailable only if the futures market has loaded', async () => {
  // Maps only the spot pair BTC/USDT and leaves the futures market empty. `isLoaded` tells whether
  // that emptiness is final or may still change.
  const showFutures = (isLoaded: boolean) =>
    SymbolDataProvider.data$.next({
      ...catalogue,
      symbolMap: new Map([['BTC/USDT', pairs[1]!]]),
      futurePSymbolData: { ...futurePSymbolData, symbols: [], isLoaded },
    });
  showFutures(true);
  await openPageForTests({ CreateBotDetails }, 'CreateBotDetails', { botType: 'fsa' });
  await screen.findByText(/isn't available/);
  // The list of futures is as empty as before, but it no longer counts as loaded, so the message
  // has to go. `act` applies the update before the next line, which doesn't wait.
  act(() => showFutures(false));
  expect(screen.queryByText(/isn't available/)).toBeNull();
  act(() => SymbolDataProvider.data$.next(catalogue));
  expect(await screen.findByText('What other pairs pay')).toBeTruthy();
});

// The bot type is the same in both cases, so the title has to follow from the pair: FUN has the
// tag for on-chain pairs, BTC hasn't.
test.each([
  ['FUN', 'On-chain grid'],
  ['BTC', 'Spot grid'],
])('the grid form for %s has the title "%s"', async (base, title) => {
  await openPageForTests({ CreateBotDetails }, 'CreateBotDetails', {
    botType: 'grid_v5',
    initSymbol: { base, quote: 'USDT' },
  });
  expect(await screen.findByRole('heading', { name: title })).toBeTruthy();
});

test('a copied hedge has no liquidation price without an investment, and no extra margin without a grid', async () => {
  const apiKey = { exchange: 'velkor', key_id: '1', alias: '' };
  dispatch(AccountAction.init, { userId: '10000001', isInitialized: true, accounts: [], apiKey });
  // The spy only records the calls. The requests still reach the simulated exchange.
  const post = vi.spyOn(Network, 'post');
  const side = { top: '90000', bottom: '50000', row: '10', leverage: '2', quote_investment: '100' };
  const order = convertToExchangeOrder({
    hm_order_id: '7',
    hm_order_type: 'future_hedge_grid',
    base: 'BTC.PERP',
    quote: 'USDT',
    status: 'open',
    hm_order_data: { long: { ...side, trend: 'long' }, short: { ...side, trend: 'short' } },
  });
  // The investment of another user's bot isn't copied.
  const user = await openPageForTests({ CreateBotDetails }, 'CreateBotDetails', {
    botType: 'future_hedge_grid',
    params: { type: 'createOrder', value: { order: { ...order, isPublished: true } } },
  });
  // Both grids have the same range, so the text may occur more than once. Once it is there, the
  // copied values have arrived and the checks below mean something.
  await screen.findAllByText('50,000.00 – 90,000.00 USDT');
  expect(document.body.textContent).toContain('Liquidation price--');
  // The order contains an investment of 100 for each side. If the form copied it, there would be
  // an amount to calculate a liquidation price from.
  expect(post.mock.calls.some(([{ url }]) => url.endsWith('/trade_info/'))).toBe(false);

  await user.click(screen.getByRole('button', { name: 'More settings' }));
  await user.type(screen.getByRole('textbox', { name: /^Extra margin/ }), '999999999');
  const warning = 'The balance is too low';
  await screen.findByText(warning);
  // Two grids have two buttons. Removing the first leaves one, and the second pass removes that
  // too.
  for (const count of [2, 1]) {
    const removeButtons = await screen.findAllByRole('button', { name: 'Remove' });
    expect(removeButtons).toHaveLength(count);
    await user.click(removeButtons[0]!);
    // Confirms the question.
    await user.click(screen.getAllByRole('button', { name: 'Remove' }).at(-1)!);
  }
  // The extra margin of 999999999 caused the warning. With no grid left to add it to, it must not
  // count any more.
  expect(screen.queryByText(warning)).toBeNull();
});

// SOL is missing from the catalogue although its markets have loaded. The second case is
// coin-margined: its base is `USDT.PERP`, yet the message names the coin first.
test.each([
  [{ base: 'SOL.PERP', quote: 'USDT' }, 'SOL/USDT'],
  [{ base: 'USDT.PERP', quote: 'SOL' }, 'SOL/USDT Coin-M'],
])('explains why the form opens with another pair than %j', async (initSymbol, name) => {
  await openPageForTests({ CreateBotDetails }, 'CreateBotDetails', { botType: 'future_grid_v4', initSymbol });
  expect((await screen.findByRole('alert')).textContent).toBe(`${name} can't be traded right now.`);
});

test.each([
  ['the markets are', 'future_grid_v4', 'SOL.PERP', EmptyExchangeSymbolData],
  // Meme coins load separately from other spot pairs.
  ['the market of meme coins is', 'grid_v5', 'FROG', { ...catalogue, memeSymbolData }],
])('calls no pair untraded while %s loading', async (_, botType, base, loadingCatalogue) => {
  // Selected by default on the first start, before the markets have loaded.
  dispatch(TYPE_FUTURE_USDT_PAIR_CHANGED, pairs[0]);
  SymbolDataProvider.data$.next(loadingCatalogue);
  await openPageForTests({ CreateBotDetails }, 'CreateBotDetails', {
    botType,
    initSymbol: { base, quote: 'USDT' },
  });
  // Waits for the form to show its fallback pair. On a page that is still empty, the next check
  // would pass without proving anything.
  await screen.findByRole('button', { name: /^BTC/ });
  expect(document.body.textContent).not.toContain("can't be traded");
  // Once everything has loaded, the same pair is known to be missing and the message appears. This
  // also restores the catalogue for later tests.
  act(() => SymbolDataProvider.data$.next(catalogue));
  expect(await screen.findByText(/can't be traded/)).toBeTruthy();
});

test.each([
  ['grid_v5', 1],
  // The server only estimates the results of long grids.
  ['gridShort', 0],
])('the suggestions for %s show %i estimated returns', async (botType, count) => {
  await openPageForTests({ CreateBotDetails }, 'CreateBotDetails', {
    botType,
    initSymbol: { base: 'BTC', quote: 'USDT' },
  });
  // The suggestions have to be on screen before the estimates are counted, or a count of 0 would
  // be met too early.
  await screen.findByText('Profit per grid');
  expect(screen.queryAllByText('Estimated yearly return')).toHaveLength(count);
});

test('the form of a reverse grid, which invests and counts in the base coin, names the right coins', async () => {
  const initSymbol = { base: 'BTC', quote: 'USDT' };
  const user = await openPageForTests({ CreateBotDetails }, 'CreateBotDetails', {
    botType: 'gridShort',
    initSymbol,
  });
  await user.click(await screen.findByText('More settings'));
  expect(await screen.findByText('Use my USDT too')).toBeTruthy();
  await user.click(screen.getByText('Stop-loss'));
  expect(await screen.findByText('Sell everything for BTC')).toBeTruthy();
});

test('offers a retry in the loan grid form if leverages fail to load', async () => {
  await simulate('faults', {
    path: '/tradingBotApiHost/leverage_grid/pair_config',
    kind: 'errorCode',
    // The request and its retries fail.
    times: 3,
  });
  const user = await openPageForTests({ CreateBotDetails }, 'CreateBotDetails', { botType: 'gridLoan' });
  // Waits longer than usual, as the button appears only after the retries. By then the three
  // faults are used up, so the tap gets a proper answer.
  await user.click(await screen.findByRole('button', { name: 'Try again' }, { timeout: 8000 }));
  expect(await screen.findByRole('textbox', { name: 'Number of grids' })).toBeTruthy();
});

test('offers a retry below the amount if the balance fails to load', async () => {
  const apiKey = { exchange: 'velkor', key_id: '1', alias: '' };
  dispatch(AccountAction.init, { userId: '10000001', isInitialized: true, accounts: [], apiKey });
  // Only one answer fails, so the request sent by "Try again" succeeds.
  await simulate('faults', { path: '/balanceApiHostV2/balances_full', kind: 'errorCode', times: 1 });
  const user = await openPageForTests({ CreateBotDetails }, 'CreateBotDetails', { botType: 'twap' });
  await screen.findByText("Your balance isn't known yet.", {}, { timeout: 8000 });
  await user.click(screen.getByText('Try again'));
  await waitFor(() => expect(screen.queryByText("Your balance isn't known yet.")).toBeNull());
});

test('copies the daily settlement of a coin-margined arbitrage', async () => {
  const order = convertToExchangeOrder({
    hm_order_id: '1',
    hm_order_type: 'cm_fsa',
    base: 'BTC',
    quote: 'USDT',
    hm_order_data: { auto_settlement: 1 },
  });
  // The `auto_settlement` of 1 in the order has to arrive as a switch that is on.
  await openPageForTests({ CreateBotDetails }, 'CreateBotDetails', {
    botType: 'cm_fsa',
    params: { type: 'createOrder', value: { order } },
  });
  // The switch "Turn the fees into USDT every day".
  expect((await screen.findByRole<HTMLInputElement>('switch', { name: /USDT/ })).checked).toBe(true);
});
