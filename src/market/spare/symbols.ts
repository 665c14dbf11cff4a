// Spare: functions for pairs that belong to the interface of this area, but that no page uses at present. Pages find pairs with
// `SymbolDataProvider` and `useSymbolWithDefault`.

import { useSyncExternalStore } from 'react';
import type { ExchangeSymbol, SymbolMap } from '@/market/catalogue/ExchangeSymbol';
import { data$, follow } from '@/market/catalogue/useSymbols';
import { coinMarginedSuffix } from '@/market/coinMargined/coinMarginedSymbols';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { selectFuturesPair } from '@/market/selection/changeFutureSymbolInfo';
import { MarketContextHolder } from '@/market/selection/MarketContextHolder';
import { futureCoinSymbolInfo, futureUsdtSymbolInfo } from '@/market/selection/selectedSymbols';

/** Pairs of the spot market by key. Renders again when any of them changes. */
export const useSpotSymbolData = (): { symbolMap: SymbolMap } => {
  const { map: symbolMap } = useSyncExternalStore(follow, () => data$.getValue().spotSymbolData);
  return { symbolMap };
};

/** Finds a pair by its coins in the given part of the catalogue. */
export const getSymbolData = (
  base: string,
  quote: string,
  { symbolMap }: { symbolMap: SymbolMap },
): ExchangeSymbol | undefined => symbolMap.get(`${base}/${quote}`);

/** Pairs by which a coin can be priced or traded, in order of preference. */
export const getCommonSymbols = (coin: string): string[] => [
  `${coin}/USDT`,
  `${coin}/BTC`,
  `${coin}/ETH`,
  `BTC/${coin}`,
  `BTC.PERP/${coin}`,
];

/** Key of a futures pair, with a suffix if it is coin-margined. */
export const symbolInfoTransToCMSymbolString = (symbol: ExchangeSymbol): string =>
  symbol.symbol + (SymbolUtils.isFuturesCMSymbol(symbol) ? coinMarginedSuffix : '');

/** Selects the pair that was last selected on the coin-margined or the USDT-margined futures tab. */
export const syncFutureTabSymbolInfoToBotFutureSymbolInfo = (isCoinMargined: boolean) => {
  const lastPair = isCoinMargined ? futureCoinSymbolInfo.read() : futureUsdtSymbolInfo.read();
  if (!lastPair) return;
  const storedKey = isCoinMargined ? lastPair.symbol + coinMarginedSuffix : lastPair.symbol;
  selectFuturesPair(lastPair, storedKey);
};

/** See `MarketContextHolder.context`. */
export const getMarketContext = () => MarketContextHolder.context;
