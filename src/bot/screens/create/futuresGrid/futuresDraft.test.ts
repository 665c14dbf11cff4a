/*
 * Checks how the form's initial values are derived from an existing bot or from the parameters of
 * the previous page. Most tests run a round trip: settings become a request, the request becomes a
 * created bot, and the bot becomes a draft again. The last one calls `draftOf` without a bot, so
 * only the parameters and the pair decide.
 */
import { expect, test } from 'vitest';
import { GridStopType } from '@/base/trade/orderTypes';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { draftOf } from './futuresDraft';
import type { FuturesGridSettings } from './futuresGridRequest';
import { kinds } from './kind';
import {
  coinMarginedPair,
  createdBot,
  draftFrom,
  fullyHedged,
  hedged,
  requestWith,
  stopAt,
  usdtPair,
} from './settingsForTests';

test.each([
  ['rising', { stopLoss: stopAt('30000'), takeProfit: stopAt('90000'), trigger: '45000' }, usdtPair],
  ['neutral', { tab: 'no_trend', stopLoss: { ...stopAt('30000'), stopLossHigh: '90000' } }, usdtPair],
  ['with a profit-based stop', { takeProfit: stopAt('0.1', GridStopType.profit_ratio) }, usdtPair],
  ['coin-margined', { tab: 'short', stopLoss: stopAt('100000') }, coinMarginedPair],
  ['hedged', hedged, coinMarginedPair],
] satisfies [string, Partial<FuturesGridSettings>, ExchangeSymbol][])(
  'sends the same request if a bot is created again: %s',
  (_, changes, symbol) => {
    // The investment isn't copied.
    const request = requestWith({ ...changes, invest: '' }, symbol);
    const draft = draftFrom(createdBot(request, symbol), symbol);
    // Compares requests, not drafts, because a draft also has fields of the form itself, such as
    // `isCustom`.
    expect(requestWith(draft, symbol)).toEqual(request);
  },
);

test('requests a new suggestion if a fully hedged bot is created again', () => {
  const bot = createdBot(requestWith(fullyHedged, coinMarginedPair), coinMarginedPair);
  // A full hedge has no range to copy, so the draft names the suggestion instead of becoming a
  // custom grid.
  expect(draftFrom(bot, coinMarginedPair)).toMatchObject({
    tab: 'hedging',
    isCustom: false,
    suggestion: 'fully_hedging',
  });
});

// Moon grids have a very wide range. Copies of other futures grids start without an investment.
test.each([
  // Rounded down to the two decimals of investments in USDT.
  ['100.129', '100.12'],
  // The investment of other users can be hidden.
  [null, ''],
])('a copied moon grid with costs of %s starts with the investment %j', (cost, invest) => {
  const costFields = { total_cost: cost, quote_investment: cost };
  const bot = createdBot({ ...requestWith({ cateType: 'FUTURES_MOON' }), ...costFields }, usdtPair);
  // The kind matters: on other forms `draftOf` leaves the investment empty if it finds no entered
  // amount.
  expect(draftFrom(bot, usdtPair, 'FuturesMoonGrid').invest).toBe(invest);
});

test.each([
  [{ createOrderCustomType: 'hedging', initTrend: 'short' }, 'hedging'],
  [{ initTrend: 'short' }, 'short'],
  [{}, 'long'],
] as const)('a form that was opened with %o starts with the tab %s', (params, tab) => {
  const [kind] = kinds;
  // The first case has both parameters: `createOrderCustomType` wins over `initTrend`. Without
  // either, the first tab is used.
  expect(draftOf({ kind, symbol: coinMarginedPair, params }).tab).toBe(tab);
});
