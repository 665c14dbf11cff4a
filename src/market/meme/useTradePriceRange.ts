import { useOrderBookData } from '@/market/depth/useOrderBookData';
import {
  isNumber,
  type OrderSide,
  slippageOf,
  tradePriceRange,
  type TradePriceRange,
} from './tradePriceRange';

/** The deepest book that the exchange shows of a pair. */
const depth = 150;
/** Milliseconds. Figures that change more often can't be read. */
const readableGap = 500;

interface Order {
  symbolInfo?: { base: string; quote: string };
  side: OrderSide;
  /** The quote coins that a buy spends, or the base coins that a sell gives. */
  tradeValue?: string;
  /** Follows the order book only while this is true. */
  isActive?: boolean;
}

/** The prices that a market order would find now; nothing while the order or the book is not known. */
export const useTradePriceRange = ({
  symbolInfo,
  side,
  tradeValue,
  isActive = true,
}: Order): TradePriceRange | undefined => {
  const { base = '', quote = '' } = symbolInfo ?? {};
  const book = useOrderBookData({ base, quote, limit: depth, duration: readableGap, focused: isActive });
  return book && isNumber(tradeValue) ? tradePriceRange(book, side, tradeValue) : undefined;
};

interface Slippage {
  value?: string;
  totalAsksVolume?: string;
  totalBidsQuantity?: string;
}

/** How far a market order would move the price, as a fraction, and how much waits on the side that it takes from. */
export const useTradeSlippage = (order: Order): Slippage => {
  const range = useTradePriceRange(order);
  if (!range) return {};
  const value = slippageOf(order.side, range);
  const { totalAsksVolume, totalBidsQuantity } = range;
  return order.side === 'buy' ? { value, totalAsksVolume } : { value, totalBidsQuantity };
};
