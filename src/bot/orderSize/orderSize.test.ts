import { expect, test } from 'vitest';
import { parseCostSupportTrading, parsePriceSupportTrading } from '@/bot/orders/parse';
import {
  canTrailIntoLoss,
  getSmartTradeRequest,
  type SmartTradeForm,
  smartTradeCost,
} from '@/bot/orders/smartTrade';
import { checkPrice } from '@/bot/spare/checkPrice';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { readMarketRecords } from '@/market/catalogue/MarketRecord';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { TradeValidator } from '@/order/submit/TradeValidator';
import { amountOfShare, shareOfAmount } from './amountAndShare';
import { getMaxAmount, getMinAmount, getMinCost } from './limits';

// Decimals of prices, quantities and order values.
const pair = { precision: 2, amount: 4, precisionCost: 2 };

test('calculates the minimum and maximum of an order from the limits for quantity and value', () => {
  const limited = { ...pair, limit: { amount: { min: '0.001' }, cost: { min: '10', max: '1000' } } };
  // 10 ÷ 5,000 is above the minimum quantity.
  expect(getMinAmount(limited, 5000)?.toFixed()).toBe('0.002');
  expect(getMinCost(limited, 5000)?.toFixed()).toBe('10');
  expect(getMaxAmount(limited, 20)?.toFixed()).toBe('50');
  expect(getMinAmount(pair, 20)).toBeUndefined();
  // Without rounding errors: 0.1 × 3 is 0.3.
  expect(getMinCost({ ...pair, limit: { amount: { min: '0.1' } } }, 3)?.toFixed()).toBe('0.3');
});

test('accepts a minimum value with more decimals than prices, and rejects the maximum price', () => {
  const symbol = { precision: 2, precisionCost: 6, limit: { cost: { min: '0.000123' } } } as ExchangeSymbol;
  expect(parseCostSupportTrading('0.000123', symbol).toFixed()).toBe('0.000123');
  expect(() => parseCostSupportTrading('0.000122', symbol)).toThrow(
    expect.objectContaining({ message: 'trade_error_low_cost' }),
  );
  const priced = { ...pair, limit: { price: { max: '100' } } } as unknown as ExchangeSymbol;
  // Only the parser for orders excludes the maximum itself.
  expect(checkPrice('100', priced)).toBe(true);
  expect(() => parsePriceSupportTrading('100', priced)).toThrow(
    expect.objectContaining({ message: 'trade_error_price_too_high' }),
  );
});

test.each([0, '0.00000000'])('a maximum of %j means that a pair has no maximum', (none) => {
  const range = { min: none, max: none };
  // `dumping`: quantity of a market sell. `spending`: value of a market buy.
  const limits = { price: range, amount: range, cost: range, spending: range, dumping: range };
  const [record] = readMarketRecords([{ symbol: 'BTC/USDT', base: 'BTC', quote: 'USDT', limits }]);
  const symbol = pairForTests('BTC/USDT', { limit: record?.limits });
  expect(parsePriceSupportTrading('100', symbol).toFixed()).toBe('100');
  expect(checkPrice('100', symbol)).toBe(true);
  // The validators return the violated limit, or undefined.
  expect(TradeValidator.validateLimitQty('2', symbol, '100')).toBeUndefined();
  const sale = { symbol, value: 2, tradePrice: 100, investSide: 'base', leverage: 1 } as const;
  expect(TradeValidator.getValidateMarketQty(sale)).toBeUndefined();
  expect(TradeValidator.getValidateMarketSpending(sale)).toBeUndefined();
});

test('converts between amount and slider position', () => {
  // The balance buys 50 coins for 20 each.
  const balance = { balance: 1000, cost: 20 };
  expect(amountOfShare(0.5, balance, 4)).toBe('25');
  expect(amountOfShare(0, balance, 4)).toBe('');
  expect(['50', '25', '60', ''].map((text) => shareOfAmount(text, balance))).toEqual([1, 0.5, 1, 0]);
  expect(shareOfAmount('5', { balance: 0 })).toBe(0);
});

