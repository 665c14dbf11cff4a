/*
 * Takes a hedge from typed input to the exchange's record and checks it at each stage. The stops
 * go through the same conversion as in their sheet, `hedgeBot` turns the form values into a
 * request, and the summary is read from that request. The request is then sent, and the bot is
 * read back by the returned ID. The last test calls the limit check directly, without creating a
 * bot.
 */
import { firstValueFrom } from 'rxjs';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { GridFuturesTrend, GridStopType } from '@/base/trade/orderTypes';
import { readBot } from '@/bot/change/readBot';
import { createOrder } from '@/bot/create/createOrder';
import {
  emptyDraft,
  type StopDraft,
  stopResult,
  type StopSide,
} from '@/bot/screens/components/stops/stopDraft';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { hedgeBot, totalLimitProblem } from './hedgeBot';
import { kinds } from './kind';

exchangeForTests({ startTime: Date.UTC(2026, 5, 1) });

const symbol = pairForTests('BTC.PERP/USDT');
const [kind] = kinds;
/** A hedge consists of a long and a short grid, of which one is sufficient. */
const long = {
  tab: 'long' as const,
  isCustom: true,
  range: { bottom: '30000', top: '150000', row: '10' },
  gridType: 'arithmetic',
  leverage: 2,
  invest: '250',
};

/** Returns a stop as its sheet does for the given input. */
const createStop = (side: StopSide, kindOfStop: StopDraft['kind'], value: string, delay = '') => {
  const level = { value, closesAt: 'market' as const, limit: '' };
  // An empty `delay` means no delay, while '10' sets `isDelayed` and ends up as "held for 10 s" in
  // the summary.
  const draft = { ...emptyDraft(side), kind: kindOfStop, level, isDelayed: delay !== '', delay };
  return stopResult(draft, { side, trend: GridFuturesTrend.long });
};

const { price, profit_ratio } = GridStopType;
// Text in the confirmation, stop in the form, and the exchange's record, which has profits as fractions. The percentage of a
// stop-loss is typed without its sign.
test.each([
  ['31,000, held for 10 s', { stopLoss: createStop('sl', price, '31000', '10') }, { loss_stop: 31_000 }],
  ['Profit -3%', { stopLoss: createStop('sl', profit_ratio, '3') }, { loss_stop: -0.03 }],
  ['140,000', { takeProfit: createStop('tp', price, '140000') }, { profit_stop: 140_000 }],
  ['Profit 5%', { takeProfit: createStop('tp', profit_ratio, '5') }, { profit_stop: 0.05 }],
])('starts a hedge with the stop "%s"', async (expectedText, stops, recorded) => {
  const hedge = { long, extraMargin: '', ...stops };
  // Without `maxInvestment`, `build` skips the total limit, so here only the balance caps the
  // investment: 250 of 1000.
  const estimates = { fee: '0.0004', warning: '' };
  const bot = hedgeBot(hedge, { kind, symbol, available: '1000', estimates, name: 'Both ways' });
  // `build` throws without a positive price, so one is passed here instead of calling `now`. 60000
  // lies within the range of 30000 to 150000. The additional fields don't reach the request, as
  // `hedgeRequest` picks its fields by name.
  const currentValues = { ...hedge, ...estimates, price: '60000', available: '1000' };
  const request = bot.build(currentValues);
  expect(bot.summary?.(request, currentValues).rows).toContainEqual(
    expect.objectContaining({ about: 'stop', value: expectedText }),
  );
  const { orderId: id = '' } = await firstValueFrom(createOrder(request));
  const started = await firstValueFrom(readBot({ id, orderType: kind.type }));
  expect(started).toMatchObject({
    customize_name: 'Both ways',
    exchangeGridV4FuturesHedgeGridOrder: recorded,
  });
});

test('names both grids in the limit only if there are two, as a second one raises it', () => {
  // Has the same investment as the long grid, so both together take 250 + 250 = 500.
  const short = { ...long, tab: 'short' as const };
  const problemOf = (grids: object, limit: string) =>
    totalLimitProblem({ extraMargin: '', ...grids }, symbol, limit);
  expect(problemOf({ long }, '200')).toBe('At most 200 USDT');
  expect(problemOf({ long, short }, '400')).toBe('Both grids together take at most 400 USDT');
  // A total equal to the limit is accepted, as only a greater one is a problem.
  expect(problemOf({ long, short }, '500')).toBeUndefined();
});
