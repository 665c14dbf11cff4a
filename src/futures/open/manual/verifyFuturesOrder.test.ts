import { expect, test } from 'vitest';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { TradeValidator } from '@/order/submit/TradeValidator';
import type { FutureUIOrderParams } from './futuresOrder';
import { verifyFuturesOrder } from './verifyFuturesOrder';

setDependenciesForTests('http://127.0.0.1');

const symbol = pairForTests('BTC.PERP/USDT', {
  amount: 4,
  // `amount` limits the quantity of limit orders, `dumping` that of market orders, and `spending` the value of both.
  limit: {
    amount: { min: '0.0001', max: '100' },
    dumping: { min: '0.0001', max: '50' },
    spending: { min: '5', max: '1000000' },
  },
  originData: { max_impact_limit: '0.1', max_impact_market: '0.05' },
});
const form: FutureUIOrderParams = {
  symbol,
  orderType: 'LIMIT',
  side: 'BUY',
  amount: '0.01',
  // Unit of `amount`: the base coin, the order value ("quote") or the margin ("cost").
  investSide: 'base',
  price: '30000',
  curPrice: '30000',
  markPrice: '30000',
  positionMode: 'BUYSELL',
  marginType: 'CROSS',
  leverage: 10,
  leverageConfigRow: { leverage: 100, maxNotional: '100000', maintRate: '0.005', deduction: '0' },
  available: '1000',
};

test.each<[string, Partial<FutureUIOrderParams>]>([
  ['TRADE_NO_CURRENT_PRICE', { curPrice: 0, amount: '' }],
  ['TRADE_NO_LIMIT_PRICE', { price: '' }],
  ['TRADE_PRICE_LENGTH_EXCEED', { price: '30000.000000000000001' }],
  ['TRADE_NO_VALUE', { amount: '0', investSide: 'quote' }],
  ['TRADE_NO_INVEST', { amount: '', investSide: 'cost' }],
  ['TRADE_ACCOUNT_NOT_READY', { positionMode: undefined }],
  ['TRADE_ACCOUNT_NOT_READY', { marginType: undefined }],
  ['TRADE_ACCOUNT_NOT_READY', { leverage: undefined, reduceOnly: true }],
  ['TRADE_CHANGED_LEVERAGED_LOW_MARGIN', { available: '0', canBuy: '0' }],
  // The leverage is above the pair's maximum.
  ['LEVERAGE_EXCEEDED', { leverageConfigRow: undefined }],
  // `esNotional` is the estimated value of the position after the order. The leverage allows 100,000.
  ['TRADE_NOTIONAL_EXCEED_COST', { esNotional: '100001', investSide: 'cost', amount: '100' }],
  ['TRADE_ACCOUNT_IN_LIQUIDATION', { riskState: 'LIQUIDATING', reduceOnly: true }],
  // `canBuy` is the quantity that the balance covers.
  ['CLOSE_POSITION_MORE_THAN_CAN_BUY', { canBuy: '0.009', reduceOnly: true }],
  ['TRADE_BASE_TOO_HIGH', { canBuy: '0.009' }],
  // Worth 3 USDT, while the minimum is 5.
  ['TRADE_QTY_LOW_THAN_MIN', { amount: '0.0001' }],
  // Rounded down to 0.0001 BTC, which is worth less than 5 USDT.
  ['TRADE_QUOTE_LOW_THAN_MIN', { amount: '5', investSide: 'quote' }],
  ['TRADE_QTY_HIGH_THAN_MAX_BY_BASE', { amount: '101' }],
  // Limits may be 10 % worse than the market: 30,000 × 0.9 for sales, and 30,000 ÷ 0.9 for purchases.
  ['TRADE_LIMIT_PRICE_HIGH', { price: '33333.4' }],
  ['TRADE_LIMIT_PRICE_LOW', { side: 'SELL', price: '26999' }],
  ['TRADE_LIMIT_POST_PRICE_HIGH', { orderType: 'POST', price: '30000.1' }],
])('throws %s for %j', (code, more) => {
  expect(() => verifyFuturesOrder({ ...form, ...more })).toThrow(expect.objectContaining({ code }));
});

