import { expect, test } from 'vitest';
import { toCustomAsset } from '@/futures/account/parseAccount';
import { DEFAULT_FEE_RATE } from '@/futures/pair/feeRates';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { calculateForm, type TypedOrder } from './calculateForm';
import type { TradeTerms } from './orderTerms';
import { calculateSplitOrder, maxSplitAmount, verifyCanGridTrade } from './splitOrder';
import { verifyFuturesOrder } from './verifyFuturesOrder';

setDependenciesForTests('http://127.0.0.1');

const btc = pairForTests('BTC.PERP/USDT', { precision: 1, amount: 5, precisionCost: 4 });
const coinMargined = pairForTests('USDT.PERP/BTC', {
  precision: 1,
  amount: 0,
  precisionCost: 8,
  options: { futuresMode: GridFuturesMode.coin_m },
});
const position = { position_id: '1', position_side: 'LONG', isolated_mode: 'CROSS', avg_price: '70000' };
const terms: TradeTerms = {
  asset: toCustomAsset({
    positions: [{ ...position, symbol: btc.symbol, qty: '0.1875' }],
    balances: [
      { coin: 'USDT', free: '3000', available: '1000' },
      { coin: 'BTC', free: '0.02', available: '0.02' },
    ],
  }),
  settings: { symbol: btc.symbol, leverage: 10, marginType: 'CROSS' },
  tiers: {
    maxLeverage: 100,
    rows: [{ leverage: 100, maxNotional: '100000', maintRate: '0.005', deduction: '0' }],
  },
  fee: DEFAULT_FEE_RATE,
};

// The number is the current price. `investSide` is the unit of the amount: coins ("base"), value ("quote") or margin ("cost").
test.each<[string, Partial<TypedOrder>, number, object]>([
  // The position has 0.1875 coins. At 70,000.1, its value has more decimals than the value of an order can have.
  [
    'closes all, by value',
    { side: 'SELL', reduceOnly: true, investSide: 'quote' },
    70_000.1,
    { amount: '0.1875' },
  ],
  ['closes all, by margin', { side: 'SELL', reduceOnly: true }, 70_000.1, { amount: '0.1875' }],
  // 1,000 ÷ (1/10 + 0.0005 + 0.0005): margin, fee and price impact of a market order.
  ['opens what the money allows', {}, 70_000, { spending: '9900.99' }],
  // The existing position is worth 112,500, and the tier allows 100,000.
  ['is no larger than the tier allows', { investSide: 'base' }, 600_000, { amount: '0' }],
  // 0.02 BTC ÷ (1/10 + 0.0005 + 0.0005).
  ['is counted in coins', { symbol: coinMargined }, 0.0000142, { spending: '0.1980198' }],
])('the largest order %s', (_name, more, curPrice, request) => {
  const input: TypedOrder = {
    symbol: btc,
    orderType: 'MARKET',
    side: 'BUY',
    investSide: 'cost',
    amount: '',
    ...more,
  };
  const { maxAmount } = calculateForm(input, { curPrice }, terms);
  const { form, broken } = calculateForm({ ...input, amount: maxAmount.toFixed() }, { curPrice }, terms);
  expect(broken).toBeUndefined();
  const sent = maxAmount.isZero() ? { amount: '0' } : verifyFuturesOrder(form).request;
  expect(sent).toMatchObject(request);
});

test('a limit above the market is liquidated like a purchase at the market price, unless it waits for a trigger', () => {
  const input = { symbol: btc, side: 'BUY', investSide: 'base', amount: '0.1' } as const;
  const asset = toCustomAsset({ balances: [{ coin: 'USDT', available: '1000' }] });
  const liquidationAt = (order: Pick<TypedOrder, 'orderType' | 'price' | 'isTrigger'>) =>
    calculateForm({ ...input, ...order }, { curPrice: 70_000 }, { ...terms, asset }).figures
      ?.liquidationPrice;
  const atMarket = liquidationAt({ orderType: 'MARKET_QTY' });
  const limit = { orderType: 'LIMIT', price: '72000' } as const;
  expect(atMarket?.greaterThan(0)).toBe(true);
  expect(liquidationAt(limit)).toEqual(atMarket);
  expect(liquidationAt({ ...limit, isTrigger: true })?.greaterThan(atMarket ?? 0)).toBe(true);
});

