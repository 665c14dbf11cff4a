import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';

interface Trade {
  isBuy: boolean;
  /** Of the coin that is given. */
  amount: Numeric;
  price: Numeric;
  /** A part of what is traded; nothing while it isn't known. */
  feeRate: Numeric | undefined;
}

/** What an order at the market brings of the other coin: the fee comes out of what is traded. */
export const receivedAtMarket = ({ isBuy, amount, price, feeRate }: Trade): SafeDecimal => {
  const traded = new SafeDecimal(amount).times(new SafeDecimal(1).minus(orNaN(feeRate)));
  return isBuy ? traded.div(price) : traded.times(price);
};
