import { usePageActive } from '@/base/activity/usePageActive';
import { useSlice } from '@/base/store/useSlice';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { FuturePrice, futurePriceType } from '@/market/chart/futurePriceType';
import { parsePriceForMode } from '@/market/coinMargined/parsePriceForMode';
import { useSymbolForFuturesMode } from '@/market/coinMargined/useSymbolForFuturesMode';
import { useFuturesIndex } from './useFuturesIndex';

/**
 * `isSelected`: the user has selected mark prices for the chart of a perpetual. `markPrice`: the displayed mark price in that case,
 * undefined while loading.
 */
export const useChartMarkPrice = (symbol: ExchangeSymbol) => {
  const { base, quote, options, isSpot = true } = symbol;
  const isSelected = useSlice(futurePriceType) === FuturePrice.mark_price && !isSpot;
  const index = useFuturesIndex({ base, quote, isActive: usePageActive() && isSelected });
  const displayedPair = useSymbolForFuturesMode(symbol, options?.futuresMode);
  const markPrice = index && Number(parsePriceForMode(index.mark_price, displayedPair, options?.futuresMode));
  return { isSelected, markPrice: isSelected && markPrice ? markPrice : undefined };
};
