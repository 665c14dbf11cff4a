/*
 * Checks what users read about a spot grid's past: how it ended, what was added or changed, and
 * how a trade pair's profit is explained. Some tests render the record views with bots from the
 * test exchange, whose raw data they vary, while others pass hand-made entries straight to
 * `gridChangeText`. The expected texts are the displayed English ones, so changed wording breaks
 * these tests too.
 */
import { render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { $num } from '@/base/texts/numbers';
import { botData } from '@/bot/card/botState';
import { firstOf } from '@/bot/change/changesForTests';
import { transferFunds } from '@/bot/change/money/transferFunds';
import { toTrade } from '@/bot/detail/records/trades';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { withData } from '@/bot/screens/detail/botDataForTests';
import { gridChangeText } from './gridChangeText';
import { GridPositionRecordView } from './GridPositionRecordView';
import { GridSpreadCardView } from './GridSpreadCardView';

// Called before the tests are declared, as they take their bots from it.
exchangeForTests();

/**
 * The display options that a view would pass to `gridChangeText`.
 */
const shown = { baseDisplay: 'BTC', quote: 'USDT', num: $num };

// Only the first grid has coins to sell at its end. In the last case, the base amount of 0 is
// filtered out, which leaves 300 USDT, already the target coin, so no sale is mentioned. The
// closing `$` makes a case fail if a sale is added to its text.
test.each([
  [{ close_sell_model: 'TO_QUOTE' }, /held 0.5 [A-Z]+ \+ 300.00 USDT, and sold its coins for USDT$/],
  [{ close_sell_model: 'NOT_SELL' }, /held 0.5 [A-Z]+ \+ 300.00 USDT$/],
  [{ close_sell_model: 'TO_USDT', base_amount_before_sell: '0' }, /held 300.00 USDT$/],
])('starts the changes of a closed grid with its end: %j', async (closeData, text) => {
  const grid = await firstOf('grid_v5');
  // `closeData` comes last, so that its base amount of 0 replaces the 0.5 in the third case.
  const balances = { base_amount_before_sell: '0.5', quote_amount_before_sell: '300', ...closeData };
  const closedGrid = { ...withData(grid, balances), isRunning: false, closeTimestamp: grid.timestamp + 1000 };
  render(<GridPositionRecordView bot={closedGrid} isVisible />);
  expect(await screen.findByText(text)).toBeTruthy();
});

test('shows the whole amount that was added to a running grid, although it has bought coins', async () => {
  const grid = await firstOf('grid_v5');
  const callbacks = { onAccepted: () => {}, onOutcome: () => {} };
  await transferFunds(grid, { type: 'investment' }, { direction: 'in', amount: '345' }, callbacks);
  render(<GridPositionRecordView bot={grid} isVisible />);
  // A string has to match the whole text of an element, so a smaller sum, reduced by the purchase,
  // would not pass.
  expect(await screen.findByText('+345.00 USDT')).toBeTruthy();
});

// Added money can buy coins immediately.
test.each([
  ['0.0007', 'BTC was bought for 51.20 USDT'],
  ['NaN', undefined],
])('describes a spot grid whose balance changed by %s BTC and -51.20 USDT: %s', (baseAmount, text) => {
  // The negative quote amount means that money was spent. An unknown base amount is not greater
  // than 0, so the second case gets no text instead of one that claims a purchase.
  const change = { type: 'addPosition', time: 1, invested: '100', investCoin: 'USDT' };
  expect(gridChangeText({ ...change, baseAmount, quoteAmount: '-51.2' }, shown)).toBe(text);
});

// The error is examined before the type, so a failed addition is reported like failed settings.
// Reasons without a text of their own, such as NEW_REASON, get the general one.
test.each([
  ['adjustParams', 'per_volume_hit_amount_min', /^Not changed: /],
  ['adjustParams', 'NEW_REASON', 'Failed'],
  ['addPosition', 'NEW_REASON', 'Failed'],
])('reports a failed change of a spot grid (%s, %s) as such', (type, error, text) => {
  const change = { type, error, time: 1, invested: '0', investCoin: 'USDT' };
  expect(gridChangeText({ ...change, baseAmount: '0', quoteAmount: '0' }, shown)).toMatch(text);
});

test('omits the amounts of a closed grid if the server does not send them', () => {
  // The details are present, so the unknown base amount alone leads to the text without amounts,
  // although the quote amount of 5 is known.
  const payout = { hasDetails: true, returnedCoins: '0' };
  const close = { type: 'close', time: 1, closeMode: 'TO_USDT', payout } as const;
  expect(gridChangeText({ ...close, baseAmount: 'NaN', quoteAmount: '5' }, shown)).toBe(
    'What was left was returned',
  );
});

test.each([
  // For profits of a gridV3, the card has a link to the list of the grid's changes.
  ['gridV3', '0.06', ['buy', 'sell'], /^After fees$/, 1],
  ['gridV3', '-0.06', ['buy', 'sell'], /was sold for less/, 0],
  ['gridV4', '0.06', ['buy', 'sell'], /^After fees$/, 0],
  // The cost of coins held from the start isn't part of the calculation.
  ['gridV4', '0.06', ['sell'], /^After fees$/, 0],
] as const)(
  'explains the profit of a trade pair of a %s with profit %s and the orders %j',
  async (type, profit, sides, text, links) => {
    const originalBot = await firstOf('gridV4');
    // Reads the same record as a grid of the given type.
    const grid = convertToExchangeOrder({ ...originalBot.originOrderData, hm_order_type: type });
    // The conversion can return nothing. Throwing also narrows the type for the lines below.
    if (!grid) throw new Error('It can not be read');
    const { base, quote } = grid;
    // Turned into the fields `buy` and `sell` below. A side that isn't listed stays absent, as in
    // the last case. All trades have the same amount and cost, so a loss comes from the given
    // `profit` alone.
    const trades = sides.map((side) => [side, toTrade({ base, quote, side, filled: '1', cost: '100' })]);
    render(<GridSpreadCardView bot={grid} record={{ profit, ...Object.fromEntries(trades) }} />);
    expect(screen.getByText(text)).toBeTruthy();
    // `queryAllByRole` returns an empty list where `getAllByRole` would throw, so that 0 links can
    // be expected.
    expect(screen.queryAllByRole('link', { name: "See the grid's changes" })).toHaveLength(links);
  },
);

test.each([
  [{}, 0],
  [{ fee_rate: '0.001' }, 1],
])('on another exchange, profits count as after fees only with a fee rate (%j)', async (changes, tips) => {
  const { originOrderData } = await firstOf('gridV4');
  // The fee rate is added to the bot's own data, which is nested in the record of the order.
  const hm_order_data = { ...botData(await firstOf('gridV4')), ...changes };
  const record = { ...originOrderData, hm_order_type: 'gridV3', exchange: 'elsewhere', hm_order_data };
  const grid = convertToExchangeOrder(record);
  if (!grid) throw new Error('It can not be read');
  render(<GridSpreadCardView bot={grid} record={{ profit: '0.06' }} />);
  expect(screen.queryAllByText(/^After fees$/)).toHaveLength(tips);
});
