import { useOrderBookData } from '@/market/depth/useOrderBookData';
import {
  isNumber,
  type OrderSide,
  slippageOf,
  tradePriceRange,
  type TradePriceRange,
} from './tradePriceRange';

/** Maximum number of levels that the server provides. */
const depth = 150;
/** Milliseconds between updates. */
const updateInterval = 500;

interface Order {
  symbolInfo?: { base: string; quote: string };
  side: OrderSide;
  /** Value in the quote coin for buys, quantity in the base coin for sells. */
  tradeValue?: string;
  /** Updates with the order book only while true. */
  isActive?: boolean;
}

/** Prices that a market order would currently get. Undefined while the order or the book is missing. */
export const useTradePriceRange = ({
  symbolInfo,
  side,
  tradeValue,
  isActive = true,
}: Order): TradePriceRange | undefined => {
  const { base = '', quote = '' } = symbolInfo ?? {};
  const book = useOrderBookData({ base, quote, limit: depth, duration: updateInterval, focused: isActive });
  return book && isNumber(tradeValue) ? tradePriceRange(book, side, tradeValue) : undefined;
};

interface Slippage {
  /** Slippage as a fraction. */
  value?: string;
  /** Total quantities in the base coin. Only the side that fills the order is set: the asks for buys, the bids for sells. */
  totalAsksVolume?: string;
  totalBidsQuantity?: string;
}

/** Estimated slippage of a market order as a fraction, and the total quantity on the side of the book that it uses. */
export const useTradeSlippage = (order: Order): Slippage => {
  const range = useTradePriceRange(order);
  if (!range) return {};
  const value = slippageOf(order.side, range);
  const { totalAsksVolume, totalBidsQuantity } = range;
  return order.side === 'buy' ? { value, totalAsksVolume } : { value, totalBidsQuantity };
};
