import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { ExchangeSymbolType } from '@/network/edition/edition';

/** Used if the user has not selected a pair, or if it no longer exists. */
export const defaultSymbol: ExchangeSymbol = {
  symbol: 'BTC/USDT',
  base: 'BTC',
  quote: 'USDT',
  baseDisplay: 'BTC',
  quoteDisplay: 'USDT',
  precision: 2,
  amount: 6,
  precisionCost: 2,
  symbolType: ExchangeSymbolType.spot,
  isSpot: true,
  originData: {},
};

export const defaultFutureSymbol: ExchangeSymbol = {
  ...defaultSymbol,
  symbol: 'BTC.PERP/USDT',
  base: 'BTC.PERP',
  symbolType: ExchangeSymbolType.future_perpetual,
  isSpot: false,
  options: { futuresMode: GridFuturesMode.normal },
};

/**
 * Displayed as BTC/USDT (see `displayedPairOf`), but traded inverted, as in all fields here: BTC is the margin, and quantities
 * are whole dollars.
 */
export const defaultFutureCoinSymbol: ExchangeSymbol = {
  ...defaultFutureSymbol,
  symbol: 'USDT.PERP/BTC',
  base: 'USDT.PERP',
  quote: 'BTC',
  baseDisplay: 'USDT',
  quoteDisplay: 'BTC',
  precision: 12,
  amount: 0,
  precisionCost: 8,
  options: { futuresMode: GridFuturesMode.coin_m },
};
