import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

// A bot that holds a coin, and has sold as much of its perpetual: it lives on the funding fees.

export interface ArbitragePosition {
  swapInitMargin: Numeric;
  /** Below 0 for what was sold. */
  swapPosition: Numeric;
  swapOpenPrice: Numeric;
  leverage: Numeric;
  totalFundingFee: Numeric;
  profitWithdrawn: Numeric;
}

const freeMargin = (position: ArbitragePosition, price: Numeric) => {
  const quantity = new SafeDecimal(position.swapPosition);
  return new SafeDecimal(price)
    .minus(position.swapOpenPrice)
    .times(quantity)
    .plus(position.swapInitMargin)
    .minus(quantity.abs().times(price).div(position.leverage));
};

const wholeOrNone = (amount: SafeDecimal) => {
  if (amount.isNaN()) return 'NaN';
  return amount.greaterThan(0) ? NumberCommonUtils.effectiveDecimal(amount, 0) : '0';
};

export const queryFSAMaxMarginWithDrawn = (position: ArbitragePosition, price: Numeric): string =>
  new SafeDecimal(price).isZero() ? '0' : wholeOrNone(freeMargin(position, price));

/** The fees that were earned, as far as the position can do without them. */
export const queryMaxProfitWithDrawn = (position: ArbitragePosition, price: Numeric): string => {
  const earned = new SafeDecimal(position.totalFundingFee).minus(position.profitWithdrawn);
  return new SafeDecimal(price).isZero()
    ? '0'
    : wholeOrNone(SafeDecimal.min(freeMargin(position, price), earned));
};

/**
 * Where the perpetual would be closed by force with another margin; empty where it can't be, or isn't known. The server's
 * own price tells how much has to be left of the position, which other money changes nothing about.
 */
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
  const paid = new SafeDecimal(swapPosition).times(swapOpenPrice);
  const lasts = (assets: Numeric) => paid.minus(assets);
  if (lasts(swapInitMargin).isZero()) return '';
  const price = lasts(margin).div(lasts(swapInitMargin)).times(liquidatedPrice);
  return price.greaterThan(0) ? price.toFixed() : '';
};
