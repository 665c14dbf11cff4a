import { CalculateUtils } from '@/futures/account/CalculateUtils';
import type { FuturesPosition } from '@/futures/account/customAsset';
import { useFuturesSymbolTradeInfo } from '@/futures/account/symbolSettings';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { CustomOrderSide, InvestSymbolSide } from '@/order/terms';
import type { PositionToExit } from './PositionToExit';
import { type PositionEntry, priceAtReturn, returnAtPrice } from './returnAtPrice';
import { useExitMarket } from './useExitMarket';

// A `PositionToExit` describes a position for the form of its take-profit and stop-loss, together called exits. The position is
// open, or will be opened by an order that can have exits, too. For one-click positions see `oneClickPositionToExit`.

interface PositionData extends Pick<
  PositionToExit,
  'symbol' | 'latest' | 'prices' | 'liquidation' | 'minStopDistance'
> {
  entry: PositionEntry;
  quantity: Numeric;
}

const positionToExitOf = ({ symbol, entry, quantity, ...marketTerms }: PositionData): PositionToExit => ({
  symbol,
  coin: symbol.quoteDisplay,
  margin: new SafeDecimal(quantity).abs().times(entry.price).div(entry.leverage),
  isLong: entry.isLong,
  openQuantity: new SafeDecimal(quantity).abs(),
  entryPrice: entry.price,
  ...marketTerms,
  returnAt: (price) => returnAtPrice(entry, price),
  priceAt: (rate) => priceAtReturn(entry, rate),
});

/**
 * An open position, except one-click ones. `returnAt` is NaN while the leverage is unknown, but exits can still be set as prices.
 * Undefined if the side is unknown: a stop-loss for a long position would close a short one immediately.
 */
export const useManualPositionToExit = (position: FuturesPosition): PositionToExit | undefined => {
  const symbol = useSymbolWithDefault(position.symbol);
  const { latest, mark, fee, minStopDistance } = useExitMarket(symbol);
  const { avgPrice: price, positionQuantity: quantity, maint_price } = position;
  const hasLeverage = Number(position.leverage) > 0;
  const pairLeverage = useFuturesSymbolTradeInfo(position.symbol, !hasLeverage)?.leverage;
  const leverage = (hasLeverage ? position.leverage : pairLeverage) ?? Number.NaN;
  if (position.position_side === 'unknown') return undefined;
  const isLong = position.position_side === 'LONG';
  return positionToExitOf({
    symbol,
    entry: { isLong, price, leverage, fee },
    quantity,
    latest,
    prices: { LASTPRICE: latest, MARKPRICE: mark },
    liquidation: maint_price,
    minStopDistance,
  });
};

export interface PlannedOrder {
  symbol: string;
  side: CustomOrderSide;
  /** In the unit of `investSide`. */
  quantity: string;
  investSide: InvestSymbolSide;
  leverage: Numeric;
  /** Quantity that closes an opposite position, as it is now. */
  closing?: Numeric;
  /** Limit price. */
  price?: string;
  triggerPrice?: string;
  /** The order is already in the book, so it fills at exactly its limit price. A new order can fill at a better one. */
  isPlaced?: boolean;
  /** Liquidation price of the new position. */
  liquidation: Numeric | undefined;
}

interface Market {
  latest?: string;
  mark?: Numeric;
}

interface OrderMarket extends Market, Pick<PositionToExit, 'symbol' | 'minStopDistance'> {
  /** Taker fee as a fraction of the order value. */
  fee: Numeric;
}

/** Quantity that an order opens at this price, after it has closed an opposite position. */
const openedQuantityOf = (order: PlannedOrder, price: SafeDecimal): SafeDecimal => {
  // 0 means that no price is known. The quantity is then 0, too.
  if (price.isZero()) return price;
  const orderQuantity = CalculateUtils.getTradeQty({
    qty: order.quantity,
    curPrice: price,
    investSide: order.investSide,
    orderSide: order.side,
    leverage: order.leverage,
  }).abs();
  const openedQuantity = orderQuantity.minus(order.closing ?? 0);
  // At present, the order would only close the opposite position. If that is gone when the order fills, all of its quantity opens a
  // new one, which the exits must fit.
  return openedQuantity.greaterThan(0) ? openedQuantity : orderQuantity;
};

/**
 * Market price at the moment when a new order is filled. 0 if unknown. With the market at 100, a purchase with a limit of 110 is
 * filled immediately, at 100. One with a limit of 90 waits until the market has fallen to 90.
 */
const marketPriceAtFill = ({ side, price, triggerPrice }: PlannedOrder, latest?: string): SafeDecimal => {
  // The order is placed when its trigger price is reached, or immediately.
  const marketAtPlacing = triggerPrice || latest;
  const knownPrices = [price, marketAtPlacing]
    .filter((known) => Number(known) > 0)
    .map((known) => known ?? 0);
  if (!knownPrices.length) return new SafeDecimal(0);
  return side === 'BUY' ? SafeDecimal.min(...knownPrices) : SafeDecimal.max(...knownPrices);
};

/** The position that an order will open. Its entry price is estimated: the order may still wait for the market. */
const orderPositionToExit = (
  order: PlannedOrder,
  { symbol, latest, mark, fee, minStopDistance }: OrderMarket,
): PositionToExit => {
  const { side, leverage, liquidation } = order;
  const marketAtFill = marketPriceAtFill(order, latest);
  const isFilledAtLimit = order.isPlaced && Number(order.price) > 0;
  const entryPrice = isFilledAtLimit ? new SafeDecimal(order.price ?? 0) : marketAtFill;
  const quantity = openedQuantityOf(order, entryPrice);
  // The form checks exits against the market prices at the time of the fill. If the order doesn't have to wait for the market, these
  // are the current ones.
  const isFilledNow = marketAtFill.equals(latest ?? 0);
  const prices = isFilledNow
    ? { LASTPRICE: latest, MARKPRICE: mark }
    : { LASTPRICE: marketAtFill, MARKPRICE: marketAtFill };
  return {
    ...positionToExitOf({
      symbol,
      entry: { isLong: side === 'BUY', price: entryPrice, leverage, fee },
      quantity,
      latest,
      prices,
      liquidation,
      minStopDistance,
    }),
    // Cut to the decimals with which the pair is traded.
    openQuantity: quantity.toDecimalPlaces(symbol.amount, SafeDecimal.ROUND_DOWN),
  };
};

/** Returns a function that describes the position that a manual order will open, at current or given prices. */
export const useOrderPositionToExitAt = (order: PlannedOrder): ((at?: Market) => PositionToExit) => {
  const symbol = useSymbolWithDefault(order.symbol);
  const { fee, minStopDistance, ...live } = useExitMarket(symbol);
  return (overrides = {}) =>
    orderPositionToExit(order, { symbol, fee, minStopDistance, ...live, ...overrides });
};

export const useOrderPositionToExit = (order: PlannedOrder): PositionToExit =>
  useOrderPositionToExitAt(order)();
