/*
 * Checks posters and shared texts for positions, orders and days, from the record that goes in to
 * the formatted strings that come out. The setup loads the texts first, because the expectations
 * compare displayed wording. Several tests share one ETH pair and one ended short position, and
 * vary copies instead of changing them. Demo mode is a flag on a shared object, so the test that
 * sets it also resets it.
 */
import { beforeAll, expect, onTestFinished, test } from 'vitest';
import { hiddenDemoMode } from '@/futures/account/hiddenDemoMode';
import { transferOrderAPIToUI } from '@/futures/oneClick/OneClickOrder';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { VIRTUAL_CURRENCY } from '@/market/pair/virtualCurrency';
import { hour } from '@/network/clock/spans';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { loadTexts } from '../../../scripts/vitest/loadTexts';
import { assetPoster, dayPoster } from './dayPosters';
import { endedPoster } from './endedPoster';
import { getDateRangeDescription } from './holdingTime';
import { oneClickPoster } from './oneClickPoster';
import { copyOrderParams, orderPoster, type SharedOrder } from './orderPoster';

/**
 * `base` has the suffix `.PERP`, but `baseDisplay` doesn't, so the expected texts say ETH.
 */
const symbol: ExchangeSymbol = {
  symbol: 'ETH.PERP/USDT',
  base: 'ETH.PERP',
  quote: 'USDT',
  baseDisplay: 'ETH',
  quoteDisplay: 'USDT',
  precision: 2,
  amount: 3,
  originData: {},
};

beforeAll(async () => {
  await loadTexts();
  setDependenciesForTests('https://velkor.test');
});

// 90,061 seconds are 1 day, 1 hour, 1 minute and 1 second, of which the last two are dropped. 3599
// is just below the hour limit. The negative duration is raised to 0.
test.each([
  [90_061, { textID: 'holding_time_day_hour', day: 1, hour: 1 }],
  [3600, { textID: 'holding_time_hour_min', hour: 1, min: 0 }],
  [3599, { textID: 'holding_time_min_s', min: 59, s: 59 }],
  [0, { textID: 'holding_time_min_s', min: 0, s: 0 }],
  [-5, { textID: 'holding_time_min_s', min: 0, s: 0 }],
])('formats %i seconds in the two largest units', (seconds, expected) => {
  // Passing the end keeps the current time out of the result.
  expect(getDateRangeDescription(0, seconds * 1000)).toEqual(expected);
});

/**
 * The quantity of this short position is negative, but its margin is computed as an absolute
 * value: 2 × 2000 / 10 = 400. `endedPoster` doesn't read `realized_pnl`, so the tests pass the
 * profit separately.
 */
const ended = {
  position_id: '1',
  symbol: symbol.symbol,
  position_side: 'SHORT' as const,
  isolated_mode: 'CROSS',
  leverage: '10',
  qty: '-2',
  avg_price: '2000',
  close_avg_price: '2100',
  realized_pnl: '-200',
  created_time: 0,
  isTakeover: false,
  updated_time: 27 * hour,
};

// Users can hide the rows with amounts.
test('the poster of an ended position shows its return, and marks rows with amounts', () => {
  const { main, tags, rows } = endedPoster(ended, symbol, '-200');
  // A loss of 200 on a margin of 400.
  expect(main).toMatchObject({ value: '-50%', tone: 'fall' });
  expect(tags).toEqual(['Short', 'Cross 10x']);
  // In the order of the rows: profit, quantity, opening margin. The quantity is shown without its
  // sign.
  expect(rows.filter(({ isAmount }) => isAmount).map(({ value }) => value)).toEqual([
    '-200.00 USDT',
    '2 ETH',
    '400 USDT',
  ]);
  // Entry price, closing price and holding time. 27 hours are 1 day and 3 hours.
  expect(rows.filter(({ isAmount }) => !isAmount).map(({ value }) => value)).toEqual([
    '2,000',
    '2,100',
    '1 d 3 h',
  ]);
  // Without a leverage there is no opening margin to divide by, so the return is unknown rather
  // than 0.
  expect(endedPoster({ ...ended, leverage: undefined }, symbol, '-200').main?.value).toBe('--');
  // The total profit is unknown until the costs are loaded.
  expect(endedPoster(ended, symbol).main?.value).toBe('--');
});

