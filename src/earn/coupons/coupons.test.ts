import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { $st } from '@/base/texts/translate';
import { type EarnProduct, readProduct, StakingModuleTag } from '@/earn/terms';
import { minute } from '@/network/clock/spans';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { loadTexts } from '../../../scripts/vitest/loadTexts';
import { type BonusCoupon, readCoupon } from './bonusCoupon';
import { canEarnWith } from './canEarnWith';
import { activeCoupons } from './couponList';
import {
  bonusOf,
  couponExpiry,
  isCouponValidFor,
  raisableProducts,
  rateOfInvestment,
  roughTimeLeftText,
  exactTimeLeftText,
} from './couponTerms';
import { calcFsaApr, userRateOf } from './userRateOf';

const now = Date.UTC(2026, 4, 6, 12);
beforeAll(() => loadTexts());
beforeEach(() => vi.useFakeTimers({ now }));
afterEach(() => vi.useRealTimers());

/** Raises the rate of a product by a fifth: 10% becomes 12%. */
const coupon = (changedFields: Partial<BonusCoupon> = {}): BonusCoupon => ({
  txid: 'c1',
  bonus_rate: '0.2',
  effective_days: 7,
  state: 'using',
  ...changedFields,
});

test.each([
  ['1 day and 5 minutes as 1D5M', 1445 * minute, '1D5M'],
  ['2 hours as 2H', 120 * minute, '2H'],
  ['less than a minute as unknown', minute - 1, '--'],
  ['a past time as unknown', -minute, '--'],
])('shows %s', (_, ahead, text) => {
  expect(exactTimeLeftText(now + ahead, $st)).toBe(text);
});

test.each([
  ['days', (12 * 1440 + 246) * minute, '12 d 4 h'],
  ['hours', 126 * minute, '2 h 6 min'],
  ['less than a minute', minute - 1, '--'],
])('shows the remaining time of a coupon: %s', (_, ahead, text) => {
  expect(roughTimeLeftText(now + ahead)).toBe(text);
});

test('a coupon expires after whole days from its use', () => {
  expect(couponExpiry(coupon({ use_time: now }))).toBe(now + 7 * 24 * 60 * minute);
  expect(couponExpiry(coupon())).toBeUndefined();
});

test.each([
  ['when the first of them expires', [90 * minute, minute / 2], minute / 2],
  ['within an hour if they run for weeks', [30 * 1440 * minute], 60 * minute],
  ['after ten seconds if an expired one is still listed', [-minute], minute / 6],
  ['never if there are none', [], undefined],
])('active coupons are refetched %s', (_, ahead, pause) => {
  const used = ahead.map((time) => [String(time), coupon({ maturity_time: now + time })] as const);
  expect(activeCoupons(StakingModuleTag.fmFlexible).refetchInterval(new Map(used))).toBe(pause);
});

/** `rate` is in percent, as servers send it. The app's rates are fractions. */
const part = (id: string, rate: string, changedFields: object = {}) => ({
  product_id: id,
  product_name: id,
  coin: 'USDT',
  lock_days: 0,
  twenty_four_hour_apr: rate,
  product_funding_rate: { expected_apr: rate },
  ...changedFields,
});
/** A portfolio whose own rate is 14%. */
const portfolio = (...parts: ReturnType<typeof part>[]): EarnProduct =>
  part('all', '14', { composite_products: parts });

test('a coupon is valid for its products, for portfolios that contain them, or for all products', () => {
  const named = coupon({ supported_product_ids: ['1'] });
  expect(isCouponValidFor(named, part('1', '5'))).toBe(true);
  expect(isCouponValidFor(named, part('2', '5'))).toBe(false);
  expect(isCouponValidFor(named, portfolio(part('1', '5')))).toBe(true);
  expect(isCouponValidFor(coupon(), part('2', '5'))).toBe(true);
  expect(isCouponValidFor(coupon({ expire_time: 1 }), part('2', '5'))).toBe(false);
});

test('a coupon can raise the rates of those parts of a portfolio that have money and no active coupon', () => {
  const mix = portfolio(part('1', '5'), part('2', '5'), part('3', '5', { invested_amount: '0' }));
  const active = new Map([['1', coupon()]]);
  const idsFor = (fields: Partial<BonusCoupon>) =>
    raisableProducts(coupon(fields), mix, active).map(({ product_id }) => product_id);
  expect([idsFor({}), idsFor({ supported_product_ids: ['1'] })]).toEqual([['2'], []]);
});

test('the bonus is limited by the maximum amount and the days of the coupon', () => {
  // 1,000 at 10% earn 100 a year. A fifth of that is 20 a year, for 7 days.
  expect(bonusOf(coupon({ max_amount: '1000' }), '0.1', '5000').toFixed()).toBe('0.38356164');
  expect(bonusOf(coupon(), '0.1', '1000').toFixed()).toBe('0.38356164');
});

