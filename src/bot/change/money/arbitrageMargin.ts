import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

// Margin of an arbitrage: it holds a coin, is short in the same amount of its perpetual, and earns the funding fees.

/** Fields that begin with `swap` belong to the perpetual. */
export interface ArbitragePosition {
  /** Current margin of the perpetual, including later additions. */
  swapInitMargin: Numeric;
  /** Negative for short positions. */
  swapPosition: Numeric;
  swapOpenPrice: Numeric;
  leverage: Numeric;
  totalFundingFee: Numeric;
  profitWithdrawn: Numeric;
}

/** Margin and unrealized profit at a price of the perpetual, minus the margin that the leverage requires. */
const freeMargin = (position: ArbitragePosition, price: Numeric) => {
  const quantity = new SafeDecimal(position.swapPosition);
  return new SafeDecimal(price)
    .minus(position.swapOpenPrice)
    .times(quantity)
    .plus(position.swapInitMargin)
    .minus(quantity.abs().times(price).div(position.leverage));
};

const wholeAmountOrZero = (amount: SafeDecimal) => {
  if (amount.isNaN()) return 'NaN';
  return amount.greaterThan(0) ? NumberCommonUtils.effectiveDecimal(amount, 0) : '0';
};

/** Maximum withdrawal of margin, rounded down to a whole amount. "NaN" if a value is unknown, "0" without a price. */
export const queryFSAMaxMarginWithDrawn = (position: ArbitragePosition, price: Numeric): string =>
  new SafeDecimal(price).isZero() ? '0' : wholeAmountOrZero(freeMargin(position, price));

/** Maximum withdrawal of profit: the earned funding fees, limited by the free margin. Rounding, "NaN" and "0" are as above. */
export const queryMaxProfitWithDrawn = (position: ArbitragePosition, price: Numeric): string => {
  const earnedFunding = new SafeDecimal(position.totalFundingFee).minus(position.profitWithdrawn);
  return new SafeDecimal(price).isZero()
    ? '0'
    : wholeAmountOrZero(SafeDecimal.min(freeMargin(position, price), earnedFunding));
};

/** Liquidation price after a change of margin; `margin` is the new total. Empty if it can't be liquidated, or if unknown. */
export const calcLiquidatePriceAfterMargin = (
  {
    swapPosition,
    swapOpenPrice,
    swapInitMargin,
    liquidatedPrice,
  }: Pick<ArbitragePosition, 'swapPosition' | 'swapOpenPrice' | 'swapInitMargin'> & {
    liquidatedPrice: Numeric;
  },
  margin: Numeric,
): string => {
  // At the liquidation price, the margin minus the loss is the maintenance margin, a fixed share of the position's value. Therefore,
  // that price is proportional to the entry value minus the margin, and can be scaled without knowing the share.
  const entryValue = new SafeDecimal(swapPosition).times(swapOpenPrice);
  const scaledLiquidationPrice = (totalMargin: Numeric) => entryValue.minus(totalMargin);
  if (scaledLiquidationPrice(swapInitMargin).isZero()) return '';
  const price = scaledLiquidationPrice(margin)
    .div(scaledLiquidationPrice(swapInitMargin))
    .times(liquidatedPrice);
  return price.greaterThan(0) ? price.toFixed() : '';
};
