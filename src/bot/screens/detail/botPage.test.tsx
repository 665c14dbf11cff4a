/*
 * Checks what a bot's page shows, each test rendering one view of it or calling one of the
 * functions behind it. Most tests read a running bot from the simulated exchange with
 * `firstBotOf`, overlay the server data that matters with `withData`, and look for the resulting
 * text or buttons. Because the overlay is converted again, a test covers the path from the raw
 * record to the screen. The simulated exchange and the store are shared state, so the order of
 * reading, changing and rendering matters within a test.
 */
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { firstValueFrom } from 'rxjs';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { dispatch } from '@/base/store/store';
import { LANGUAGE_LOADED, localeData } from '@/base/texts/localeData';
import { $num } from '@/base/texts/numbers';
import { botData } from '@/bot/card/botState';
import { postChange } from '@/bot/change/changeBot';
import { isClosingOrClosed } from '@/bot/change/close/closeRequest';
import { transferFunds } from '@/bot/change/money/transferFunds';
import { toTrade } from '@/bot/detail/records/trades';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import { calcGridOrderProfit } from '@/bot/profit/calcGridOrderProfit';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isFollow } from '@/bot/read/follows';
import { InvestmentTips } from '@/bot/screens/card/InvestmentTips';
import { botActionsFor } from '@/bot/screens/change/actions/botActionsFor';
import { tipActionOf } from '@/bot/screens/change/actions/tipActionOf';
import { AddRunningStrategies } from '@/bot/screens/copy/AddRunningStrategySheet';
import { SheetHost } from '@/component/sheet/SheetHost';
import { CopiedBots } from './copied/CopiedBots';
import { GridOrders } from './openOrders/GridOrders';
import { ParametersTab } from './parameters/ParametersTab';
import { FundingFeeRecord, PositionRecord } from './records/funds/fundRecords';
import { gridChangeText } from './records/gridChangeText';
import { GridPositionRecordView } from './records/GridPositionRecordView';
import { GridSpreadCardView } from './records/GridSpreadCardView';
import { PaymentRow } from './records/Payments';
import { BitfinexLendingLineChart } from './report/BitfinexLendingLineChart';
import { HedgeSides } from './report/HedgeSides';
import { TotalProfitWithChart } from './report/TotalProfitWithChart';

const { simulate } = exchangeForTests();

/**
 * Uses a list request of the app, so the bot has passed the usual conversion. Throws if none runs,
 * so that a test fails with the missing type instead of an obscure error about `undefined` further
 * on.
 */
const firstBotOf = async (type: string) => {
  const { orders } = await firstValueFrom(queryAllBotOrdersV5({ status: 'running', orderTypes: [type] }));
  const [bot] = orders;
  if (!bot) throw new Error(`No ${type} runs`);
  return bot;
};
/** Returns the same bot as if its server had sent other data. */
const withData = ({ originOrderData }: ExchangeOrder, data: object) =>
  convertToExchangeOrder({
    ...originOrderData,
    hm_order_data: Object.assign({}, originOrderData.hm_order_data, data),
  }) as ExchangeOrder;

// Each row is spread over a short grid that has been triggered. The unknown reason must still give
// a sentence after "has ended.", and in the last row `condition_triggered: false` replaces the
// default, so closing has to win over waiting for a price.
test.each([
  [{ status: 'canceled', reason_by: 'loss_stop' }, /has ended\. Stop-loss reached$/],
  [{ status: 'canceled', reason_by: 'NEW_REASON' }, /has ended\. /],
  [{ status: 'openPosition' }, /: Getting ready/],
  [{ status: 'running', order_status: 'pre-cancel' }, /: Closing/],
  // It no longer waits for its trigger price.
  [{ order_status: 'pre-cancel', condition: '50000', condition_triggered: false }, /: Closing/],
])('selects the only side of a hedge by default, and explains its state %j', async (state, expectedText) => {
  const hedge = await firstBotOf('future_hedge_grid');
  const short = { top: '80000', bottom: '60000', row: 10, condition_triggered: true, ...state };
  // `Object.assign` also copies properties that are `undefined`, so this really removes the long
  // grid of the sandbox's bot and leaves the short one as the only side.
  render(<HedgeSides bot={withData(hedge, { long: undefined, short })} />);
  expect(screen.getByText(expectedText)).toBeTruthy();
});

