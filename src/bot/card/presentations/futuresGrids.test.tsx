/*
 * Pins down what the cards of futures grids show: tips, figures, tags and totals in different
 * states of the bot. A test builds a bot with `createBot`, whose second argument holds the grid's
 * own data and whose third holds fields of the order around it, such as its status or times.
 * `cardOf` then gives the tips and the total at a price, while `presentationOf` gives the figures
 * and tags. Figures that depend on the price or the profit need a bot that went through
 * `calcGridOrderProfit` first. Where data starts with `gridFields`, overrides must come after it,
 * or the defaults win.
 */
import { expect, test } from 'vitest';
import { $num } from '@/base/texts/numbers';
import { cardOf, createBot, ended, figureValue, gridFields } from '@/bot/card/botCardForTests';
import { defaultConfig } from '@/bot/card/cardFields';
import { presentationOf, tagsOf } from '@/bot/card/presentations';
import { totalFigure } from '@/bot/card/totalFigures';
import { gridTotals } from '@/bot/detail/records/gridTotals';
import { stopsOf } from '@/bot/futuresGrid/stopLevelTexts';
import { calcGridOrderProfit } from '@/bot/profit/calcGridOrderProfit';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { Data } from '@/network/answer/fields';
import { day } from '@/network/clock/spans';

test('a grid with an unknown direction shows neither a direction nor its stops', () => {
  const grid = createBot('future_grid_v4', {
    ...gridFields,
    trend: 'sideways',
    profit_stop: '50',
    leverage: '3',
  });
  // `toEqual` compares the whole list, so a direction tag with an empty or wrong text would fail
  // here, too.
  expect(presentationOf(grid)?.tags?.(grid)).toEqual([{ text: '3x' }]);
  // The record does contain a `profit_stop` of 50, but it must not be shown as a take-profit while
  // the direction is unknown.
  expect(stopsOf(grid.exchangeGridV4FuturesOrder!, $num)).toEqual({ takeProfit: '--', stopLoss: '' });
});

test.each(['open', 'canceling'])(
  'a futures grid with the status "%s" waits for the limit of its stop',
  (status) => {
    const grid = createBot(
      'future_grid_v4',
      { ...gridFields, trend: 'long', tpsl_close_pending: true },
      { status },
    );
    // A list with exactly one tip: `futuresGridTips` returns the tip about the stop alone, before
    // it looks at triggers, pauses or the range.
    expect(cardOf(grid, 80).tips).toEqual([expect.stringContaining('Its stop was reached')]);
  },
);

test('a futures grid that returns its funds no longer waits for its stop', () => {
  // Here the status is part of the grid's data, not of the order around it. `tpsl_close_pending`
  // is still true, so this flag alone must not bring up the tip.
  const data = { ...gridFields, trend: 'long', tpsl_close_pending: true, status: 'unlockCurrency' };
  expect(cardOf(createBot('future_grid_v4', data), 80).tips).toEqual([]);
});

test('the card of a futures grid shows the fields that the user has chosen', () => {
  const grid = createBot('future_grid_v4', {
    ...gridFields,
    trend: 'long',
    leverage: 2,
    row: 20,
    estimate_liquidation_price_down: '50',
    profit_stop: '130',
    quote_investment: '100',
    extra_margin: '0',
    margin_balance: '100',
    position: '0',
    position_open_price: '0',
  });
  // The distance to liquidation needs a current price, here 100: (50 / 100 - 1) * 100 = -50%.
  // Without a price it would read "--".
  const botWithProfit = calcGridOrderProfit(grid, 100);
  // Sets each field to false explicitly, because `figuresOfFields` only leaves out fields that are
  // exactly false. A field that is merely missing would be shown.
  const none = Object.fromEntries(Object.keys(defaultConfig).map((name) => [name, false]));
  // Later spreads win: `none` switches off the defaults, then two fields are switched on again.
  // They result in three figures, as `TPOrSL` yields both a take-profit and a stop-loss. Their
  // order is that of `optionalFigures`, not the one chosen here.
  const chosen = { ...defaultConfig, ...none, liqPriceOffsets: true, TPOrSL: true };
  const figures = presentationOf(botWithProfit)?.listFigures?.(botWithProfit, chosen) ?? [];
  // The first six are on every card.
  expect(figures.slice(6).map(({ title, value }) => [title, value])).toEqual([
    ['Grids', '20'],
    ['To liquidation', '-50.00%'],
    ['Take-profit', '130'],
    ['Stop-loss', '--'],
  ]);
});

test('the card of a futures grid announces funds that are added at a trigger price', () => {
  // "-1": triggers when the price falls to the condition.
  const additions = [{ condition: '95', condition_direction: '-1' }];
  const grid = createBot('future_grid_v4', { ...gridFields, trend: 'long', invest_in_triggers: additions });
  // The exact list also proves that a price of 100 causes no tip about the range.
  expect(cardOf(grid, 100).tips).toEqual(['Addition planned at 95. Your balance must be enough then']);
});

