import type { TypedOrder } from '@/futures/open/manual/calculateForm';
import type { BookLevel } from '@/futures/terms/bookLevel';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { CustomOrderType } from '@/order/terms';
import { type EnteredFields, priceFieldsOf } from './orderEntry';

/** Trigger and split orders are calculated as limit orders, as they have their own price: see `priceOf`. */
const orderTypeOf = ({ kind, isPostOnly, investSide }: EnteredFields): CustomOrderType => {
  // `MARKET_QTY` takes a quantity, `MARKET` a value.
  if (kind === 'market') return investSide === 'base' ? 'MARKET_QTY' : 'MARKET';
  return kind === 'limit' && isPostOnly ? 'POST' : 'LIMIT';
};

/** Price for the calculation. Undefined for market orders, which have none. */
const priceOf = ({ kind, isThenLimit, price, triggerPrice, high }: EnteredFields): string | undefined => {
  if (kind === 'market') return undefined;
  if (kind === 'grid') return high;
  return kind === 'trigger' && !isThenLimit ? triggerPrice : price;
};

/** Whether the order's price is still the one suggested by the order book. */
const isSuggested = ({ kind, isThenLimit, chosenPrices }: EnteredFields): boolean => {
  if (kind !== 'limit' && kind !== 'trigger') return false;
  // The last field is the price at which the order trades.
  const field = priceFieldsOf({ kind, isThenLimit }).at(-1);
  return field !== undefined && !chosenPrices.includes(field);
};

/**
 * Converts the fields of the form into an order whose margin, fees and liquidation price can be calculated. A trigger order is
 * calculated at its later trade price, and a split order at its highest price.
 */
export const typedOrderOf = (
  entry: EnteredFields,
  symbol: ExchangeSymbol,
  level?: BookLevel,
): TypedOrder => ({
  symbol,
  orderType: orderTypeOf(entry),
  side: entry.side,
  reduceOnly: entry.isClosing,
  amount: entry.amount,
  investSide: entry.investSide,
  price: priceOf(entry),
  isPriceSuggested: isSuggested(entry),
  isTrigger: entry.kind === 'trigger',
  level,
});

/** The first price of the range that the market reaches. Exits are active from there. */
export const firstPriceOf = ({ side, low, high }: EnteredFields): string => (side === 'BUY' ? high : low);