test.each([
  ['offers to close one grid of a hedge', {}, 1],
  ['offers it no longer once the other grid is closing', { order_status: 'pre-cancel' }, 0],
])('%s', async (_, state, buttonCount) => {
  const side = { top: '80000', bottom: '60000', row: 10, condition_triggered: true, status: 'running' };
  // The state goes to the short grid alone. In the second row the long grid still runs, and yet no
  // button may be left, whichever side is selected.
  const hedge = withData(await firstBotOf('future_hedge_grid'), { long: side, short: { ...side, ...state } });
  render(<HedgeSides bot={hedge} />);
  expect(screen.queryAllByRole('button', { name: 'Close this grid' })).toHaveLength(buttonCount);
});

// The ended grid is the long one here, so choosing the first side regardless of its state would
// fail.
test('selects the running grid of a hedge by default if the other one has ended', async () => {
  const grid = { top: '80000', bottom: '60000', row: 10, condition_triggered: true };
  const hedge = withData(await firstBotOf('future_hedge_grid'), {
    long: { ...grid, status: 'canceled' },
    short: { ...grid, status: 'openPosition' },
  });
  render(<HedgeSides bot={hedge} />);
  // The anchor matters: the explanation has to begin with the name of the selected side, which
  // proves that the short grid was chosen.
  expect(screen.getByText(/^Short grid: Getting ready/)).toBeTruthy();
});

test('does not explain the end of a side by a stop of the whole hedge', async () => {
  const side = { top: '80000', bottom: '60000', row: 10, status: 'canceled', reason_by: 'loss_stop' };
  const hedge = withData(await firstBotOf('future_hedge_grid'), {
    reason_by: 'loss_stop',
    long: side,
    short: side,
  });
  // `withData` changes nothing but `hm_order_data`. Whether the bot runs is overridden on the
  // converted bot instead.
  render(<HedgeSides bot={{ ...hedge, isRunning: false }} />);
  // A string has to match the whole text of an element. If the reason were appended, as in "Long
  // grid has ended. Stop-loss reached", this would find nothing.
  expect(screen.getByText('Long grid has ended')).toBeTruthy();
});

// The first value is the status of the outer record, while the object is merged into
// `hm_order_data`, which has a `status` of its own. The third row has "open" outside and
// "unlockCurrency" inside, and the inner one decides.
test.each([
  ['open', {}, true],
  ['canceling', {}, false],
  // The grid returns its funds already.
  ['open', { status: 'unlockCurrency' }, false],
  // The user can still close the grid immediately, or change its stop.
  ['canceling', { tpsl_close_pending: true }, true],
])('a futures grid with the status "%s" and %o can be changed: %s', async (status, data, canChange) => {
  // Takes the raw record back out of the converted bot, since the outer status can't be set
  // through `withData`. Converting it a second time lets everything derived from the status
  // follow.
  const { originOrderData } = withData(await firstBotOf('future_grid_v4'), data);
  const grid = convertToExchangeOrder({ ...originOrderData, status }) as ExchangeOrder;
  const { container } = render(<ParametersTab bot={grid} isVisible />);
  // Any button in the tab counts as a way to change the grid. The expectations below tie the list
  // of actions and `isClosingOrClosed` to the same answer, so the three can't drift apart.
  expect(container.querySelector('button, [role=button]') !== null).toBe(canChange);
  expect(botActionsFor(grid).some(({ key }) => key === 'close')).toBe(canChange);
  // A tip also offers it for bots that are stuck while closing.
  expect(tipActionOf(grid, { level: 'warning', text: '', action: 'close' })).toBeDefined();
  // After a lost response, this decides whether the grid was closed.
  expect(isClosingOrClosed(grid)).toBe(!canChange);
});