/** A grid whose upper stop-loss was reached. It closes its position with a limit order, which has sold 1 of 3 BTC so far. */
const closingAtLimit = {
  ...gridFields,
  status: 'paused',
  tpsl_close_pending: true,
  reason_by: 'loss_stop',
  close_order_type: 'limitHigh',
  loss_stop_limit_price: '60',
  loss_stop_limit_high_price: '140',
  closed_base_amount: '1',
  position: 2,
};

// In the first row, `limitHigh` selects the upper limit price of 140 instead of 60. The closed
// amount of 1 and the open position of 2 come from separate fields, so one can be unknown while
// the other is still shown. The last row has no `reason_by`, so neither the text for a take-profit
// nor the one for a stop-loss applies.
test.each([
  [
    'the limit price and the closed amount',
    closingAtLimit,
    'Its stop-loss was reached: it waits to close at 140 USDT or better. Closed so far: 1 BTC, still open: 2 BTC',
  ],
  [
    '"--" for an unknown closed amount',
    { ...closingAtLimit, closed_base_amount: undefined },
    expect.stringContaining('Closed so far: -- BTC'),
  ],
  [
    // The record still contains the limit price of an earlier setting.
    'no limit price if it closes at the market price',
    { ...closingAtLimit, close_order_type: 'market' },
    "Its stop was reached, but it isn't closed yet",
  ],
  [
    'no details if the record contains none',
    { ...gridFields, status: 'paused', tpsl_close_pending: true },
    "Its stop was reached, but it isn't closed yet",
  ],
])('a futures grid that closes after its stop was reached shows %s', (_, data, tip) => {
  // These grids have the status "paused", but the tip about the stop replaces the one about the
  // pause, as the pending stop is checked first.
  expect(cardOf(createBot('future_grid_v4', data), 100).tips).toEqual([tip]);
});

test.each([
  ['0', 'None'],
  ['50', '50'],
  [undefined, '--'],
])('shows a liquidation price of %s as %s', (received, text) => {
  // A received 0 is an answer and reads "None", while a missing value is unknown and reads "--".
  // Mixing them up would tell users that a grid can't be liquidated when nobody knows.
  const data = { ...gridFields, trend: 'long', position: 1, estimate_liquidation_price_down: received };
  expect(figureValue(createBot('future_grid_v4', data), 'Liquidation')).toBe(text);
});

test('does not warn while the range of a futures grid follows the price', () => {
  const tipsAt = (price: number, data: Data) =>
    cardOf(createBot('future_grid_v4', { ...gridFields, trend: 'long', ...data }), price).tips;
  // Long grids only move up, so `moving_top` decides. At 120, the range can still follow, as 120 <
  // 150. At 160, it has reached its limit and stays behind, so the card warns.
  const limited = { moving_bottom: '90', moving_top: '150' };
  expect(tipsAt(120, limited)).toEqual([]);
  expect(tipsAt(160, limited)).toEqual(['The price is above the range']);
  // Without a limit, the trailing parameter alone lets the range follow, so the same price of 160
  // causes no tip.
  expect(tipsAt(160, { moving_trailing_up_param: '0.01' })).toEqual([]);
});

test.each([
  ['trades', {}, {}, true],
  ['waits for the limit price of a stop', { tpsl_close_pending: true }, {}, false],
  ['is closing', {}, { status: 'canceling' }, false],
])('explains how the range moves only while it can: a grid that %s', (_, data, more, isExplained) => {
  // The limits are the same in all rows, so only the state of the bot decides whether the
  // explanation appears.
  const limits = { moving_bottom: '90', moving_top: '150' };
  const grid = createBot('future_grid_v4', { ...gridFields, trend: 'long', ...limits, ...data }, more);
  const figures = presentationOf(grid)?.figures(grid) ?? [];
  expect(figures.some(({ meaning }) => meaning?.includes('When the price rises'))).toBe(isExplained);
});

test('the total of a grid includes closed parts of its position, also in its percentage', () => {
  const settled = { profit_withdrawn: 0, profit_reinvest: 0, profit_reduce: 8 };
  // The position is closed and its trades won nothing, but 95 of the invested 100 are left, which
  // makes an open profit of -5. With the 8 from reductions, the total is 3, or 3% of the 100 paid
  // in.
  const position = {
    position: 0,
    margin_balance: 95,
    quote_investment: 100,
    extra_margin: 0,
    grid_profit: 0,
  };
  const grid = createBot('future_grid_v4', { ...gridFields, ...settled, ...position });
  // 8 won, 5 lost.
  expect(cardOf(grid, 100).total).toMatchObject({ value: '+3.00', percent: '+3.00%' });
  const figureOf = (title: string) =>
    presentationOf(grid)
      ?.figures(calcGridOrderProfit(grid, 100))
      .find((candidate) => candidate.title === title)?.value;
  // The three parts add up to the total above: 0 + 8 - 5 = 3.
  expect(['Grid profit', 'By reducing the position', 'Open profit'].map(figureOf)).toEqual([
    '0.00',
    '+8.00',
    '-5.00',
  ]);
  // Above the list of its trades.
  expect(gridTotals(calcGridOrderProfit(grid, 100)).total).toBe(0);
});

