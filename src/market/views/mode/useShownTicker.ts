import { usePageActive } from '@/base/activity/usePageActive';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { GridFuturesMode } from '@/market/catalogue/GridFuturesMode';
import { useTicker } from '@/market/ticker/useTicker';
import { parseTickerForFuturesMode } from './parseTickerForFuturesMode';

/** Figures that change more often can't be read, and all rows of a list change in one go. */
const readableGap = 1000;

type Pair = Pick<ExchangeSymbol, 'base' | 'quote' | 'options'>;

/** A pair's live ticker as it is shown, for rows: it stands still while they are not active. */
export const useRowTicker = (
  { base, quote, options }: Pair,
  isActive: boolean,
  mode = options?.futuresMode,
) =>
  parseTickerForFuturesMode({
    ticker: useTicker({ base, quote, isActive, interval: readableGap }),
    mode,
  });

/** The same for pages: it rests while the page can't be seen. */
export const useShownTicker = (symbol: Pair, mode?: GridFuturesMode) =>
  useRowTicker(symbol, usePageActive(), mode);