test('shows the signal that starts a round by its display name', async () => {
  const martingale = await firstBotOf('martingale');
  const coins = [{ base: 'BTC', signal_type: 'rsi_15m', signal_param: {}, safety_orders: 3 }];
  render(<ParametersTab bot={withData(martingale, { coins })} isVisible />);
  // Waits for the display name before looking for the raw key. Otherwise the key's absence could
  // merely mean that nothing is shown yet.
  expect(await screen.findByText('Oversold (RSI)')).toBeTruthy();
  expect(screen.queryByText('rsi_15m')).toBeNull();
});

test('shows only the coins that a martingale still trades', async () => {
  const martingale = await firstBotOf('martingale');
  // The deleted coin comes first and has different values on purpose. A view that took its
  // settings from the first entry without filtering would show 9% instead of 2%.
  const coins = [
    { base: 'SOL', is_deleted: true, safety_orders: 9, take_profit_ratio: '0.09' },
    { base: 'BTC', safety_orders: 3, take_profit_ratio: '0.02' },
    { base: 'ETH', safety_orders: 3, take_profit_ratio: '0.02' },
  ];
  render(<ParametersTab bot={withData(martingale, { coins })} isVisible />);
  expect(screen.getByText('BTC, ETH')).toBeTruthy();
  expect(screen.getByText('2%')).toBeTruthy();
});

test('shows the name of a copied signal, also if only its parameters contain it', async () => {
  const copy = await firstBotOf('smart_copy');
  // The parameters are a JSON string here, unlike the object in the martingale's `coins`, so the
  // name is found only if the string is parsed.
  const signal_param = JSON.stringify({ name: 'Morning trend' });
  render(<ParametersTab bot={withData(copy, { signal_name: undefined, signal_param })} isVisible />);
  expect(await screen.findByText('Morning trend')).toBeTruthy();
});

test.each([
  // Usual responses, and responses with unknown values.
  ['unchanged', /^\d+ to buy · \d+ to sell$/],
  ['unknownValues', 'This could not be loaded'],
])(
  'shows open orders, or an error instead of an empty list if they are unreadable (%s)',
  async (kind, shown) => {
    const grid = await firstBotOf('gridV4');
    // Has to follow the reading of the bot, so that the altered responses concern the open orders
    // and not the list from which the bot comes.
    await simulate('responses', { kind });
    render(<GridOrders bot={grid} isVisible />);
    expect(await screen.findByText(shown)).toBeTruthy();
  },
);

test.each([
  ['explains which orders of a grid are in the market', {}, 1],
  ['does not do so once only the order of a reached stop is left', { tpsl_close_pending: true }, 0],
  ['does not do so while the grid returns its funds', { status: 'unlockCurrency' }, 0],
  [
    'lists the order that closes a fully hedged grid, which has no others',
    { cate_type: 'FULLY_HEDGING', tpsl_close_pending: true },
    0,
  ],
  ['lists the order that opens it, too', { cate_type: 'FULLY_HEDGING', status: 'openPosition' }, 0],
])('%s', async (_, data, count) => {
  // `firstBotOf` doesn't suffice, as the test needs a particular grid from the list and not just
  // the first one.
  const { orders } = await firstValueFrom(
    queryAllBotOrdersV5({ status: 'running', orderTypes: ['future_grid_v4'] }),
  );
  // Others are paused, or wait for their start price.
  const grid = orders.find((bot) => botData(bot).trend === 'no_trend');
  // If no grid has this trend, nothing is rendered and the wait below fails the test.
  render(grid && <GridOrders bot={withData(grid, data)} isVisible />);
  // Waits until the orders are there. Before that, the rows that expect a count of 0 would pass
  // without having checked anything.
  await screen.findByText(/ to buy · /);
  expect(screen.queryAllByText(/^More orders follow/)).toHaveLength(count);
  expect(screen.queryByText(/it has no orders/)).toBeNull();
});