test('marks demo money that is displayed as USDT', () => {
  hiddenDemoMode.isHiddenDemoMode = true;
  // Runs even if an expectation fails, so the flag can't leak into later tests.
  onTestFinished(() => void (hiddenDemoMode.isHiddenDemoMode = false));
  // `quoteDisplay` is still USDT, so only the tag tells this pair from the real one.
  const demo = { ...symbol, symbol: `ETH.PERP/${VIRTUAL_CURRENCY}`, quote: VIRTUAL_CURRENCY };
  expect(endedPoster(ended, demo, '-200').tags).toContain('VUSD');
  const order = { symbol: demo, side: 'SELL' as const, amount: '2' };
  expect(orderPoster(order).tags).toContain('VUSD');
  expect(copyOrderParams(order)).toContain('the ETH/USDT VUSD perpetual');
});

test('states how long a one-click position was held only if it was opened at once', () => {
  const record = { base: 'ETH.PERP', quote: 'USDT', side: 'BUY', status: 'closed', quote_invest: '100' };
  const titlesOf = (mode: string) => {
    // Both modes get the same times, so a difference in the rows can only come from the mode.
    const position = transferOrderAPIToUI({ ...record, mode, create_time: 1, strategy_quit_time: hour });
    return oneClickPoster(position, { pair: symbol, displayedPair: symbol }).rows.map(({ title }) => title);
  };
  expect(titlesOf('Market')).toContain('Held for');
  expect(titlesOf('Trigger')).not.toContain('Held for');
});

test('a shared order includes its trigger price, and states if it only closes a position', () => {
  const order = { symbol, side: 'SELL' as const, amount: '2' };
  // Comparing all lines also proves that parts without a value leave no empty line. No invitation
  // code is passed, so that line is absent too.
  const linesOf = (more: Partial<SharedOrder>) => copyOrderParams({ ...order, ...more }).split('\n');
  expect(linesOf({ triggerPrice: '1900', isClosing: true })).toEqual([
    'Sell order: 2 ETH of the ETH/USDT perpetual at the market price',
    'Trigger price: 1,900 USDT',
    'Only closes a position',
  ]);
  expect(linesOf({ price: { low: '1900', high: '2000' } })).toEqual([
    'Sell order: 2 ETH of the ETH/USDT perpetual at 1,900 – 2,000 USDT',
  ]);
  expect(linesOf({ isCoinMargined: true })[0]).toContain('2 ETH of the ETH/USDT Coin-M perpetual');
  // The server omits the price of a limit order.
  expect(linesOf({ price: 'NaN' })).toEqual(['Sell order: 2 ETH of the ETH/USDT perpetual at -- USDT']);
  // The trigger price has its own row before the amount, and doesn't replace the missing order
  // price.
  expect(orderPoster({ ...order, triggerPrice: '1900' })).toMatchObject({
    main: { value: 'Market' },
    rows: [{ value: '1,900 USDT' }, { value: '2 ETH' }],
  });
});

test('posters show the return of a day, and the return of the account without deposits', () => {
  // Times are in seconds.
  const days = [
    { time: 0, amount: '5', daily_pnl_yield: '0.05', assets: '100' },
    { time: 86_400, amount: '-8', daily_pnl_yield: '-0.08', assets: '92' },
    { time: 172_800, amount: '1', assets: '93' },
  ];
  // `dayPoster` finds the day with `indexOf`, so it must be an element of `days`, not a copy. The
  // curve ends at 5 - 8 = -3, without the third day.
  expect(dayPoster(days, days[1]!, '-$8')).toMatchObject({
    main: { value: '-8%', tone: 'fall' },
    // Profit after each day, starting with 0.
    curve: [0, 5, -3],
    rows: [{ value: '-$8', isAmount: true }],
  });
  // The return of this day is unknown.
  expect(dayPoster(days, days[2]!, '+$1').main).toMatchObject({ value: '--', tone: 'plain' });
  // The first day counts, too: 1.05 × 0.92 - 1.
  expect(assetPoster(days, days[1]!)).toMatchObject({ main: { value: '-3.4%' }, rows: [] });
  // The missing return of the third day makes the whole return unknown, instead of counting as 0.
  expect(assetPoster(days, days[2]!).main).toMatchObject({ value: '--' });
});
