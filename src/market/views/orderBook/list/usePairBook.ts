import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { OrderBook } from '@/market/depth/OrderBook';
import { useOrderBookData } from '@/market/depth/useOrderBookData';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';

interface Options {
  symbol: Pick<ExchangeSymbol, 'base' | 'quote' | 'options'>;
  /** Maximum number of levels per side. */
  limit: number;
  /** Price step by which levels are grouped. */
  tickSize?: number;
  isActive: boolean;
}

/** Milliseconds between updates. */
const updateInterval = 250;

/**
 * Live order book of a pair. The exchange trades coin-margined pairs the other way round than the app displays them, such as
 * USDT/BTC for BTC/USDT, so their books are inverted.
 */
export const usePairBook = ({ symbol, limit, tickSize, isActive }: Options): OrderBook | undefined =>
  useOrderBookData({
    base: symbol.base,
    quote: symbol.quote,
    limit,
    duration: updateInterval,
    tickSize,
    isInverted: symbol.options?.futuresMode === GridFuturesMode.coin_m,
    focused: isActive,
  });