test('explains that a fully hedged grid has no orders once it runs', async () => {
  const grid = await firstBotOf('future_grid_v4');
  const data = { cate_type: 'FULLY_HEDGING', condition: '', status: 'running' };
  render(<GridOrders bot={withData(grid, data)} isVisible />);
  // Doesn't wait, so the explanation must be there from the first render and can't depend on a
  // response with orders.
  expect(screen.getByText(/it has no orders/)).toBeTruthy();
});

test.each([
  ['lockCurrency', 0],
  ['running', 1],
])(
  'says that a grid exchanged its investment and has funding fees only once it runs (%s)',
  async (status, count) => {
    const grid = await firstBotOf('future_grid_v4');
    const data = { cate_type: 'FULLY_HEDGING', condition: '', invest_coin: 'BTC', status };
    render(<InvestmentTips bot={withData(grid, data)} />);
    // Lets pending promises and the state updates they cause finish. The row that expects 0 has no
    // text to wait for, so counting at once could miss a tip that appears a moment later.
    await act(() => Promise.resolve());
    expect(screen.queryAllByText(/^Your BTC was exchanged/)).toHaveLength(count);
    expect(screen.queryAllByText(/funding fees/)).toHaveLength(count);
  },
);

test('translates open orders again when the language changes', async () => {
  render(<GridOrders bot={await firstBotOf('gridV4')} isVisible />);
  await screen.findByText('Buy 1');
  const before = localeData.read();
  const message = { ...before.message, grid_detail_buy_action: 'Kauf' };
  // Replaces one text and keeps the others, because the event carries the complete language data.
  // The orders are already loaded, so "Buy 1" can become "Kauf 1" only if their texts are made
  // while rendering, not stored with them.
  act(() => dispatch(LANGUAGE_LOADED, { ...before, message }));
  expect(screen.getByText('Kauf 1')).toBeTruthy();
  // Restores the texts, as the store outlives this test and later ones look for English.
  act(() => dispatch(LANGUAGE_LOADED, before));
});

test('names the changed grid in each change of a hedge', async () => {
  render(<PositionRecord bot={await firstBotOf('future_hedge_grid')} isVisible />);
  expect(await screen.findByText(/^Long grid · /)).toBeTruthy();
  expect(screen.getByText(/^Short grid · /)).toBeTruthy();
});

test.each([
  [{ close_sell_model: 'TO_QUOTE' }, /held 0.5 [A-Z]+ \+ 300.00 USDT, and sold its coins for USDT$/],
  [{ close_sell_model: 'NOT_SELL' }, /held 0.5 [A-Z]+ \+ 300.00 USDT$/],
  [{ close_sell_model: 'TO_USDT', base_amount_before_sell: '0' }, /held 300.00 USDT$/],
])('starts the changes of a closed grid with its end: %j', async (closeData, text) => {
  const grid = await firstBotOf('grid_v5');
  const balances = { base_amount_before_sell: '0.5', quote_amount_before_sell: '300', ...closeData };
  // An end needs both: the bot no longer runs, and it has a closing time, here later than its own
  // timestamp.
  const closedGrid = { ...withData(grid, balances), isRunning: false, closeTimestamp: grid.timestamp + 1000 };
  render(<GridPositionRecordView bot={closedGrid} isVisible />);
  expect(await screen.findByText(text)).toBeTruthy();
});

