import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { OrderBook } from '@/market/depth/OrderBook';
import { useOrderBookData } from '@/market/depth/useOrderBookData';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';

interface Asked {
  symbol: Pick<ExchangeSymbol, 'base' | 'quote' | 'options'>;
  /** How many levels a side has at most. */
  limit: number;
  tickSize?: number;
  isActive: boolean;
}

/** Figures that change more often can't be read. */
const readableGap = 250;

/** A pair's live order book by the prices that users see. */
export const usePairBook = ({ symbol, limit, tickSize, isActive }: Asked): OrderBook | undefined =>
  useOrderBookData({
    base: symbol.base,
    quote: symbol.quote,
    limit,
    duration: readableGap,
    tickSize,
    isInverted: symbol.options?.futuresMode === GridFuturesMode.coin_m,
    focused: isActive,
  });
