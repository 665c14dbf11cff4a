import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';

interface MarketOrder {
  isBuy: boolean;
  /** In the coin that the user pays with. */
  amount: Numeric;
  price: Numeric;
  /** As a fraction. Undefined while loading. */
  feeRate: Numeric | undefined;
}

/** Amount that a market order pays out in the other coin, after the fee. `NaN` while the fee rate is unknown. */
export const marketOrderPayout = ({ isBuy, amount, price, feeRate }: MarketOrder): SafeDecimal => {
  const amountAfterFee = new SafeDecimal(amount).times(new SafeDecimal(1).minus(orNaN(feeRate)));
  return isBuy ? amountAfterFee.div(price) : amountAfterFee.times(price);
};
