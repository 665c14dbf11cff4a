import { useSyncExternalStore } from 'react';
import type { ExchangeSymbol, SymbolMap } from '@/market/catalogue/ExchangeSymbol';
import { data$, follow } from '@/market/catalogue/useSymbols';
import { coinMarginedMark } from '@/market/coinMargined/coinMarginedSymbols';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { select } from '@/market/selection/changeFutureSymbolInfo';
import { MarketContextHolder } from '@/market/selection/MarketContextHolder';
import { futureCoinSymbolInfo, futureUsdtSymbolInfo } from '@/market/selection/selectedSymbols';

// Spare: other ways to find a pair. Pages use `SymbolDataProvider` and `useSymbolWithDefault`.

/** The spot market's pairs by key. The view is drawn again when any of them changes. */
export const useSpotSymbolData = (): { symbolMap: SymbolMap } => {
  const { map: symbolMap } = useSyncExternalStore(follow, () => data$.getValue().spotSymbolData);
  return { symbolMap };
};

/** The pair of two coins in a part of the catalogue that a view already has. */
export const getSymbolData = (
  base: string,
  quote: string,
  { symbolMap }: { symbolMap: SymbolMap },
): ExchangeSymbol | undefined => symbolMap.get(`${base}/${quote}`);

/** The pairs by which a coin can be priced or traded, the best first. */
export const getCommonSymbols = (coin: string): string[] => [
  `${coin}/USDT`,
  `${coin}/BTC`,
  `${coin}/ETH`,
  `BTC/${coin}`,
  `BTC.PERP/${coin}`,
];

/** The text that means a futures pair in its own margin form. */
export const symbolInfoTransToCMSymbolString = (symbol: ExchangeSymbol): string =>
  symbol.symbol + (SymbolUtils.isFuturesCMSymbol(symbol) ? coinMarginedMark : '');

/** Selects the last pair of a futures tab: of the coin-margined one, or of the one whose margin is USDT. */
export const syncFutureTabSymbolInfoToBotFutureSymbolInfo = (isCoinMargined: boolean) => {
  const symbolInfo = (isCoinMargined ? futureCoinSymbolInfo : futureUsdtSymbolInfo).read();
  if (symbolInfo) select(symbolInfo, symbolInfo.symbol + (isCoinMargined ? coinMarginedMark : ''));
};

export const getMarketContext = () => MarketContextHolder.context;
