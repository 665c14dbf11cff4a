import { firstValueFrom } from 'rxjs';
import { beforeEach } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { latestOf } from '@/bot/change/changesForTests';
import { transferProfit } from '@/bot/change/money/fundRequests';
import { createOrder, type OrderRequest } from '@/bot/create/createOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { querySymbolTicker } from '@/market/ticker/askTickers';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import type { Data } from '@/network/answer/fields';

// For tests of the sheets that change running bots: a sandbox, and functions that create bots in it.

// A fixed start time gives the same prices in each run.
export const { simulate } = exchangeForTests({ startTime: Date.UTC(2026, 5, 1) });

// `amount`: decimals of amounts.
const pairs = ['BTC.PERP', 'ETH', 'BTC'].map((base) => pairForTests(`${base}/USDT`, { amount: 6 }));
let latestBitcoinPrice = 0;
export const bitcoinPrice = () => latestBitcoinPrice;
/** Returns the latest price of bitcoin times this factor. */
export const priceAt = (factor: number) => String(Math.round(latestBitcoinPrice * factor));
const readPrices = async () => {
  for (const { base: b, quote: q } of pairs) {
    const price = await firstValueFrom(querySymbolTicker(b, q));
    if (b === 'BTC') latestBitcoinPrice = price;
    // Ticker in the format of the server: `b` and `q` are the pair, `p` is the price, `u` the price in dollars, `c` the change.
    getTickerSocket().handleTickerData([{ e: 'velkor.v2', b, q, p: price, u: price, c: 0 }]);
  }
};
/** Changes the price of bitcoin, and lets the exchange act. */
export const movePrice = async (factor: number) => {
  await simulate('price', { coin: 'BTC', factor });
  await simulate('clock', { shift: 3000 });
  await readPrices();
};
beforeEach(async () => {
  SymbolDataProvider.data$.next({
    ...SymbolDataProvider.data$.value,
    allSymbols: pairs,
    symbolMap: new Map(pairs.map((pair) => [pair.symbol, pair])),
  });
  await readPrices();
});

const create = async (request: OrderRequest) => {
  const { orderId: id = '', orderType } = await firstValueFrom(createOrder(request));
  return latestOf({ id, orderType });
};
const spot = { base: 'BTC', quote: 'USDT' };
const perpetual = { base: 'BTC.PERP', quote: 'USDT' };
const range = () => ({ top: priceAt(1.2), bottom: priceAt(0.8), row: 20, grid_type: 'geometric' });

export const futuresGrid = (trend: 'long' | 'no_trend', extraFields?: Data) =>
  create({
    gridProParam: {
      type: 'future_grid_v4',
      ...perpetual,
      ...range(),
      trend,
      leverage: '2',
      quote_investment: '500',
      ...extraFields,
    },
  });

export const spotGrid = (extraFields?: Data) =>
  create({
    gridProParam: {
      type: 'grid_v5',
      ...spot,
      ...range(),
      trend: 'long',
      earn_coin: 'USDT',
      base_total_investment: '0',
      quote_total_investment: '500',
      ...extraFields,
    },
  });

/** A long and a short futures grid. */
export const hedge = () => {
  const side = { ...perpetual, ...range(), leverage: '2', quote_investment: '300' };
  return create({
    gridProParam: {
      type: 'future_hedge_grid',
      ...perpetual,
      long: { ...side, trend: 'long' },
      short: { ...side, trend: 'short' },
    },
  });
};

/** Purchases each time the price has fallen by 20%, and a take-profit of 90%. */
const ladder = { price_scale_type: 'percentage', price_scale_param: '0.2', take_profit_ratio: '0.9' };
export const martingale = (extraFields?: Data) =>
  create({
    gridProParam: {
      type: 'martingale',
      quote: 'USDT',
      total_invest: '500',
      coins: [{ base: 'BTC', ...ladder, safety_orders: 1, volume_scale: '1', ...extraFields }],
    },
  });

export const transferInvestment = (
  { id, orderType }: ExchangeOrder,
  direction: 'in' | 'out',
  amount: string,
) => firstValueFrom(transferProfit(orderType, id, { type: 'investment', direction, amount, coin: 'USDT' }));

/** For changes whose outcome isn't reported to the user. */
export const withoutReport = () => {};
/** Replaces the validation of a new stop. */
export const noProblem = () => undefined;