test.each([
  ['all of it within the maximum', '400', '600', 0.12],
  ['a half of it beyond the maximum', '800', '600', 0.11],
  ['nothing if earlier investments reach the maximum', '400', '1000', 0.1],
  ['all of it before an amount is entered', '0', '600', 0.12],
])('a coupon for up to 1,000 raises the rate of an investment: %s', (_, amount, invested, rate) => {
  const rateWith = (active?: BonusCoupon) => new SafeDecimal(active ? '0.12' : '0.1');
  const couponWithMaximum = coupon({ max_amount: '1000' });
  expect(rateOfInvestment(rateWith, couponWithMaximum, amount, invested).toNumber()).toBe(rate);
});

/** Product 2 has an active coupon. */
const used = new Map([['2', coupon()]]);
const tag = StakingModuleTag.fsArbitrageV2;

test.each([
  ['less than its maximum amount', '500', 0.12],
  ['more', '4000', 0.105],
])('a coupon for up to 1,000 raises the user’s rate with %s invested', (_, invested, rate) => {
  const limited = new Map([['2', coupon({ max_amount: '1000' })]]);
  const plain = part('2', '10');
  const inPortfolio = portfolio(part('2', '10', { invested_amount: invested }));
  expect(userRateOf(tag, plain, limited, invested)?.toNumber()).toBe(rate);
  expect(calcFsaApr(plain, limited, invested).toNumber()).toBe(rate);
  expect(userRateOf(tag, inPortfolio, limited)?.toNumber()).toBe(rate);
});

test('a coupon without a rate doesn’t change the rate of its product', () => {
  const withoutRate = new Map([['2', readCoupon({ txid: 'c1', product_id: '2' })]]);
  expect(userRateOf(tag, part('2', '10'), withoutRate)?.toNumber()).toBe(0.1);
});

test.each<[string, EarnProduct, number | undefined]>([
  ['a coupon raises the rate of its product', part('2', '10'), 0.12],
  ['a coupon doesn’t increase a negative rate', part('2', '-10'), -0.1],
  [
    'the rate of a portfolio is weighted by the amounts invested in its parts',
    portfolio(part('1', '10', { invested_amount: '300' }), part('2', '20', { invested_amount: '100' })),
    // 300 at 10%, and 100 at 20% × 1.2.
    0.135,
  ],
  [
    'the rate of a portfolio without investments is its own',
    portfolio(part('1', '10'), part('2', '20')),
    0.14,
  ],
  [
    'the rate is undefined if the server reports none',
    // The server sends 0 for an unknown rate.
    { ...portfolio(part('1', '10')), twenty_four_hour_apr: '0' },
    undefined,
  ],
])('%s', (_, product, rate) => {
  expect(userRateOf(tag, product, used)?.toNumber()).toBe(rate);
});

test('the daily rate of a part is read from its average rates', () => {
  const record = part('1', '0', {
    invested_amount: '300',
    public_lending_apr: { one_day_avg_apr: '10' },
  });
  expect(userRateOf(tag, readProduct(portfolio(record)), used)?.toNumber()).toBe(0.1);
});

test('unclaimed profit doesn’t change the weights of the parts of a portfolio', () => {
  const [first, second] = ['10', '20'].map((rate, i) =>
    part(String(i + 3), '0', {
      // Contains the unclaimed profit of the first part.
      invested_amount: ['400', '100'][i],
      public_lending_apr: { one_day_avg_apr: rate },
    }),
  );
  const record = portfolio({ ...first, unclaimed_profit: '100' } as never, second as never);
  // 300 at 10%, and 100 at 20%.
  expect(userRateOf(tag, readProduct(record))?.toNumber()).toBe(0.125);
});

test('the expected rate of a portfolio without investments is that of the part with the highest one', () => {
  // The coupon would raise part 2 to 14.4%, but the best part is selected without coupons.
  expect(calcFsaApr(portfolio(part('1', '8'), part('2', '12'), part('3', '13')), used).toNumber()).toBe(0.13);
  expect(calcFsaApr(part('2', '10')).toNumber()).toBe(0.1);
});

test.each([
  ['sold out, without money in it', '0', '0', [], false],
  ['sold out, with money in it', '0', '5', [], true],
  ['open, without money in it', '100', '0', [], true],
  ['only for VIPs, without money in it', '100', '0', ['vip'], false],
  ['only for VIPs, with money in it', '100', '5', ['vip'], true],
])('whether a coupon can bring a regular user anything: %s', (_, available, amount, attributes, expected) => {
  const product = readProduct({ product_id: '1', coin: 'USDT', min_amount: '1', attributes });
  const userData = {
    holdings: new Map([['1', { product_id: '1', coin: 'USDT', amount }]]),
    quotas: new Map([
      ['1', { product_id: '1', user_quota_available: '100', product_quota_available: available }],
    ]),
    isVip: false,
  };
  expect(canEarnWith(StakingModuleTag.fsArbitrageV2, product, userData)).toBe(expected);
});
