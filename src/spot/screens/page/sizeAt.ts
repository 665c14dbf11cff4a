import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { CustomOrderSide } from '@/order/terms';
import { priceWithFee } from '@/spot/orders/fees';

export interface OrderInput {
  side: CustomOrderSide;
  /** `undefined` for market orders. */
  price?: Numeric;
  /** Quantity in the base coin, or value in the quote coin for market purchases. */
  amount: Numeric;
}

/** Quantity and value of an order at its limit price, or else at the latest price. Undefined without a price. */
export const sizeAt = ({ side, price, amount }: OrderInput, latest: Numeric | undefined) => {
  const tradePrice = Number(price ?? latest);
  const enteredAmount = new SafeDecimal(amount);
  if (!(tradePrice > 0)) return undefined;
  const isValue = side === 'BUY' && price === undefined;
  return isValue
    ? { base: enteredAmount.div(tradePrice), quote: enteredAmount }
    : { base: enteredAmount, quote: enteredAmount.times(tradePrice) };
};

/** Quantity that the user can afford, including the fee, which the exchange locks together with the price. 0 without a price. */
export const maxPurchase = (available: Numeric, price: Numeric, feeRate?: Numeric) => {
  const cost = priceWithFee(price, feeRate);
  return cost.greaterThan(0) ? new SafeDecimal(available).div(cost) : new SafeDecimal(0);
};
