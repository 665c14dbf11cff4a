import { isClosingOnly, orderFigures } from '@/futures/open/manual/orderFigures';
import { termsWithoutOrder } from '@/futures/open/manual/termsWithoutOrder';
import { useTradeTerms } from '@/futures/open/useFutureTradeParams';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import type { WithoutUnknowns } from '@/order/terms';
import type { CustomFuturesOrder } from './customOrders';

/**
 * Liquidation price of the position after an open limit order is filled. Undefined while loading, and for orders that only close a
 * position.
 */
export const useOrderLiquidation = (order: WithoutUnknowns<CustomFuturesOrder>): SafeDecimal | undefined => {
  const { side, type: orderType, qty, filled, price } = order;
  const symbol = useSymbolWithDefault(order.symbol);
  const terms = useTradeTerms(order.symbol);
  // The filled part already belongs to the position.
  const quantity = new SafeDecimal(qty).minus(filled);
  const tradePrice = new SafeDecimal(orNaN(price));
  if (!terms) return undefined;
  // An order that is already in the book pays the maker fee.
  const pending = { symbol, side, orderType, feeType: 'maker', quantity, tradePrice } as const;
  // The account's available balance excludes the margin reserved for this order. Add it back, as the order will use it when filled.
  const figures = orderFigures(pending, termsWithoutOrder(pending, terms));
  return isClosingOnly(figures) ? undefined : figures.liquidationPrice;
};
