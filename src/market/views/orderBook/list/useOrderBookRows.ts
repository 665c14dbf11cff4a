import { usePageActive } from '@/base/activity/usePageActive';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSymbolForFuturesMode } from '../../mode/useSymbolForFuturesMode';
import { orderBookRows } from './orderBookRows';
import { decimalsOfStep } from './priceSteps';
import { readableDecimals } from './readableDecimals';
import { usePairBook } from './usePairBook';
import { useTickSize } from './useTickSize';

/** All that a list of a pair's book shows: its rows, and how their figures are written. */
export const useOrderBookRows = (symbol: ExchangeSymbol, rowCount: number) => {
  const isActive = usePageActive();
  const shown = useSymbolForFuturesMode(symbol, symbol.options?.futuresMode);
  const steps = useTickSize({ symbol: shown, traded: symbol, isActive });
  const book = usePairBook({ symbol, limit: rowCount, tickSize: steps.tickSize, isActive });
  return {
    shown,
    steps,
    book,
    rows: book && orderBookRows(book),
    pricePrecision: decimalsOfStep(steps.tickSize),
    amountPrecision: readableDecimals(shown),
  };
};
