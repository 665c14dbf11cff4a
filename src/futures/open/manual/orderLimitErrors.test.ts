import { expect, test } from 'vitest';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { getTradeErrorInfo } from './orderLimitErrors';

setDependenciesForTests('http://127.0.0.1');

const symbol = pairForTests('BTC.PERP/USDT', { amount: 4 });

/**
 * The balance covers 10 coins, a single order can have 8, and the position can be worth 500 USDT. Error texts state the values of
 * `…Display`, which are in the unit of the form.
 */
const limits = {
  tradeCanBuy: 10,
  tradeCanBuyDisplay: 10,
  maxTradeLimit: 8,
  maxTradeLimitDisplay: 8,
  maxNotionLimit: 500,
};
test.each([
  [11, limits, 'TRADE_FUTURES_AVAILABLE_NOT_ENOUGH_BY_BASE', 'INSUFFICIENT_BALANCE'],
  [
    1,
    { ...limits, tradeCanBuy: 0, tradeCanBuyDisplay: 0 },
    'TRADE_CHANGED_LEVERAGED_LOW_MARGIN',
    'INSUFFICIENT_BALANCE',
  ],
  [9, limits, 'TRADE_QTY_HIGH_THAN_MAX_BY_BASE', 'MAX_AMOUNT'],
  [8, limits, 'TRADE_NOTIONAL_EXCEED_BASE', 'MAX_NOTIONAL'],
])('an amount of %s exceeds a limit: %j', (curQty, given, code, limitType) => {
  // With this order, the position would be worth 501 USDT.
  const typed = { symbolInfo: symbol, investSide: 'base', esNotional: 501 } as const;
  expect(getTradeErrorInfo({ ...typed, curQty, limits: given })).toMatchObject({ code, limitType });
  // Amounts and values equal to the limits are accepted.
  expect(getTradeErrorInfo({ ...typed, curQty: 8, limits, esNotional: 500 })).toBeUndefined();
  // Maximum values divided by a price can have endless decimals.
  expect(
    getTradeErrorInfo({ ...typed, curQty: 9, limits: { ...limits, maxTradeLimitDisplay: 16.66668 } }),
  ).toMatchObject({ data: { max: '16.6666 BTC' } });
});
