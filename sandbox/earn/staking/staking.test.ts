import { expect, test } from 'vitest';
import { day, hour } from '../../core/spans';
import { checkBooks, openExchange, user } from '../../exchange/kinds/forTests';
import { formatMoney, money, multiply, sumOf } from '../../exchange/money';
import { partsOf, productOf, rateAt, weightsAt } from './products';
import type { Order } from './stakes';
import { profitsOf } from './stakingRecords';

const orderOf = (id: string, amount: string, details: Partial<Order> = {}): Order => ({
  product: productOf(id),
  amount: money(amount),
  ...details,
});

// Ids of products: savings start with 2, arbitrage with 3, and fixed deposits with 4.

// The user of `openExchange` starts with 100,000 USDT and 1 BTC. `amounts`: the investment, and its two redemptions a day apart.
test.each([
  // Interest of one day at 5.2% on 1000, then on 600: 0.14246575 and 0.08547945.
  { id: '201', coin: 'USDT', amounts: ['1000', '400', '600'], left: '100000.2279452' },
  // At 0.9%: 0.000012328 on 0.5, then 0.000007397 on 0.3. The sum is rounded down.
  { id: '203', coin: 'BTC', amounts: ['0.5', '0.2', '0.3'], left: '1.00001972' },
  // Interest of 0.16438356 + 0.09863013, minus early redemption fees of 0.5%: 2 and 3.
  { id: '401', coin: 'USDT', amounts: ['1000', '400', '600'], left: '99995.26301369' },
])(
  'the payout of product $id is exact',
  ({ id, coin, amounts: [invested = '', firstRedemption = '', secondRedemption = ''], left }) => {
    const { exchange, jump } = openExchange();
    const { staking } = exchange.earn;
    staking.invest(user, [orderOf(id, invested)]);
    for (const amount of [firstRedemption, secondRedemption]) {
      jump(day);
      checkBooks(exchange);
      staking.claim(user, productOf(id));
      staking.redeem(user, [orderOf(id, amount)]);
    }
    // Deposits are paid out an hour after the redemption.
    jump(hour);
    expect(formatMoney(exchange.ledger.balance(`${user}/spot`, coin))).toBe(left);
    // Only the spot balances of USDT and BTC remain.
    expect(exchange.ledger.holdingsOf(user)).toHaveLength(2);
    checkBooks(exchange);
  },
);

test('accumulates interest that is too small to be paid', () => {
  const { exchange, jump } = openExchange();
  const { staking } = exchange.earn;
  const product = productOf('203');
  staking.invest(user, [orderOf('203', '0.0005')]);
  jump(hour);
  expect(staking.unclaimedOf(user, product).all).toBe(0n);
  jump(100 * day - hour);
  const { all } = staking.unclaimedOf(user, product);
  const year = multiply(money('0.0005'), rateAt(product, exchange.events.now()));
  expect(Number(formatMoney(all))).toBeCloseTo((Number(formatMoney(year)) * 100) / 365, 8);
  expect(all).toBeGreaterThan(0n);
  checkBooks(exchange);
});

test('rebalances a portfolio towards higher yields without losses', () => {
  const { exchange, jump } = openExchange();
  const { staking } = exchange.earn;
  // A portfolio that is rebalanced every eight hours. The product 322 is its first part.
  const parts = partsOf(productOf('321'));
  staking.invest(user, [orderOf('322', '1000')]);
  jump(8 * hour);
  const amounts = parts.map((part) => staking.heldOf(user, part));
  expect(formatMoney(sumOf(amounts, (amount) => amount))).toBe('1000');
  // The weights in responses are the shares of the parts.
  const weights = weightsAt(productOf('321'), exchange.events.now());
  expect(amounts).toEqual(weights.map((weight) => multiply(money('1000'), weight)));
  const [lowestYield = 0n, highestYield = 0n] = [...parts]
    .toSorted((a, b) => Number(rateAt(a, exchange.events.now()) - rateAt(b, exchange.events.now())))
    // Only the parts with the lowest and the highest yield.
    .filter((_, i) => i !== 1)
    .map((part) => staking.heldOf(user, part));
  expect(highestYield).toBeGreaterThan(lowestYield);
  expect(lowestYield).toBeGreaterThan(0n);
  staking.redeem(
    user,
    parts.map((product) => ({ product, amount: staking.heldOf(user, product) })),
  );
  expect(parts.flatMap((part) => staking.stakesOf(user, part))).toEqual([]);
  checkBooks(exchange);
});

test('the announced next profit and its rate match the paid ones, including a coupon', () => {
  const { exchange, jump } = openExchange();
  const { staking, coupons } = exchange.earn;
  const product = productOf('301');
  staking.invest(user, [orderOf('301', '800')]);
  const couponTerms = { rate: money('0.5'), days: 9, maxAmount: money('400'), expires: Infinity };
  coupons.use(user, coupons.give({ userId: user, line: 'fsArbitrageV2', ...couponTerms }).txid, '301');
  // The first payment is for a part of the period only.
  jump(8 * hour);
  const listProfits = () =>
    profitsOf(staking, { userId: user, products: [product], now: exchange.events.now() });
  const announcedProfit = listProfits().find(({ op_type }) => op_type === 'next_profit');
  jump(8 * hour);
  const paidProfit = listProfits().find(({ op_type }) => op_type === 'issue_profit');
  expect(staking.eventsOf(user).at(-1)?.bonus).toBeGreaterThan(0n);
  expect(paidProfit?.amount).toBe(announcedProfit?.amount);
  // The coupon raises the yield by half, but only for 400 of the 800 USDT.
  // The rate of the paid period, which has just ended.
  const rate = Number(formatMoney(rateAt(product, exchange.events.now() - hour)));
  expect(Number(announcedProfit?.apr)).toBeCloseTo(rate * 1.25, 6);
  expect(paidProfit?.apr).toBe(announcedProfit?.apr);
});

test('has the same balances whether time runs in jumps or in small steps', () => {
  // 70 days in one jump, and in steps of seven hours.
  const [first, second] = [[70 * day], Array.from({ length: 240 }, () => 7 * hour)].map((steps) => {
    const { exchange, jump } = openExchange();
    const { staking, coupons } = exchange.earn;
    staking.invest(user, [
      orderOf('201', '500'),
      orderOf('301', '800'),
      orderOf('303', '90'),
      // Rebalanced every eight hours.
      orderOf('322', '400'),
      orderOf('401', '300'),
      orderOf('402', '700', { isRepeated: true }),
      orderOf('403', '0.1', { isRepeated: true }),
    ]);
    const coupon = coupons.give({
      userId: user,
      line: 'fsArbitrageV2',
      rate: money('0.1'),
      days: 9,
      maxAmount: money('400'),
      expires: Infinity,
    });
    coupons.use(user, coupon.txid, '301');
    for (const step of steps) jump(step);
    checkBooks(exchange);
    return exchange.ledger.holdingsOf(user);
  });
  expect(first).toEqual(second);
  // The deposit for a week has been redeemed automatically, with its interest.
  expect(first?.some(({ ledgerAccount }) => ledgerAccount.includes('/401'))).toBe(false);
});
