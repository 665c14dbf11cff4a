import { fractionOf } from '@/bot/create/formNumbers';
import { canTrailIntoLoss } from '@/bot/orders/smartTrade';
import { getMinAmount } from '@/bot/orderSize/limits';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { OrderDraft } from './orderDraft';
import type { OrderType } from './orderTypes';

/** Price for the value and the limits of an order. 0 while it is missing. */
export const orderPriceOf = ({ prices }: OrderType, { price, trigger }: OrderDraft): SafeDecimal =>
  new SafeDecimal(prices.price ? price : trigger);

/** Minimum number of coins. Undefined while a price is missing. */
export const minAmountOf = (orderType: OrderType, draft: OrderDraft, symbol: ExchangeSymbol) => {
  const orderPrice = orderPriceOf(orderType, draft);
  // Trailing stops sell when the price has fallen back from its peak by the trailing distance. At worst, that is below the order's
  // price, and the sale must reach the minimum, too.
  const lowestPrice = orderType.isTrailingStop
    ? orderPrice.times(new SafeDecimal(1).minus(fractionOf(draft.trailing)))
    : orderPrice;
  return lowestPrice.greaterThan(0) ? getMinAmount(symbol, lowestPrice) : undefined;
};

/** Whether trailing can sell the bought coins below their purchase price. */
export const canLoseByTrailing = (
  { side, prices, hasExits, isTrailingStop }: OrderType,
  draft: OrderDraft,
  latest: Numeric,
): boolean => {
  const buyPrice = side === 'buy' && prices.price ? draft.price : '';
  const trailingStart = () => {
    if (hasExits) return draft.takeProfit;
    // Trailing stops follow the price right from the purchase.
    return isTrailingStop ? buyPrice : '';
  };
  return canTrailIntoLoss(
    {
      buy: buyPrice,
      takeProfit: trailingStart(),
      trailingPercent: draft.trailing,
    },
    latest,
  );
};
