import { beforeEach, expect, test, vi } from 'vitest';
import { filterProduct } from './annualized';
import { selectDefaultProducts, selectDefaultTakeProfitProducts } from './chooseProduct';
import { requestOf } from '../orders/investDual';
import { lineSpan } from './priceLine';
import { calcIndexPriceGapDecimal, filterAnnualRates, selectTrikeAndDate } from './productRules';
import { product, start } from './productForTests';
import { declineText, formatExpireTime, getRedeemInfo } from '../orders/redeemEarly';
import { calculateDCFMReturn } from '../orders/returns';
import { strategyRouteOf } from '../auto/strategyRoute';
import type { DualOrderRecord } from '../terms';

const hour = 3_600_000;
beforeEach(() => {
  vi.useFakeTimers({ now: start, toFake: ['Date'] });
});

test.each([
  [{}, 1, '1.01', '20200'],
  [{ dual_type: 'DUAL_CURRENCY', base_profit: '0.02', strike: '50' }, 100, '2.04', '102'],
] as const)('%o of %d can end as %s or %s', (about, amount, lowerReturn, biggerReturn) => {
  expect(calculateDCFMReturn(amount, { ...product, ...about })).toMatchObject({ lowerReturn, biggerReturn });
});

test('a first investment sends the ratio as it travelled, and what its activity has sent along', () => {
  const extra = {
    activity_type: 'user_first',
    activity_id: '5',
    extra_profit_mul: '3',
    escape_history: true,
  };
  const choice = {
    product: filterProduct({ ...product, extra }),
    investTag: 'dualCoin',
    amount: '0.5',
  } as const;
  const price = { product_id: '1', base_profit: '0.02', profit_cos_ratio: '1.1' };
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
  });
  expect(requestOf(choice, price)).toMatchObject({ base_profit: '0.02', profit_cos_ratio: '1.1' });
});

const strikes = ['90', '110'].map((strike) => ({ product_id: strike, strike }));
test.each([
  [strikes, 100, '90', '110'],
  [strikes, '110', '110', '110'],
  [strikes, 110, '110', '110'],
  [[], 100, undefined, undefined],
])('of %o the nearest to %s is proposed', (products, strike, buying, selling) => {
  expect(selectDefaultProducts(products, strike)).toBe(buying);
  expect(selectDefaultTakeProfitProducts(products, strike)).toBe(selling);
});

test('of products with one rate the preferred one stays, in the last place', () => {
  const products = ['a 1', 'b 1', 'c 2', 'd', 'e 1'].map((text) => {
    const [name, annualizedRate] = text.split(' ');
    return { name, annualizedRate };
  });
  const names = (isPreferred: boolean) =>
    filterAnnualRates(products, () => isPreferred).map(({ name }) => name);
  expect(names(true)).toEqual(['c', 'd', 'e']);
  expect(names(false)).toEqual(['a', 'c', 'd']);
  expect(selectTrikeAndDate()).toEqual({ strikes: [], days: [], riskProducts: [], otherProducts: [] });
});

test.each([
  ['110', '100', '10'],
  ['110', '0', undefined],
  ['110', undefined, undefined],
])('a strike of %s lies %3$s percent from %s', (strike, latest, gap) => {
  expect(calcIndexPriceGapDecimal({ latest, product: { strike } })?.toFixed()).toBe(gap);
});

test.each([
  // An hour is not shorter than a fiftieth of it.
  [50 * hour, '30m'],
  [51 * hour, '1h'],
  [60_000, '1m'],
])('a line over %d ms has candles of %s', (span, interval) => {
  expect(lineSpan(start, start + span)).toEqual({
    interval,
    start: start / 1000,
    end: (start + span) / 1000,
  });
});

test('leaving early tells the time that is left, and that it pays less by now', () => {
  const t = (id: string, values?: object) => `${id} ${JSON.stringify(values)}`;
  expect(formatExpireTime(start + 30 * hour, t)).toBe('common_time_day {"day":1}');
  expect(formatExpireTime(start + 6 * hour - 1, t)).toBe('common_time_hour {"hour":5}');
  const order = { dual_type: 'DUAL_CURRENCY', currency: 'USDT', currency_precision: 2 } as DualOrderRecord;
  const redemption = { dual_type: 'DUAL_CURRENCY', redeem_currency_amount: '99.8' } as const;
  expect(declineText(getRedeemInfo(order, redemption), '100.5')).toBe(
    'You would now get 99.8 USDT instead of 100.5 USDT.',
  );
});

test.each([
  ['price_limit', 'DUAL_CURRENCY', 'BTC', 'buyTheDip', 'buy_fix_price_v2'],
  ['price_limit', 'DUAL_BASE', 'ETH', undefined, 'fix_price_trading'],
  ['price_limit', 'DUAL_CURRENCY', 'BTC', undefined, 'btc_fix_price_trading'],
  ['price_limit', 'DUAL_CURRENCY', 'ETH', undefined, 'buy_fix_price'],
  ['price_limit_market_bound', 'DUAL_BASE', 'ETH', undefined, 'take_profit_trading'],
  ['price_limit_market_bound', 'DUAL_CURRENCY', 'BTC', undefined, 'btc_fix_price_trading'],
  ['target_return', 'DUAL_CURRENCY', 'ETH', undefined, 'fix_rate_trading'],
] as const)(
  'a bot with %s, %s and %s (%s) is copied on %s',
  (sub_order_type, dual_type, base, tag, route) => {
    expect(strategyRouteOf({ sub_order_type, dual_type, base }, tag).route).toBe(route);
  },
);
