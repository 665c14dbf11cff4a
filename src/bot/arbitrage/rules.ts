import { priceWithoutMargin } from '@/futures/pair/liquidationPrice';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { MaintenanceTier } from '../outsideFutures/margin';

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

const wholeOrNone = (amount: SafeDecimal) =>
  amount.greaterThan(0) ? NumberCommonUtils.effectiveDecimal(amount, 0) : '0';

export const queryFSAMaxMarginWithDrawn = (position: ArbitragePosition, price: Numeric): string =>
  new SafeDecimal(price).isZero() ? '0' : wholeOrNone(freeMargin(position, price));

/** The fees that were earned, as far as the position can do without them. */
export const queryMaxProfitWithDrawn = (position: ArbitragePosition, price: Numeric): string => {
  const earned = new SafeDecimal(position.totalFundingFee).minus(position.profitWithdrawn);
  return new SafeDecimal(price).isZero()
    ? '0'
    : wholeOrNone(SafeDecimal.min(freeMargin(position, price), earned));
};

/** Where the perpetual would be closed by force with another margin; empty where it can't be. */
export const calcLiquidatePriceAfterMargin = (
  position: Pick<ArbitragePosition, 'swapPosition' | 'swapOpenPrice'> & { liquidatedPrice: Numeric },
  margin: Numeric,
  tiers: readonly MaintenanceTier[],
  price: Numeric,
): string => {
  const signed = new SafeDecimal(position.swapPosition);
  const quantity = signed.abs();
  const worth = quantity.times(price);
  const tier = tiers
    .toSorted((a, b) => b.value - a.value)
    .find(({ value }) => worth.greaterThanOrEqualTo(value));
  if (!tier || quantity.isZero()) return new SafeDecimal(position.liquidatedPrice).toFixed();
  const closedAt = priceWithoutMargin(
    { quantity, price: position.swapOpenPrice, margin, isLong: signed.greaterThan(0) },
    tier.ratio,
  );
  return closedAt.greaterThan(0) ? closedAt.toFixed() : '';
};

interface Best {
  bid?: Numeric;
  ask?: Numeric;
}

/** What is earned by buying in the first market and selling in the second, or by going back; "--%" while unknown. */
export const priceGapText = (first: Best, second: Best, isOpening = true): string => {
  const [sold, bought] = isOpening ? [second.bid, first.ask] : [second.ask, first.bid];
  const base = new SafeDecimal(isOpening ? bought : sold);
  if (sold === undefined || bought === undefined || base.isZero()) return '--%';
  const gap = new SafeDecimal(sold).minus(bought).div(base);
  return NumberCommonUtils.toPercent(gap.times(100), false, true, 3);
};
