/*
 * Tests the maximum amounts, broken limits and liquidation prices that `calculateForm` derives
 * from typed input, prices and account terms. Most cases run it twice: an empty amount yields the
 * maximum, which is then entered as the user would, and must break no limit. `verifyFuturesOrder`
 * turns the resulting form into the request, so rounding is checked through to what would be sent.
 * The shared `terms` hold a long position of 0.1875 coins, and tests that need another account,
 * tier or pair spread their own copy over these.
 */
import { expect, test } from 'vitest';
import { toCustomAsset } from '@/futures/account/parseAccount';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { calculateForm, type TypedOrder } from './calculateForm';
import type { TradeTerms } from './orderTerms';
import { btc, terms } from './termsForTests';
import { verifyFuturesOrder } from './verifyFuturesOrder';

setDependenciesForTests('http://127.0.0.1');

/**
 * The expected spending of 0.1980198 is 0.02 ÷ 0.101 = 0.19801980198… cut to eight decimals, so
 * fewer cost decimals would change the result.
 */
const coinMargined = pairForTests('USDT.PERP/BTC', {
  precision: 1,
  amount: 0,
  precisionCost: 8,
  options: { futuresMode: GridFuturesMode.coin_m },
});

// `investSide` is the unit of the amount: coins ("base"), value ("quote") or margin ("cost").
test.each<{
  title: string;
  /**
   * Spread over a market order for `btc` with an empty amount, so a row lists only what differs,
   * including another pair.
   */
  order: Pick<TypedOrder, 'side' | 'investSide'> & Partial<TypedOrder>;
  curPrice: number;
  /**
   * Compared with `toMatchObject`, so only the fields listed here are checked.
   */
  request: object;
}>([
  {
    title: 'closes the whole position of 0.1875 coins, entered as a value',
    order: { side: 'SELL', reduceOnly: true, investSide: 'quote' },
    // At this price, the position's value has more decimals than the value of an order can have.
    curPrice: 70_000.1,
    request: { amount: '0.1875' },
  },
  {
    title: 'closes the whole position of 0.1875 coins, entered as a margin',
    order: { side: 'SELL', reduceOnly: true, investSide: 'cost' },
    curPrice: 70_000.1,
    request: { amount: '0.1875' },
  },
  {
    title: 'uses the whole balance of 1,000 USDT',
    order: { side: 'BUY', investSide: 'cost' },
    curPrice: 70_000,
    // 1,000 ÷ (1/10 + 0.0005 + 0.0005): margin, fee and price impact of a market order.
    request: { spending: '9900.99' },
  },
  {
    title: 'is 0 if the position is already worth more than its leverage allows',
    order: { side: 'BUY', investSide: 'base' },
    // The position is worth 112,500 USDT, and can be worth 100,000.
    curPrice: 600_000,
    request: { amount: '0' },
  },
  {
    title: 'uses the balance of 0.02 BTC for a coin-margined pair',
    order: { side: 'BUY', investSide: 'cost', symbol: coinMargined },
    curPrice: 0.0000142,
    // 0.02 ÷ (1/10 + 0.0005 + 0.0005).
    request: { spending: '0.1980198' },
  },
])('the maximum order $title', ({ order, curPrice, request }) => {
  const input: TypedOrder = { symbol: btc, orderType: 'MARKET', amount: '', ...order };
  // When closing by value, 0.1875 × 70,000.1 = 13,125.01875 is rounded up. Rounded down, it would
  // convert back to less than 0.1875 coins and leave a remainder open.
  const { maxAmount } = calculateForm(input, { curPrice }, terms);
  const { form, broken } = calculateForm({ ...input, amount: maxAmount.toFixed() }, { curPrice }, terms);
  expect(broken).toBeUndefined();
  // `verifyFuturesOrder` throws for an invalid form, so a maximum of 0 skips it and is compared as
  // a plain object.
  const sent = maxAmount.isZero() ? { amount: '0' } : verifyFuturesOrder(form).request;
  expect(sent).toMatchObject(request);
});

test('a limit above the market is liquidated like a purchase at the market price, unless it waits for a trigger', () => {
  // At a leverage of 10, 0.1 coins need a margin of 720 USDT at 72,000, which the balance of 1,000
  // covers at either price.
  const input = { symbol: btc, side: 'BUY', investSide: 'base', amount: '0.1' } as const;
  const asset = toCustomAsset({ balances: [{ coin: 'USDT', available: '1000' }] });
  const liquidationAt = (order: Pick<TypedOrder, 'orderType' | 'price' | 'isTrigger'>) =>
    calculateForm({ ...input, ...order }, { curPrice: 70_000 }, { ...terms, asset }).figures
      ?.liquidationPrice;
  const atMarket = liquidationAt({ orderType: 'MARKET_QTY' });
  const limit = { orderType: 'LIMIT', price: '72000' } as const;
  // Without this check, two undefined liquidation prices would also count as equal below.
  expect(atMarket?.greaterThan(0)).toBe(true);
  // `figuresOf` recalculates only the liquidation price, with the current price of 70,000 in place
  // of the limit.
  expect(liquidationAt(limit)).toEqual(atMarket);
  // A trigger order isn't filled at once, so its liquidation price follows from an entry at 72,000
  // and is higher.
  expect(liquidationAt({ ...limit, isTrigger: true })?.greaterThan(atMarket ?? 0)).toBe(true);
});