const market = { orderType: 'MARKET', price: undefined } as const;
// Each row: name, changes of the form, expected fields of the request, and expected fields beside the request.
test.each<[string, Partial<FutureUIOrderParams>, object, object?]>([
  [
    'rounded to the decimals of the pair',
    { amount: '100', investSide: 'quote' },
    { type: 'LIMIT', amount: '0.0033', price: '30000' },
  ],
  ['by margin', { amount: '100', investSide: 'cost' }, { amount: '0.0333' }],
  // Orders at market are sent by value: a margin of 100.123 with a leverage of 10.
  [
    'by margin at market',
    { ...market, amount: '100.123', investSide: 'cost' },
    { type: 'MARKET', spending: '1001.23' },
  ],
  ['at market', { ...market, ask1: 0, bid1: 0.5 }, { amount: '0.01', position_side: 'BOTH', bid1: 0.5 }],
  // Closing orders name the side of the position, while other orders in one-way mode have "BOTH".
  ['closing', { ...market, reduceOnly: true, side: 'SELL' }, { type: 'MARKET_QTY', position_side: 'LONG' }],
  ['in hedge mode', { side: 'SELL', positionMode: 'OPENCLOSE' }, { position_side: 'SHORT' }],
  // Needs neither margin nor a valid leverage.
  [
    'against a position',
    { side: 'SELL', closing: '0.01', available: '0', canBuy: '0.01', leverageConfigRow: undefined },
    { position_side: 'BOTH' },
  ],
  [
    'above the limit for market orders',
    { ...market, reduceOnly: true, amount: '51' },
    { qty: '51' },
    // Filled in slices.
    { isTwap: true },
  ],
  // The user has to confirm limits that are more than 1 % worse than the market.
  ['1 % above the market', { price: '30300' }, {}, { status: 'Normal' }],
  ['more than 1 % above', { price: '30300.1' }, {}, { status: 'LimitPriceExceed' }],
])('%s: request for %j', (_name, more, request, rest = { isTwap: false }) => {
  const result = verifyFuturesOrder({ ...form, ...more });
  expect(result).toMatchObject({ request, ...rest });
  // The order "at market" has an `ask1` of 0, which means that the price is unknown.
  expect(result.request).not.toHaveProperty('ask1');
});

test('states limits in the unit of the input, and the stricter one of two', () => {
  const small = { ...form, ...market, amount: '0.4', investSide: 'cost' } as const;
  // 5 USDT with a leverage of 10, plus 0.05 % for price changes, rounded up.
  expect(() => verifyFuturesOrder(small)).toThrow(expect.objectContaining({ data: { min: '0.51 USDT' } }));
  // The minimum for market orders is now 0.01 BTC, worth 300 USDT: a margin of 30 USDT, plus 0.05 %.
  const bounded = { ...symbol, limit: { ...symbol.limit, dumping: { min: '0.01' } } };
  expect(() => verifyFuturesOrder({ ...small, symbol: bounded })).toThrow(
    expect.objectContaining({ data: { min: '30.02 USDT' } }),
  );
  // Market orders can move the price by 5 %: 100 ÷ 0.95 and 100 × 0.95.
  expect(TradeValidator.getAvgMarketPrice(symbol, 100, 'BUY').toFixed()).toBe('105.27');
  expect(TradeValidator.getAvgMarketPrice(symbol, 100, 'SELL').toFixed()).toBe('95');
});

test('states limits of an edited order for its whole amount, as the user enters it', () => {
  const [price, reduceOnly, verifyMax, filled] = ['30000', false, true, '0.5'] as const;
  const checkUnfilled = (quantity: string) =>
    TradeValidator.validateLimitQty(quantity, symbol, price, reduceOnly, verifyMax, filled);
  // The minimum value of 5 USDT is 0.0002 BTC at this price. The filled 0.5 BTC are added.
  expect(checkUnfilled('0.0001')).toMatchObject({ data: { min: '0.5002 BTC' } });
  expect(checkUnfilled('101')).toMatchObject({ data: { max: '100.5 BTC' } });
  expect(() => verifyFuturesOrder({ ...form, canBuy: '0.009', filled })).toThrow(
    expect.objectContaining({ data: { max: '0.509 BTC' } }),
  );
});
