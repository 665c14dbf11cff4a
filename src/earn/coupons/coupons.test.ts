/*
 * Checks the texts, expiry, validity and interest calculations of coupons, the pauses between
 * refetches of active ones, and whether a user can earn with a product at all. Each test starts at
 * the same frozen instant, `now`, from which the times in the tables are offset, so results don't
 * depend on when the tests run. Coupons come from a shared helper, whose defaults of a
 * `bonus_rate` of 0.2 for 7 days enter the expected numbers.
 */
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { $st } from '@/base/texts/translate';
import { readProduct, StakingModuleTag } from '@/earn/terms';
import { minute, second } from '@/network/clock/spans';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { loadTexts } from '../../../scripts/vitest/loadTexts';
import type { BonusCoupon } from './bonusCoupon';
import { canEarnWith } from './canEarnWith';
import { activeCoupons } from './couponList';
import { coupon, part, portfolio } from './couponsForTests';
import {
  bonusOf,
  couponExpiry,
  isCouponValidFor,
  raisableProducts,
  rateOfInvestment,
  roughTimeLeftText,
  exactTimeLeftText,
} from './couponTerms';

/**
 * Months count from 0, so this is noon on 6 May.
 */
const now = Date.UTC(2026, 4, 6, 12);
beforeAll(() => loadTexts());
beforeEach(() => vi.useFakeTimers({ now }));
afterEach(() => vi.useRealTimers());

test.each([
  ['1 day and 5 minutes as 1D5M', 1445 * minute, '1D5M'],
  ['2 hours as 2H', 120 * minute, '2H'],
  ['less than a minute as unknown', minute - 1, '--'],
  ['a past time as unknown', -minute, '--'],
])('shows %s', (_, ahead, text) => {
  expect(exactTimeLeftText(now + ahead, $st)).toBe(text);
});

// The first row is 12 days, 4 hours and 6 minutes: next to days, the rough text drops the minutes.
test.each([
  ['days', (12 * 1440 + 246) * minute, '12 d 4 h'],
  ['hours', 126 * minute, '2 h 6 min'],
  ['less than a minute', minute - 1, '--'],
])('shows the remaining time of a coupon: %s', (_, ahead, text) => {
  expect(roughTimeLeftText(now + ahead)).toBe(text);
});

test('a coupon expires after whole days from its use', () => {
  // The expiry is counted in local calendar days, so this equality needs a time zone without a
  // clock change in these 7 days.
  expect(couponExpiry(coupon({ use_time: now }))).toBe(now + 7 * 24 * 60 * minute);
  expect(couponExpiry(coupon())).toBeUndefined();
});

test.each([
  ['when the first of them expires', [90 * minute, 30 * second], 30 * second],
  ['within an hour if they run for weeks', [30 * 1440 * minute], 60 * minute],
  ['after ten seconds if an expired one is still listed', [-minute], 10 * second],
  ['never if there are none', [], undefined],
])('active coupons are refetched %s', (_, ahead, pause) => {
  const used = ahead.map((time) => [String(time), coupon({ maturity_time: now + time })] as const);
  expect(activeCoupons(StakingModuleTag.fmFlexible).refetchInterval(new Map(used))).toBe(pause);
});

test('a coupon is valid for its products, for portfolios that contain them, or for all products', () => {
  // The portfolio's own id is "all", so it can only match through its part "1".
  const named = coupon({ supported_product_ids: ['1'] });
  expect(isCouponValidFor(named, part('1', '5'))).toBe(true);
  expect(isCouponValidFor(named, part('2', '5'))).toBe(false);
  expect(isCouponValidFor(named, portfolio(part('1', '5')))).toBe(true);
  expect(isCouponValidFor(coupon(), part('2', '5'))).toBe(true);
  expect(isCouponValidFor(coupon({ expire_time: 1 }), part('2', '5'))).toBe(false);
});

// Part 1 is ruled out by its active coupon and part 3 by its zero investment. Part 2 has no
// `invested_amount`, and an unknown investment counts as money.
test('a coupon can raise the rates of those parts of a portfolio that have money and no active coupon', () => {
  const mix = portfolio(part('1', '5'), part('2', '5'), part('3', '5', { invested_amount: '0' }));
  const active = new Map([['1', coupon()]]);
  const idsFor = (fields: Partial<BonusCoupon>) =>
    raisableProducts(coupon(fields), mix, active).map(({ product_id }) => product_id);
  expect([idsFor({}), idsFor({ supported_product_ids: ['1'] })]).toEqual([['2'], []]);
});

// 1,000 × 0.1 × 0.2 × 7 / 365 is 0.383561643…, cut to 8 decimals. The 5,000 invested count only up
// to the maximum.
test('the bonus is limited by the maximum amount and the days of the coupon', () => {
  // 1,000 at 10% earn 100 a year. A fifth of that is 20 a year, for 7 days.
  expect(bonusOf(coupon({ max_amount: '1000' }), '0.1', '5000').toFixed()).toBe('0.38356164');
  expect(bonusOf(coupon(), '0.1', '1000').toFixed()).toBe('0.38356164');
});

// In the second row, 600 of the 1,000 are used up, so 400 of the new 800 get 12% and the rest 10%:
// 11% on average. An amount of 0 is replaced by a tiny one, which avoids a division by zero.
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

test.each([
  ['sold out, without money in it', '0', '0', [], false],
  ['sold out, with money in it', '0', '5', [], true],
  ['open, without money in it', '100', '0', [], true],
  ['only for VIPs, without money in it', '100', '0', ['vip'], false],
  ['only for VIPs, with money in it', '100', '5', ['vip'], true],
])('whether a coupon can bring a regular user anything: %s', (_, available, amount, attributes, expected) => {
  const product = readProduct({ product_id: '1', coin: 'USDT', min_amount: '1', attributes });
  // The user's own quota stays at 100, so that only the product's quota decides whether it is sold
  // out.
  const userData = {
    holdings: new Map([['1', { product_id: '1', coin: 'USDT', amount }]]),
    quotas: new Map([
      ['1', { product_id: '1', user_quota_available: '100', product_quota_available: available }],
    ]),
    isVip: false,
  };
  expect(canEarnWith(StakingModuleTag.fsArbitrageV2, product, userData)).toBe(expected);
});
