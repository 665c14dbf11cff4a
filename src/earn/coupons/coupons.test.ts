import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { $st } from '@/base/texts/translate';
import { type BonusCoupon, type EarnProduct, readCoupon, readProduct, StakingModuleTag } from '@/earn/terms';
import { minute } from '@/network/clock/spans';
import { loadTexts } from '../../../scripts/vitest/loadTexts';
import { activeCoupons } from './couponList';
import { bonusOf, endOfUse, isFor, stillRuns, timeLeft } from './couponTerms';
import { calcFsaApr, ownRate } from './ownRate';

const now = Date.UTC(2026, 4, 6, 12);
beforeAll(() => loadTexts());
beforeEach(() => vi.useFakeTimers({ now }));
afterEach(() => vi.useRealTimers());

const coupon = (rest: Partial<BonusCoupon> = {}): BonusCoupon => ({
  txid: 'c1',
  bonus_rate: '0.2',
  effective_days: 7,
  state: 'using',
  ...rest,
});

test.each([
  ['1 day and 5 minutes', 1445 * minute, '1D5M'],
  ['2 hours', 120 * minute, '2H'],
  ['less than a minute', minute - 1, '--'],
  ['nothing any more', -minute, '--'],
])('of a time ahead stays %s', (_, ahead, text) => {
  expect(timeLeft(now + ahead, $st)).toBe(text);
});

test.each([
  ['days', (12 * 1440 + 246) * minute, '12 d 4 h'],
  ['hours', 126 * minute, '2 h 6 min'],
  ['less than a minute', minute - 1, '--'],
])('a mark says for how long a coupon still runs: %s', (_, ahead, text) => {
  expect(stillRuns(now + ahead)).toBe(text);
});

test('a coupon runs for whole days from its use on', () => {
  expect(endOfUse(coupon({ use_time: now }))).toBe(now + 7 * 24 * 60 * minute);
  expect(endOfUse(coupon())).toBeUndefined();
});

test.each([
  ['when the first of them ends', [90 * minute, minute / 2], minute / 2],
  ['within the hour, as timers know no weeks', [30 * 1440 * minute], 60 * minute],
  ['soon, where one has ended and nobody could say so', [-minute], minute / 6],
  ['never, without any', [], undefined],
])('coupons in use are asked for again %s', (_, ahead, pause) => {
  const used = ahead.map((time) => [String(time), coupon({ maturity_time: now + time })] as const);
  expect(activeCoupons(StakingModuleTag.fmFlexible).pollEvery(new Map(used))).toBe(pause);
});

const part = (id: string, rate: string, rest: object = {}) => ({
  product_id: id,
  product_name: id,
  coin: 'USDT',
  lock_days: 0,
  twenty_four_hour_apr: rate,
  product_funding_rate: { expected_apr: rate },
  ...rest,
});
const portfolio = (...parts: ReturnType<typeof part>[]): EarnProduct =>
  part('all', '14', { composite_products: parts });

test('a coupon is for the products that it names, or for all; for a portfolio through its parts', () => {
  const named = coupon({ supported_product_ids: ['1'] });
  expect(isFor(named, part('1', '5'))).toBe(true);
  expect(isFor(named, part('2', '5'))).toBe(false);
  expect(isFor(named, portfolio(part('1', '5')))).toBe(true);
  expect(isFor(coupon(), part('2', '5'))).toBe(true);
});

test('a coupon counts for so much money only, and for its days', () => {
  // 1,000 at 10 % bring 100 a year, a fifth more of that 20; of which 7 days.
  expect(bonusOf(coupon({ max_amount: '1000' }), '0.1', '5000').toFixed()).toBe('0.38356164');
  expect(bonusOf(coupon(), '0.1', '1000').toFixed()).toBe('0.38356164');
});

const used = new Map([['2', coupon()]]);
const tag = StakingModuleTag.fsArbitrageV2;

test('a coupon that tells no rate leaves that of its product', () => {
  const silent = new Map([['2', readCoupon({ txid: 'c1', product_id: '2' })]]);
  expect(ownRate(tag, part('2', '10'), silent)?.toNumber()).toBe(0.1);
});

test.each<[string, EarnProduct, number | undefined]>([
  ['a plain product brings its own rate, raised by its coupon', part('2', '10'), 0.12],
  ['a coupon makes no loss greater', part('2', '-10'), -0.1],
  [
    'a portfolio brings what its parts do, by where the money lies',
    portfolio(part('1', '10', { invested_amount: '300' }), part('2', '20', { invested_amount: '100' })),
    0.135,
  ],
  [
    'a portfolio without money of the user is shown as it is',
    portfolio(part('1', '10'), part('2', '20')),
    0.14,
  ],
  [
    'without a rate nothing is worked out',
    { ...portfolio(part('1', '10')), twenty_four_hour_apr: '0' },
    undefined,
  ],
])('%s', (_, product, rate) => {
  expect(ownRate(tag, product, used)?.toNumber()).toBe(rate);
});

test('what a part has earned in the last day stands among its averages', () => {
  const told = part('1', '0', { invested_amount: '300', public_lending_apr: { one_day_avg_apr: '10' } });
  expect(ownRate(tag, readProduct(portfolio(told)), used)?.toNumber()).toBe(0.1);
});

test('the parts of a portfolio weigh as much as counts as invested in them, with profit that waits in them', () => {
  const [first, second] = ['10', '20'].map((rate, i) =>
    part(String(i + 3), '0', {
      invested_amount: ['300', '100'][i],
      public_lending_apr: { one_day_avg_apr: rate },
    }),
  );
  const told = portfolio({ ...first, unclaimed_profit: '100' } as never, second as never);
  expect(ownRate(tag, readProduct(told))?.toNumber()).toBe(0.125);
});

test('new money in a portfolio is expected to go where the next profit is best', () => {
  expect(calcFsaApr(portfolio(part('1', '8'), part('2', '12'), part('3', '13')), used).toNumber()).toBe(0.13);
  expect(calcFsaApr(part('2', '10')).toNumber()).toBe(0.1);
});