test('shows the whole amount that was added to a running grid, although it has bought coins', async () => {
  const grid = await firstBotOf('grid_v5');
  const callbacks = { onAccepted: () => {}, onOutcome: () => {} };
  // Makes the deposit through the app's own function and waits for it, so the exchange has
  // recorded it before the view loads the changes. The callbacks are empty because the test looks
  // at the record, not at the progress.
  await transferFunds(grid, { type: 'investment' }, { direction: 'in', amount: '345' }, callbacks);
  render(<GridPositionRecordView bot={grid} isVisible />);
  expect(await screen.findByText('+345.00 USDT')).toBeTruthy();
});

test('an ended arbitrage has no margin, as its record contains the payout there', async () => {
  const arbitrage = await firstBotOf('fsa');
  const { rerender } = render(<ParametersTab bot={arbitrage} isVisible />);
  expect(screen.getByText('Margin of the perpetual')).toBeTruthy();
  // Everything but `isRunning` stays the same, including the margin in the record. The row must
  // therefore disappear because of the state, not for lack of a value.
  rerender(<ParametersTab bot={{ ...arbitrage, isRunning: false }} isVisible />);
  expect(screen.queryByText('Margin of the perpetual')).toBeNull();
});

test.each([
  ['prepare', /7$/],
  ['canceling', /7$/],
  ['closed', /7 · ended$/],
])('lists a bot of a copy with the status "%s" as %s', async (order_status, text) => {
  // `CopiedBots` takes the type from the first list and the status from the second, and joins them
  // by id, so both need the same "7".
  const group_info = {
    group_sub_order_types: [{ hm_order_id: '7', hm_order_type: 'grid_v5' }],
    sub_order_list: [{ hm_order_id: '7', order_status }],
  };
  render(<CopiedBots bot={withData(await firstBotOf('copy_bot'), { group_info })} />);
  // The anchors separate the cases: "7 · ended" doesn't match `/7$/`. A bot that is still closing
  // is thus listed as running.
  expect(screen.getByText(text)).toBeTruthy();
});

/** A copy of a trader that follows none of the running strategies yet. */
const newCopyOfTrader = async (settings = {}) => {
  const { orders } = await firstValueFrom(
    queryAllBotOrdersV5({ status: 'running', orderTypes: ['copy_bot'] }),
  );
  // The type `copy_bot` also covers a leader's own bot, which follows nobody, so the first one in
  // the list might not be a copy.
  const copy = orders.find((bot) => isFollow(bot));
  if (!copy) throw new Error('There is no copy');
  return withData(copy, { sub_order_ids: [], ...settings });
};

test.each([
  ['FIX_RATIO', / · \d+%$/],
  ['FIX_AMOUNT', /^[^%]+$/],
])('lists running strategies for a copy of the type %s as %s', async (follow_type, name) => {
  // The host is rendered alongside because the strategies appear in a sheet, which it displays,
  // and not inside the component with the button.
  render(
    <>
      <AddRunningStrategies copy={await newCopyOfTrader({ follow_type })} />
      <SheetHost />
    </>,
  );
  await userEvent.click(await screen.findByText('Add running strategies'));
  // The leader's shares say nothing about a copy with a fixed amount for each strategy.
  expect(await screen.findAllByRole('checkbox', { name })).toHaveLength(2);
});

test('offers running strategies of the leader only while the copy runs', async () => {
  const newCopy = await newCopyOfTrader();
  const { rerender } = render(<AddRunningStrategies copy={newCopy} />);
  // Makes sure that the button has appeared while the copy runs. Without this wait, its absence
  // after the rerender could just mean that the strategies haven't loaded.
  await screen.findByText('Add running strategies');
  rerender(<AddRunningStrategies copy={{ ...newCopy, isRunning: false }} />);
  expect(screen.queryByText('Add running strategies')).toBeNull();
});

