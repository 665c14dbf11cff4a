import { usePageActive } from '@/base/activity/usePageActive';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { GridFuturesMode } from '@/market/catalogue/GridFuturesMode';
import { useTicker } from '@/market/ticker/useTicker';
import { parseTickerForFuturesMode } from './parseTickerForFuturesMode';

/** Figures that change more often can't be read. */
const readableGap = 1000;

/** A pair's live ticker as it is shown, which rests while the page can't be seen. */
export const useShownTicker = (
  { base, quote, options }: Pick<ExchangeSymbol, 'base' | 'quote' | 'options'>,
  mode: GridFuturesMode | undefined = options?.futuresMode,
) =>
  parseTickerForFuturesMode({
    ticker: useTicker({ base, quote, isActive: usePageActive(), interval: readableGap }),
    mode,
  });