const trade: SmartTradeForm = {
  symbol: pairForTests('BTC/USDT', { amount: 4 }),
  amount: '2',
  baseAvailable: 2,
  quoteAvailable: 200,
};
const sale: Partial<SmartTradeForm> = {
  smartType: 'smart_trade_sell_only',
  trigger: '120',
  trailingPercent: '5',
};
const purchase: Partial<SmartTradeForm> = { ...sale, smartType: 'smart_trade_buy_only', trigger: '95' };
// The market price is 100.
test.each<[string, Partial<SmartTradeForm>, object]>([
  // Here the amount is in USDT.
  ['at the market price', { amount: '200' }, { buy: '0', amount: '200', profit_stop: '0' }],
  ['at a fixed price', { buy: '100', takeProfit: '110' }, { buy: '100', amount: '2', profit_stop: '110' }],
  // It buys at 100, so the take-profit can be below the limit.
  ['above the market price', { buy: '110', amount: '1', takeProfit: '105' }, { profit_stop: '105' }],
  ['that only sells', sale, { trigger: '120', amount: '2', trailing_percentage: '0.05' }],
  // It buys at up to 95 × 1.05 = 99.75. With a `buy` of "0", the server would treat the amount as dollars.
  ['that only buys', purchase, { buy: '95', trigger: '95', amount: '2' }],
])('builds the request for a smart trade %s', (_what, change, request) => {
  expect(getSmartTradeRequest({ ...trade, ...change }, 100)).toMatchObject(request);
});

// The market price is 100, and the balance 200 USDT.
test.each<[string, Partial<SmartTradeForm>, string]>([
  ['above the balance', { buy: '100.01' }, 'trade_error_balance_not_enough'],
  ['above the balance due to its fee', { buy: '100', feeRate: 0.001 }, 'trade_error_balance_not_enough'],
  [
    'with a take-profit that was already reached',
    { buy: '100', takeProfit: '100' },
    'smart_trade_take_profit_above',
  ],
  [
    'with a take-profit that does not cover the fees',
    // The fees are covered from 99 × 1.001 ÷ 0.999 = 99.2.
    { buy: '99', takeProfit: '99.19', feeRate: 0.001 },
    'bot_profit_below_fees',
  ],
  // The limit is above the price, so it buys at 100.
  [
    'with a stop-loss above the price',
    { buy: '110', amount: '1', stopLoss: '105' },
    'grid_bullish_stop_loss_error_2',
  ],
  ['with too few coins', { ...sale, baseAvailable: 1.9 }, 'trade_error_balance_not_enough'],
  // With a trigger below the price, the coins would be sold immediately.
  ['that sells below the price', { ...sale, trigger: '99' }, 'trailing_trigger_above_price'],
  ['that buys above the price', { ...purchase, trigger: '101' }, 'trailing_trigger_below_price'],
  [
    'with a trailing distance of 100 %',
    { ...sale, trailingPercent: '100' },
    'trade_error_trailing_percent_high',
  ],
  [
    'whose highest price exceeds the balance',
    // 2 × 95.3 × 1.05 is more than 200.
    { ...purchase, trigger: '95.3' },
    'trade_error_balance_not_enough',
  ],
])('rejects a smart trade %s', (_what, change, message) => {
  expect(() => getSmartTradeRequest({ ...trade, ...change }, 100)).toThrow(
    expect.objectContaining({ message }),
  );
});

// The market price is 100.
test.each([
  ['90', '99', '5', false],
  ['95', '99', '5', true],
  // Both are filled at the market price.
  ['', '104', '5', true],
  ['120', '106', '5', false],
  ['90', '99', '', false],
])(
  'bought at "%s", the take-profit %s with a trailing distance of "%s" can lose: %s',
  (buy, takeProfit, trailingPercent, canLose) => {
    expect(canTrailIntoLoss({ buy, takeProfit, trailingPercent }, 100)).toBe(canLose);
  },
);

test('the maximum of the slider leaves enough for the fees of a purchase', () => {
  const cost = smartTradeCost({ ...trade, buy: '100', feeRate: 0.001 });
  // 200 ÷ 100.1.
  expect(amountOfShare(1, { balance: 200, cost }, 4)).toBe('1.998');
});
