/*
 * Checks the interest forecast in two ways: against fixed amounts for a 30-day term, and against
 * what the sandbox exchange issues for a real deposit. The table passes its own time, while the
 * second test reads the sandbox clock and moves it past the term.
 */
import { expect, test } from 'vitest';
import type { EarnProduct } from '@/earn/terms';
import { day } from '@/network/clock/spans';
import { productToWire } from '../../../sandbox/earn/staking/productRecords';
import { productOf } from '../../../sandbox/earn/staking/products';
import { issuedOf } from '../../../sandbox/earn/staking/stakingRecords';
import { openExchange, user } from '../../../sandbox/exchange/kinds/forTests';
import { formatMoney, money } from '../../../sandbox/exchange/money';
import { expectedInterest } from './expectedInterest';

const now = 100 * day;
/**
 * The extra rate began a day before the investment, so only `to_ts` decides how long it counts.
 * With `now - 1` the overlap with the term is negative, and is raised to 0 days.
 */
const extraUntil = (to_ts: number) => ({
  extra_apr: '0.02',
  promoted_duration: { from_ts: now - day, to_ts },
});

// 1000 at 5% earn 4.11 in 30 days. The extra rate of 2% adds 0.55 in ten days.
test.each([
  ['for ten days', extraUntil(now + 10 * day), '4.65753424'],
  ['for longer than the term', extraUntil(now + 90 * day), '5.75342465'],
  ['no more', extraUntil(now - 1), '4.10958904'],
  ['never', {}, '4.10958904'],
  // Starts half a day after the investment, which doesn't extend the term.
  [
    'never, and interest starts later',
    { profit_info: { profit_effect_duration: 43_200, profit_issue_duration: 86_400 } },
    '4.04109589',
  ],
  ['never, and the base rate is unknown', { apr: undefined }, undefined],
])('interest of a 30-day term if an extra rate applies %s', (_, terms, interest) => {
  // `terms` comes last so that a case can replace the base values, even `apr` with undefined.
  const product = { product_id: '1', product_name: '', coin: 'USDT', lock_days: 30, apr: '0.05', ...terms };
  // Digits after the eighth are cut off, not rounded: 1000 × (0.05 × 30 + 0.02 × 10) / 365 is
  // 4.657534246…, which gives 4.65753424.
  expect(expectedInterest(product, '1000', now)?.toFixed()).toBe(interest);
});

test('the expected interest equals the paid one, also if interest starts at the next full hour', () => {
  const { exchange, jump } = openExchange();
  const { earn, events } = exchange;
  // 20 minutes later, so that the deposit isn't made on the full hour.
  jump(day / 72);
  // A deposit for seven days.
  const deposit = productOf('401');
  const product = productToWire(earn, deposit, events.now()) as EarnProduct;
  // Calculated before investing and at the same sandbox time, so that the forecast and the deposit
  // cover the same seven days.
  const expected = expectedInterest(product, '10000', events.now());
  earn.staking.invest(user, [{ product: deposit, amount: money(10_000) }]);
  jump(7 * day);
  const issuedProfits = issuedOf(earn.staking, { userId: user, products: [deposit], now: events.now() });
  expect(Number(formatMoney(issuedProfits))).toBeCloseTo(Number(expected), 6);
});
