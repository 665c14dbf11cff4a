import { GridStopType } from '@/base/trade/orderTypes';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { StopSellModel } from '@/bot/terms';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { draftOf } from './futuresDraft';
import { futuresGridRequest, type FuturesGridSettings } from './futuresGridRequest';
import { kinds } from './kind';

export const usdtPair = pairForTests('BTC.PERP/USDT');
export const coinMarginedPair = pairForTests('USDT.PERP/BTC', {
  precision: 10,
  options: { futuresMode: GridFuturesMode.coin_m },
});

export const grid: FuturesGridSettings = {
  tab: 'long',
  range: { bottom: '40000', top: '80000', row: '20' },
  gridType: 'arithmetic',
  leverage: 3,
  invest: '100',
  extraMargin: '',
  trigger: '',
};
/** Hedged grids are coin-margined, and can't be liquidated. */
export const hedged = { tab: 'hedging', leverage: 1 } satisfies Partial<FuturesGridSettings>;
/** A hedged grid that never trades, as it shorts all of its coins at once. The server suggests it on the tab for hedged grids. */
export const fullyHedged = {
  ...hedged,
  cateType: 'FULLY_HEDGING',
} satisfies Partial<FuturesGridSettings>;

/** Returns a stop as its sheet does. */
export const stopAt = (price: string, stop_type: GridStopType = GridStopType.price) => ({
  stop_type,
  price,
  lossStopSellModel: StopSellModel.TO_QUOTE,
  profitStopSellModel: StopSellModel.TO_QUOTE,
});

/** Request for `grid` with some changes. */
export const requestWith = (changes: Partial<FuturesGridSettings>, symbol = usdtPair, price = '50000') =>
  futuresGridRequest('future_grid_v4', { ...grid, ...changes }, symbol, price);

/** The bot that the server creates from a request. */
export const createdBot = (request: Record<string, unknown>, symbol: ExchangeSymbol): ExchangeOrder => {
  const order = convertToExchangeOrder({
    hm_order_id: '1',
    hm_order_type: 'future_grid_v4',
    base: symbol.base,
    quote: symbol.quote,
    status: 'closed',
    hm_order_data: { ...request, condition_triggered: false },
  });
  if (!order) throw new Error('This is no futures grid');
  return order;
};

/** Initial values of the form with the key `key`, if it is opened to create a bot again. */
export const draftFrom = (order: ExchangeOrder, symbol: ExchangeSymbol, key = 'future_grid_v4') => {
  const kind = kinds.find((candidate) => candidate.key === key);
  if (!kind) throw new Error('There is no such kind');
  return draftOf({ kind, symbol, params: {}, seed: { order } });
};
