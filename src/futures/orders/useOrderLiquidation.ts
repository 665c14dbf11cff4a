import { orderFigures } from '@/futures/open/byHand/orderFigures';
import { useTradeTerms } from '@/futures/open/useFutureTradeParams';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import type { WithoutUnknowns } from '@/order/terms';
import type { CustomFuturesOrder } from './customOrders';

/** Where the position that an open limit order leads to would be liquidated; nothing until that is known. */
export const useOrderLiquidation = (order: WithoutUnknowns<CustomFuturesOrder>): SafeDecimal | undefined => {
  const { side, type: orderType, qty, filled, price } = order;
  const symbol = useSymbolWithDefault(order.symbol);
  const { terms } = useTradeTerms(order.symbol, true);
  // What has filled stands in the position already.
  const quantity = new SafeDecimal(qty).minus(filled);
  const tradePrice = new SafeDecimal(orNaN(price));
  return (
    terms &&
    orderFigures({ symbol, side, orderType, pays: 'maker', quantity, tradePrice }, terms).liquidationPrice
  );
};
