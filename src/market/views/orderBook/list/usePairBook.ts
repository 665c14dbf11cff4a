import { GridFuturesMode } from '@/market/catalogue/GridFuturesMode';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { mapToOrderBookArrayWithGroup } from '@/market/depth/mapToOrderBookArrayWithGroup';
import type { OrderBook, OrderBookLevel } from '@/market/depth/OrderBook';
import { useOrderBookData } from '@/market/depth/useOrderBookData';

const invertLevel = ({ price, quantity }: OrderBookLevel): OrderBookLevel => {
  const coins = quantity * price;
  return { price: 1 / price, quantity: coins, volume: coins };
};

/**
 * The book of a coin-margined pair as its users read it: each price is 1 ÷ its own, and who buys the one coin sells the
 * other.
 */
export const invertBook = ({ bids, asks }: OrderBook): OrderBook => ({
  bids: asks.map(invertLevel),
  asks: bids.map(invertLevel),
});

interface Asked {
  symbol: Pick<ExchangeSymbol, 'base' | 'quote' | 'options'>;
  /** How many levels a side has at most. */
  limit: number;
  tickSize?: number;
  isActive: boolean;
}

/** So many levels fill the groups of a turned book. */
const invertedDepth = 500;
/** Figures that change more often can't be read. */
const readableGap = 250;

/** A pair's live order book by the prices that users see. */
export const usePairBook = ({ symbol, limit, tickSize, isActive }: Asked): OrderBook | undefined => {
  const { base, quote, options } = symbol;
  const isInverted = options?.futuresMode === GridFuturesMode.coin_m;
  const book = useOrderBookData({
    base,
    quote,
    focused: isActive,
    duration: readableGap,
    limit: isInverted ? invertedDepth : limit,
    // The steps of a turned book are not those of its own prices.
    tickSize: isInverted ? undefined : tickSize,
  });
  return book && isInverted ? mapToOrderBookArrayWithGroup(invertBook(book), tickSize, limit) : book;
};
