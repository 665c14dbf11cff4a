import { fractionOf } from '@/bot/create/formNumbers';
import { getMinAmount } from '@/bot/orderSize/limits';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { OrderDraft } from './orderDraft';
import type { OrderType } from './orderTypes';

/** Whether the user enters the price at which the order buys or sells. Others trade at the market price. */
const hasPriceField = ({ priceLabel }: OrderType): boolean => priceLabel !== undefined;

/**
 * Price for the value and the limits of an order: the one at which it buys or sells, or else its trigger price. 0 while it is
 * missing, and for market orders.
 */
export const orderPriceOf = (orderType: OrderType, { price, trigger }: OrderDraft): SafeDecimal =>
  new SafeDecimal(hasPriceField(orderType) ? price : trigger);

/** Minimum number of coins. Undefined while a price is missing. */
export const minAmountOf = (orderType: OrderType, draft: OrderDraft, symbol: ExchangeSymbol) => {
  const orderPrice = orderPriceOf(orderType, draft);
  // At a price of 100 and a trailing distance of 2%, the bot can sell at 98, and the sale must still reach the minimum value.
  const lowestPrice =
    orderType.minValueAt === 'lowestSalePrice'
      ? orderPrice.times(new SafeDecimal(1).minus(fractionOf(draft.trailing)))
      : orderPrice;
  return lowestPrice.greaterThan(0) ? getMinAmount(symbol, lowestPrice) : undefined;
};
