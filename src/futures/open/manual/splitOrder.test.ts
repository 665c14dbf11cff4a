import { expect, test } from 'vitest';
import { toCustomAsset } from '@/futures/account/parseAccount';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { calculateForm } from './calculateForm';
import { calculateSplitOrder, maxSplitTotal, verifyCanGridTrade } from './splitOrder';
import type { SplitOrderInput } from './splitOrderInput';
import { btc, position, terms } from './termsForTests';

setDependenciesForTests('http://127.0.0.1');

test('the maximum of a split order in coins uses the whole balance, at the average price', () => {
  const range = { low: '40000', high: '60000', count: 5, steps: 'arithmetic' } as const;
  const input = { symbol: btc, side: 'BUY', investSide: 'base', ...range } as const;
  const calculate = (amount: string) =>
    calculateSplitOrder({ ...input, amount }, { curPrice: 70_000 }, terms);
  const { maxTotal = new SafeDecimal(0) } = calculate('');
  // Users enter the amount of each order.
  const amount = maxTotal.div(range.count).toDecimalPlaces(btc.amount, SafeDecimal.ROUND_DOWN);
  // `whole`: all orders combined into one.
  const { whole, feeType } = calculate(amount.toFixed());
  expect([whole?.broken, feeType]).toEqual([undefined, 'maker']);
  const sumOfPrices = 40_000 + 45_000 + 50_000 + 55_000 + 60_000;
  // The exchange reserves the taker fee.
  const cost = amount.times(sumOfPrices).times(1 / terms.settings.leverage + Number(terms.fee.taker));
  const free = Number(whole?.form.available);
  expect(cost.toNumber()).toBeLessThanOrEqual(free);
  expect(cost.toNumber() / free).toBeGreaterThan(0.99);
});

// The pair's maximum is 0.05 coins. At the lowest price of 66,000, they are worth 3300. With a leverage of 10, the margin is a tenth.
test.each([
  ['base', '0.05'],
  ['quote', '3300'],
  ['cost', '330'],
] as const)(
  'each part of a split order can have the maximum size of a single order, in %s',
  (investSide, maxPerOrder) => {
    const limited = { ...btc, limit: { amount: { min: '0.001', max: '0.05' } } };
    const range = { low: '66000', high: '69000', count: 2, steps: 'arithmetic' } as const;
    const input = { symbol: limited, side: 'BUY', investSide, amount: '', ...range } as const;
    const live = { curPrice: 70_000 };
    // Until the form is complete, it uses the limits of a single order at the highest price.
    const highestPart = calculateForm({ ...input, orderType: 'LIMIT', price: range.high }, live, terms);
    const amount = maxSplitTotal(input, highestPart).div(range.count).toFixed();
    expect(amount).toBe(maxPerOrder);
    // Returns one request for each part.
    expect(verifyCanGridTrade(calculateSplitOrder({ ...input, amount }, live, terms))).toHaveLength(2);
  },
);

test('a split order can close a position when no margin is left, but opens none', () => {
  const asset = toCustomAsset({
    positions: [position],
    balances: [{ coin: 'USDT', available: '0' }],
  });
  const range = { low: '71000', high: '72000', count: 2, steps: 'arithmetic' } as const;
  const sell = (amount: string) =>
    verifyCanGridTrade(
      calculateSplitOrder(
        { symbol: btc, side: 'SELL', investSide: 'base', amount, ...range },
        { curPrice: 70_000 },
        { ...terms, asset },
      ),
    );
  // The position has 0.1875 coins.
  expect(sell('0.09')).toHaveLength(2);
  expect(() => sell('0.1')).toThrow(
    expect.objectContaining({ code: 'TRADE_FUTURES_AVAILABLE_NOT_ENOUGH_BY_BASE' }),
  );
});

const input: SplitOrderInput = {
  symbol: btc,
  side: 'BUY',
  investSide: 'cost',
  amount: '50',
  low: '40000',
  high: '41000',
  count: 3,
  steps: 'arithmetic',
};
// `emptyErrors` contains the text ids of all problems of the price range, not only of empty fields.
test.each<[Partial<SplitOrderInput>, string[], boolean]>([
  [{ low: '', high: '', count: 0 }, ['grid_order_low', 'grid_order_high', 'gird_row_count'], false],
  [{ low: '41000' }, ['gird_price_range_error'], false],
  [{ low: '40600' }, ['trade_grid_bottom_gt_cur_price'], false],
  [{ side: 'SELL', high: '40400' }, ['trade_grid_top_lt_cur_price'], false],
  [{}, [], true],
])(
  'at a price of 40,500, %j has the problems %j, and some orders are filled immediately: %s',
  (changes, emptyErrors, willFilledPartial) => {
    const splitOrder = calculateSplitOrder({ ...input, ...changes }, { curPrice: 40_500 });
    expect(splitOrder).toMatchObject({ emptyErrors, willFilledPartial });
  },
);
