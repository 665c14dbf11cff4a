import { fractionOf } from '@/bot/create/formNumbers';
import { canTrailIntoLoss } from '@/bot/orders/smartTrade';
import { getMinAmount } from '@/bot/orderSize/limits';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { OrderDraft } from './orderDraft';
import type { OrderType } from './orderTypes';

/**
 * Price for the value and the limits of an order: the one at which it buys or sells, or else its trigger price. 0 while it is
 * missing, and for market orders.
 */
export const orderPriceOf = ({ priceLabel }: OrderType, { price, trigger }: OrderDraft): SafeDecimal =>
  new SafeDecimal(priceLabel ? price : trigger);

/** Minimum number of coins. Undefined while a price is missing. */
export const minAmountOf = (orderType: OrderType, draft: OrderDraft, symbol: ExchangeSymbol) => {
  const orderPrice = orderPriceOf(orderType, draft);
  // At a price of 100 and a trailing distance of 2%, the bot can sell at 98, and the sale must still reach the minimum value.
  const lowestPrice = orderType.canSellBelowPrice
    ? orderPrice.times(new SafeDecimal(1).minus(fractionOf(draft.trailing)))
    : orderPrice;
  return lowestPrice.greaterThan(0) ? getMinAmount(symbol, lowestPrice) : undefined;
};

/**
 * Whether the bot can sell the coins that it has bought below their purchase price, as it waits until the price has fallen by the
 * trailing distance.
 */
export const canLoseByTrailing = (
  { priceLabel, trailsFrom }: OrderType,
  draft: OrderDraft,
  latest: Numeric,
): boolean => {
  if (!trailsFrom) return false;
  // Empty for market orders, which buy at the latest price.
  const buyPrice = priceLabel ? draft.price : '';
  return canTrailIntoLoss(
    { buy: buyPrice, takeProfit: draft[trailsFrom], trailingPercent: draft.trailing },
    latest,
  );
};