test('the balance includes money that another device has just added', async () => {
  const martingale = await firstBotOf('martingale');
  // Gives every coin the price 1, so that price movements between the two readings can't be
  // mistaken for the deposit.
  const withPrices = (bot: ExchangeOrder) => calcGridOrderProfit(bot, 1, { get: () => ({ latest: 1 }) });
  const report = (bot: ExchangeOrder) => (
    <TotalProfitWithChart
      bot={withPrices(bot)}
      isVisible
      total={{ title: 'Total profit', value: '0', unit: bot.quote }}
      hasProfitChart
      inDollars={false}
      onUnit={() => {}}
    />
  );
  const readBalance = async () => {
    const text = (await screen.findByText(/Balance/)).textContent ?? '';
    // Drops all but digits and dots, thousands separators included: "Balance 1,234.50 USDT"
    // becomes 1234.5.
    return Number(text.replaceAll(/[^\d.]/g, ''));
  };
  const { rerender } = render(report(martingale));
  const balance = await readBalance();
  // Unlike `transferFunds`, this doesn't clear the cache of this device.
  const deposit = { type: 'investment', direction: 'in', coin: martingale.quote, amount: '300' };
  await firstValueFrom(postChange(martingale, 'transfer', deposit));
  rerender(report(await firstBotOf('martingale')));
  // Retries, as the view may first show a balance from before the deposit. A precision of 0 allows
  // a difference of less than 0.5, enough for rounding but far below the 300 added.
  await waitFor(async () => expect(await readBalance()).toBeCloseTo(balance + 300, 0));
});

// Added money can buy coins immediately.
test.each([
  ['0.0007', 'BTC was bought for 51.20 USDT'],
  ['NaN', undefined],
])('describes a spot grid whose balance changed by %s BTC and -51.20 USDT: %s', (baseAmount, text) => {
  const change = { type: 'addPosition', time: 1, invested: '100', investCoin: 'USDT', amount: '0' };
  const shown = { baseDisplay: 'BTC', quote: 'USDT', num: $num };
  // More coins and less USDT together mean a purchase: +0.0007 and -51.2 give "BTC was bought for
  // 51.20 USDT". An unreadable amount gives no text at all instead of one with "NaN".
  expect(gridChangeText({ ...change, baseAmount, quoteAmount: '-51.2' }, shown)).toBe(text);
});

test.each([
  ['adjustParams', 'per_volume_hit_amount_min', /^Not changed: /],
  ['adjustParams', 'NEW_REASON', 'Failed'],
  ['addPosition', 'NEW_REASON', 'Failed'],
])('reports a failed change of a spot grid (%s, %s) as such', (type, error, text) => {
  const change = { type, error, time: 1, invested: '0', investCoin: 'USDT', amount: '0' };
  const shown = { baseDisplay: 'BTC', quote: 'USDT', num: $num };
  // `toMatch` with a string accepts any text that contains it, so "Failed" may be part of a longer
  // one. The known error code must instead lead to an explanation that starts with "Not changed:
  // ".
  expect(gridChangeText({ ...change, baseAmount: '0', quoteAmount: '0' }, shown)).toMatch(text);
});

test('omits the amounts of a closed grid if the server does not send them', () => {
  // In closings, `invested` is 1 if the coins were sold, and `investCoin` is the closing mode.
  const close = { type: 'close', time: 1, invested: '1', investCoin: 'TO_USDT', amount: '0' };
  const shown = { baseDisplay: 'BTC', quote: 'USDT', num: $num };
  // One unreadable amount is enough to drop both: the 5 USDT are known, but naming them alone
  // would suggest that no coins were left.
  expect(gridChangeText({ ...close, baseAmount: 'NaN', quoteAmount: '5' }, shown)).toBe(
    'What was left was returned',
  );
});

test('shows funding fees of a hedge for one grid at a time', async () => {
  render(<FundingFeeRecord bot={await firstBotOf('future_hedge_grid')} isVisible />);
  const [latest] = await screen.findAllByText(/^[+-]0\.\d+ USDT$/);
  fireEvent.click(screen.getByText('Short grid'));
  // When longs pay funding, shorts receive it.
  await waitFor(() => {
    // Compares the first character, which the pattern guarantees to be the sign. The amounts
    // needn't be related.
    const [other] = screen.getAllByText(/^[+-]0\.\d+ USDT$/);
    expect(other?.textContent?.[0]).not.toBe(latest?.textContent?.[0]);
  });
});