test('a fully hedged grid shows no range, as it never trades', () => {
  // Ranges of short grids only move down, so a price above the range always brings a tip unless
  // the grid is fully hedged.
  const outside = { ...gridFields, trend: 'short', leverage: '1' };
  const grid = (data: Data) => createBot('future_grid_v4', { ...outside, ...data });
  /** Numbers of tips and of range limits, at a price outside the range. */
  const received = (order: ExchangeOrder) => [
    cardOf(order, 200).tips?.length,
    presentationOf(order)
      ?.figures(order)
      .filter(({ about }) => about === 'low' || about === 'high').length,
  ];
  expect(received(grid({}))).toEqual([1, 2]);
  // Only `cate_type` differs from the grid before, so neither the direction nor the leverage of 1
  // makes a grid fully hedged.
  expect(received(grid({ cate_type: 'FULLY_HEDGING' }))).toEqual([0, 0]);
});

test('tags a futures grid that a bonus pays for', () => {
  const grid = createBot('future_grid_v4', {
    ...gridFields,
    leverage: '2',
    investment_from: 'FUTURE_GRID_BONUS',
  });
  expect(presentationOf(grid)?.tags?.(grid)).toContainEqual({ text: 'Bonus' });
});

// Servers omit hidden prices, or send 0.
test.each([undefined, '0'])('a copied futures grid says nothing about a hidden range of %s', (hidden) => {
  // The limits of the movement are still sent. At 160, above `moving_top`, a bound of 0 taken
  // literally would count as a range that was left, and the card would warn.
  const range = { top: hidden, bottom: hidden, moving_bottom: '90', moving_top: '150' };
  const data = { ...gridFields, trend: 'long', ...range, parameter_hidden: true };
  const copy = createBot('future_grid_v4', data, { copy_type: 'copy_trade', copy_from: '5' });
  expect(cardOf(copy, 160).tips).toEqual([]);
  const figures = presentationOf(copy)?.figures(copy) ?? [];
  expect(figures.find(({ title }) => title === 'Price range')?.value).toBe('Hidden by the leader');
  // An explanation of how the range moves would reveal its limits, so it has to be missing as
  // well.
  expect(figures.some(({ meaning }) => meaning?.includes('range'))).toBe(false);
});

test("the yearly rate of a closed copy excludes the leader's profit share, like its total profit", () => {
  const start = Date.UTC(2025, 0);
  const copiedGrid = createBot(
    'future_grid_v4',
    {
      total_cost: '500',
      quote_investment: '500',
      extra_margin: '0',
      grid_profit: '0',
      unlock_quote_amount: '600',
      quote_amount_sell: '0',
      share_ratio: '0.1',
    },
    {
      status: 'closed',
      copy_from: '9',
      copy_type: 'copy_trade',
      create_time: start,
      close_time: start + 365 * day,
    },
  );
  // Of the 500 invested, 600 come back. The leader's tenth of the profit of 100 is 10, which
  // leaves 90 / 500 = 18%. As the bot ran for exactly 365 days, the yearly rate has to be the
  // same. With the leader's share, both would be 20%.
  const closedGrid = calcGridOrderProfit(copiedGrid, 100);
  // The bot ran for a year. The leader gets 10 of the 100 USDT.
  expect(totalFigure(closedGrid)).toMatchObject({ percent: '+18.00%' });
  expect(figureValue(closedGrid, 'Total per year')).toBe('18%');
});

test.each([
  ['a running', {}, true],
  ['an ended', ended, false],
])('%s grid with locked funds shows the end of the lock: %o', (_, more, isShown) => {
  const locked = { ...gridFields, locked_order: true, lock_end_time: Date.UTC(2030, 0) };
  const grid = calcGridOrderProfit(createBot('future_grid_v4', locked, more), 100);
  const titles = presentationOf(grid)
    ?.figures(grid)
    .map(({ title }) => title);
  // Both rows have the same lock fields, so it is the end of the bot that removes the figure.
  expect(titles?.includes('Locked until')).toBe(isShown);
});

test('marks a futures grid that is paid by a bonus', () => {
  const textsOf = (data: Data) =>
    tagsOf(createBot('future_grid_v4', { ...gridFields, ...data })).map(({ text }) => text);
  // `tagsOf` collects the tags for a bot, so this covers more than the presentation's own `tags`,
  // which the earlier test about bonuses reads directly.
  expect(textsOf({ investment_from: 'FUTURE_GRID_BONUS' })).toContain('Bonus');
  expect(textsOf({})).not.toContain('Bonus');
});
