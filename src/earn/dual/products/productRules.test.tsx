import { beforeEach, expect, test, vi } from 'vitest';
import { lowerPayoutText } from '@/earn/dual/orders/confirmLowerPayout';
import { formatExpireTime, isOrderEarlyRedeemable } from '@/earn/dual/orders/earlyRedemption';
import { requestOf } from '@/earn/dual/orders/investDual';
import { getRedeemInfo } from '@/earn/dual/orders/redeemInfo';
import type { DualOrderRecord } from '@/earn/dual/terms';
import { filterAnnualRates, selectTrikeAndDate } from '@/earn/spare/dual';
import { hour, minute } from '@/network/clock/spans';
import { filterProduct } from './annualized';
import { selectDefaultProducts, selectDefaultTakeProfitProducts } from './chooseProduct';
import { lineSpan, spacedPoints } from './priceLine';
import { product, start } from './productForTests';
import { calcIndexPriceGapDecimal } from './productRules';

beforeEach(() => {
  vi.useFakeTimers({ now: start, toFake: ['Date'] });
});

test('a first investment sends the original profit ratio and the fields of its activity', () => {
  const extra = {
    activity_type: 'user_first',
    activity_id: '5',
    extra_profit_mul: '3',
    escape_history: true,
  };
  const choice = {
    // Multiplies `profit_cos_ratio` by the activity's factor of 3. The request needs the original.
    product: filterProduct({ ...product, extra }),
    investTag: 'dualCoin',
    amount: '0.5',
  } as const;
  const price = { product_id: '1', base_profit: '0.02', profit_cos_ratio: '1.1' };
  // Without `escape_history`, which is only sent for trial money.
  expect(requestOf(choice)).toEqual({
    base: 'BTC',
    product_id: '1',
    invest_tag: 'dualCoin',
    base_amount: '0.5',
    base_profit: '0.01',
    profit_cos_ratio: '1',
    activity_type: 'user_first',
    activity_id: '5',
    extra_profit_mul: '3',
    server_ver: '2022093000',
  });
  // The current price, if the server has rejected the displayed one as outdated.
  expect(requestOf(choice, price)).toMatchObject({ base_profit: '0.02', profit_cos_ratio: '1.1' });
});

test.each([
  [['90', '110'], 100, '90', '110'],
  [['90', '110'], '110', '110', '110'],
  // 99 is nearer, but a worse price for selling. Bots keep the strike that they start with, so it isn't proposed.
  [['99', '105'], 100, '99', '105'],
  [['99'], 100, '99', undefined],
  [[], 100, undefined, undefined],
])('proposes one of the strikes %o for the price %s', (strikes, price, buying, selling) => {
  const products = strikes.map((strike) => ({ product_id: strike, strike }));
  expect(selectDefaultProducts(products, price)).toBe(buying);
  expect(selectDefaultTakeProfitProducts(products, price)).toBe(selling);
});

test('of products with the same rate only one is kept', () => {
  // "d" has no rate, so it is always kept.
  const products = ['a 1', 'b 1', 'c 2', 'd', 'e 1'].map((text) => {
    const [name, annualizedRate] = text.split(' ');
    return { name, annualizedRate };
  });
  const names = (isPreferred: boolean) =>
    // "isPreferred": whether a product replaces an earlier one with the same rate.
    filterAnnualRates(products, () => isPreferred).map(({ name }) => name);
  expect(names(true)).toEqual(['c', 'd', 'e']);
  expect(names(false)).toEqual(['a', 'c', 'd']);
  // Without products, all lists are empty.
  expect(selectTrikeAndDate()).toEqual({ strikes: [], days: [], riskProducts: [], otherProducts: [] });
});

test.each([
  ['110', '100', '10'],
  ['110', '0', undefined],
  ['110', undefined, undefined],
])('a strike of $0 is $2 percent above the price $1', (strike, latest, gap) => {
  expect(calcIndexPriceGapDecimal({ latest, product: { strike } })?.toFixed()).toBe(gap);
});

test.each([
  // The longest interval that is shorter than a fiftieth of the chart, but at least a minute.
  [50 * hour, '30m'],
  [51 * hour, '1h'],
  [minute, '1m'],
])('a chart of %d ms uses %s candles', (span, interval) => {
  expect(lineSpan(start, start + span)).toEqual({
    interval,
    start: start / 1000,
    end: (start + span) / 1000,
  });
});

test('keeps only chart points with a minimum distance, and the later one of two at the same time', () => {
  const points = [0, 0, 1, 2, 3, 4].map((x, y) => ({ x, y }));
  // The points are 1 apart, which is less than 1.25: every second one is kept.
  expect(spacedPoints(points, 1.25).map(({ x }) => x)).toEqual([0, 2, 4]);
  // Of the two points at 0, only the later one is kept.
  expect(spacedPoints(points, 0.5).map(({ y }) => y)).toEqual([1, 2, 3, 4, 5]);
});

test('early redemption shows the remaining time and a lower payout', () => {
  const t = (id: string, values?: object) => `${id} ${JSON.stringify(values)}`;
  expect(formatExpireTime(start + 30 * hour, t)).toBe('common_time_days {"day":1}');
  expect(formatExpireTime(start + 6 * hour - 1, t)).toBe('common_time_hour {"hour":5}');
  expect(formatExpireTime(Number.NaN, t)).toBe('--');
  const order = { dual_type: 'DUAL_CURRENCY', currency: 'USDT', currency_precision: 2 } as DualOrderRecord;
  const redemption = { dual_type: 'DUAL_CURRENCY', redeem_currency_amount: '99.8' } as const;
  expect(lowerPayoutText(getRedeemInfo(order, redemption), '100.5')).toBe(
    'You would now get 99.80 USDT instead of 100.50 USDT.',
  );
});

test.each([
  [2 * hour, {}, true],
  // Too late: an order can't be redeemed in its last hour.
  [hour, {}, false],
  // Without a known end, the server decides.
  [Number.NaN, {}, true],
  // A first investment uses the user's own money.
  [2 * hour, { extra: { activity_type: 'user_first', activity_id: '5' } }, true],
  // Trial money can't be redeemed early.
  [2 * hour, { extra: { activity_type: 'trial_fund', activity_id: '5' } }, false],
])('%d ms before its end, an order with %o can be redeemed early: %s', (remaining, about, isRedeemable) => {
  const order = {
    investment_state: 'FILLED',
    settlement_state: 'UNSETTLED',
    expire_time: start + remaining,
    ...about,
  } as DualOrderRecord;
  expect(isOrderEarlyRedeemable(order)).toBe(isRedeemable);
});