test('shows the latest interest rate of a loan, and its history as a chart', async () => {
  render(<BitfinexLendingLineChart bot={await firstBotOf('bitfinex_certificate')} isVisible />);
  expect(await screen.findByRole('img', { name: 'Interest rate so far' })).toBeTruthy();
  // The sandbox's rate varies around 5%.
  expect(screen.getByText(/^[4-6]\.\d+%$/)).toBeTruthy();
});

// Payments are rounded down to 8 decimals. Collected interest isn't rounded.
test.each([
  [false, '0.5', '+0.50'],
  [false, '-0.123456789', '-0.12345678'],
  // Without a sign, as this interest already counted as a profit when it was paid.
  [true, '0.123456789', '0.123456789'],
])('shows interest (collected: %s) of %s as %s', async (isCollected, amount, text) => {
  const payment = { time: 1, amount, coin: 'USDT', yearlyRate: undefined, isCollected };
  render(<PaymentRow bot={await firstBotOf('bitfinex_certificate')} record={payment} />);
  // Payments are cut towards zero, also negative ones: -0.123456789 becomes -0.12345678, whereas
  // the next lower value would be -0.12345679.
  expect(screen.getByText(text)).toBeTruthy();
});

test.each([
  // Only a gridV3 links to the list of its changes, and only for a profit.
  ['gridV3', '0.06', ['buy', 'sell'], /^After fees$/, 1],
  ['gridV3', '-0.06', ['buy', 'sell'], /was sold for less/, 0],
  ['gridV4', '0.06', ['buy', 'sell'], /^After fees$/, 0],
  // The cost of coins held from the start isn't part of the calculation.
  ['gridV4', '0.06', ['sell'], /^After fees$/, 0],
] as const)(
  'explains the profit of a trade pair of a %s with profit %s and the orders %j',
  async (type, profit, sides, text, links) => {
    const originalBot = await firstBotOf('gridV4');
    // Reads the same record as a grid of the given type.
    const grid = convertToExchangeOrder({ ...originalBot.originOrderData, hm_order_type: type });
    if (!grid) throw new Error('It can not be read');
    const { base, quote } = grid;
    // Gives each side a trade of 1 coin for 100 of the quote. `Object.fromEntries` turns the pairs
    // into `{ buy, sell }`, or into `{ sell }` alone for a pair without a purchase.
    const trades = sides.map((side) => [side, toTrade({ base, quote, side, filled: '1', cost: '100' })]);
    render(<GridSpreadCardView bot={grid} record={{ profit, ...Object.fromEntries(trades) }} />);
    expect(screen.getByText(text)).toBeTruthy();
    expect(screen.queryAllByRole('link', { name: "See the grid's changes" })).toHaveLength(links);
  },
);

test.each([
  [{}, 0],
  [{ fee_rate: '0.001' }, 1],
])('on another exchange, profits count as after fees only with a fee rate (%j)', async (changes, tips) => {
  const { originOrderData } = await firstBotOf('gridV4');
  const hm_order_data = { ...botData(await firstBotOf('gridV4')), ...changes };
  // The type and the exchange are set on the outer record, the fee rate inside its data. The first
  // row relies on the sandbox's bot having no `fee_rate` itself.
  const record = { ...originOrderData, hm_order_type: 'gridV3', exchange: 'elsewhere', hm_order_data };
  const grid = convertToExchangeOrder(record);
  if (!grid) throw new Error('It can not be read');
  render(<GridSpreadCardView bot={grid} record={{ profit: '0.06' }} />);
  expect(screen.queryAllByText(/^After fees$/)).toHaveLength(tips);
});