test('without a known tier limit, the balance and the pair limit the order', () => {
  const [tier] = terms.tiers.rows;
  if (!tier) throw new Error('There is a tier');
  // With an unknown limit, `combineMaxSizes` must skip the leverage maximum and use the balance
  // alone.
  const tiers = { ...terms.tiers, rows: [{ ...tier, maxNotional: 'NaN' }] };
  const input = { symbol: btc, orderType: 'MARKET', side: 'BUY', investSide: 'base', amount: '' } as const;
  const maxAmountWith = (withTerms: TradeTerms) =>
    calculateForm(input, { curPrice: 70_000 }, withTerms).maxAmount.toFixed();
  // The balance is smaller than the usual tier allows, so the maximum stays the same without the tier's limit.
  expect(maxAmountWith({ ...terms, tiers })).toBe(maxAmountWith(terms));
  // Two maximums of 0 would also be equal, so the comparison above needs this.
  expect(Number(maxAmountWith(terms))).toBeGreaterThan(0);
});

test("the pair's maximum value limits market orders only", () => {
  // 6,000 USDT exceeds the maximum value of 5,000 but is only about 0.086 coins, well below the
  // maximum of 1 coin. Its margin of 600 fits the balance, so no other limit interferes.
  const symbol = { ...btc, limit: { spending: { min: '5', max: '5000' }, amount: { max: '1' } } };
  const input = { symbol, side: 'BUY', investSide: 'quote', amount: '6000', price: '70000' } as const;
  const calculate = (orderType: 'LIMIT' | 'MARKET') =>
    calculateForm({ ...input, orderType }, { curPrice: 70_000 }, terms);
  expect(calculate('MARKET').broken?.limitType).toBe('MAX_AMOUNT');
  const { broken, form, maxAmount } = calculate('LIMIT');
  expect(broken).toBeUndefined();
  expect(verifyFuturesOrder(form).status).toBe('Normal');
  // The limit order's maximum isn't cut to 5,000 either, so the slider and the error agree.
  expect(maxAmount.greaterThan(6000)).toBe(true);
});

test.each([
  ['at the market', { orderType: 'MARKET_QTY' }, { type: 'MARKET_QTY', amount: '0.1875' }],
  ['at a limit', { orderType: 'LIMIT', price: '70000' }, { price: '70000', amount: '0.1875' }],
] as const)('a position can be closed %s without a current price', (_name, how, request) => {
  const input = { symbol: btc, side: 'SELL', reduceOnly: true, investSide: 'base', ...how } as const;
  // A quantity to close comes straight from the position: the `base` branch of `maxSizesOf`
  // doesn't multiply by a price, and `combineMaxSizes` ignores the leverage limit for
  // `reduceOnly`.
  const { maxAmount } = calculateForm({ ...input, amount: '' }, {}, terms);
  const { form, broken } = calculateForm({ ...input, amount: maxAmount.toFixed() }, {}, terms);
  expect(broken).toBeUndefined();
  expect(verifyFuturesOrder(form)).toMatchObject({ request, status: 'Normal' });
});

// Each limit price is worse than the current price of 70,000, so that the order's value differs from that at the current price.
test.each([
  ['BUY', '70210'],
  ['SELL', '69790'],
] as const)('the maximum limit order to %s at %s stays within its tier', (side, price) => {
  // The balance is large enough that the tier is the limit that decides, not the available margin.
  const largeBalance = toCustomAsset({ balances: [{ coin: 'USDT', available: '900000' }] }, terms.asset);
  const input = { symbol: btc, orderType: 'LIMIT', side, investSide: 'quote', price } as const;
  const calculate = (amount: string) =>
    calculateForm({ ...input, amount }, { curPrice: 70_000 }, { ...terms, asset: largeBalance });
  const { maxAmount } = calculate('');
  // The tier allows 100,000, and the existing position is worth about 13,000.
  expect(maxAmount.greaterThan(80_000)).toBe(true);
  // The maximum and the position's value after the order must be based on consistent prices.
  // Otherwise, entering the maximum itself would exceed the tier.
  expect(calculate(maxAmount.toFixed()).broken).toBeUndefined();
});