test('without a known tier limit, the balance and the pair limit the order', () => {
  const [tier] = terms.tiers.rows;
  if (!tier) throw new Error('There is a tier');
  const tiers = { ...terms.tiers, rows: [{ ...tier, maxNotional: 'NaN' }] };
  const input = { symbol: btc, orderType: 'MARKET', side: 'BUY', investSide: 'base', amount: '' } as const;
  const maxAmountWith = (withTerms: TradeTerms) =>
    calculateForm(input, { curPrice: 70_000 }, withTerms).maxAmount.toFixed();
  // The balance is smaller than the usual tier allows, so the maximum stays the same without the tier's limit.
  expect(maxAmountWith({ ...terms, tiers })).toBe(maxAmountWith(terms));
  expect(Number(maxAmountWith(terms))).toBeGreaterThan(0);
});

test("the pair's maximum value limits market orders only", () => {
  const symbol = { ...btc, limit: { spending: { min: '5', max: '5000' }, amount: { max: '1' } } };
  const input = { symbol, side: 'BUY', investSide: 'quote', amount: '6000', price: '70000' } as const;
  const fill = (orderType: 'LIMIT' | 'MARKET') =>
    calculateForm({ ...input, orderType }, { curPrice: 70_000 }, terms);
  expect(fill('MARKET').broken?.limitType).toBe('MAX_AMOUNT');
  const { broken, form, maxAmount } = fill('LIMIT');
  expect(broken).toBeUndefined();
  expect(verifyFuturesOrder(form).status).toBe('Normal');
  expect(maxAmount.greaterThan(6000)).toBe(true);
});

test.each([
  ['at the market', { orderType: 'MARKET_QTY' }, { type: 'MARKET_QTY', amount: '0.1875' }],
  ['at a limit', { orderType: 'LIMIT', price: '70000' }, { price: '70000', amount: '0.1875' }],
] as const)('a position can be closed %s without a current price', (_name, how, request) => {
  const input = { symbol: btc, side: 'SELL', reduceOnly: true, investSide: 'base', ...how } as const;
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
  const largeBalance = toCustomAsset({ balances: [{ coin: 'USDT', available: '900000' }] }, terms.asset);
  const input = { symbol: btc, orderType: 'LIMIT', side, investSide: 'quote', price } as const;
  const fill = (amount: string) =>
    calculateForm({ ...input, amount }, { curPrice: 70_000 }, { ...terms, asset: largeBalance });
  const { maxAmount } = fill('');
  // The tier allows 100,000, and the existing position is worth about 13,000.
  expect(maxAmount.greaterThan(80_000)).toBe(true);
  expect(fill(maxAmount.toFixed()).broken).toBeUndefined();
});

test('the maximum of a split order in coins uses the whole balance, at the average price', () => {
  const range = { low: '40000', high: '60000', count: 5, steps: 'arithmetic' } as const;
  const grid = { symbol: btc, side: 'BUY', investSide: 'base', amount: '', ...range } as const;
  const fill = (amount: string) => calculateSplitOrder({ ...grid, amount }, { curPrice: 70_000 }, terms);
  const { maxAmount: maxTotal = new SafeDecimal(0) } = fill('');
  const amount = maxTotal.div(range.count).toDecimalPlaces(btc.amount, SafeDecimal.ROUND_DOWN);
  // `whole`: all orders combined into one.
  const { whole, feeType } = fill(amount.toFixed());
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
  (investSide, largest) => {
    const limited = { ...btc, limit: { amount: { min: '0.001', max: '0.05' } } };
    const range = { low: '66000', high: '69000', count: 2, steps: 'arithmetic' } as const;
    const grid = { symbol: limited, side: 'BUY', investSide, amount: '', ...range } as const;
    const live = { curPrice: 70_000 };
    const maxTotal = maxSplitAmount(
      grid,
      calculateForm({ ...grid, orderType: 'LIMIT', price: range.high }, live, terms),
    );
    const amount = maxTotal.div(range.count).toFixed();
    expect(amount).toBe(largest);
    // Returns one request for each part.
    expect(verifyCanGridTrade(calculateSplitOrder({ ...grid, amount }, live, terms))).toHaveLength(2);
  },
);

test('a split order can close a position when no margin is left, but opens none', () => {
  const asset = toCustomAsset({
    positions: [{ ...position, symbol: btc.symbol, qty: '0.1875' }],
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
