import { expect, test } from 'vitest';
import { type EarnProduct, readProduct, StakingModuleTag } from '@/earn/terms';
import { readCoupon } from './bonusCoupon';
import { coupon, part, portfolio } from './couponsForTests';
import { calcFsaApr, userRateOf } from './userRateOf';

// `userRateOf` returns the current rate, and `calcFsaApr` the rate that is expected until the next profit. For a portfolio in which the
// user has invested, both are averages of its parts. Otherwise, `userRateOf` returns the rate that the server reports for the whole
// portfolio, and `calcFsaApr` that of its best part.

/** Product 2 has an active coupon. */
const used = new Map([['2', coupon()]]);
const tag = StakingModuleTag.fsArbitrageV2;

test.each([
  ['less than its maximum amount', '500', 0.12],
  // 1,000 at 12%, and 3,000 at 10%.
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
    'the rate of a portfolio without investments is the one that the server reports for the whole portfolio',
    { ...portfolio(part('1', '10'), part('2', '20')), twenty_four_hour_apr: '14' },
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
