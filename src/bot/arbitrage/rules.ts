import { priceWithoutMargin } from '@/futures/pair/liquidationPrice';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { isPositive } from '../isPositive';
import type { LimitedPair } from '../orderSize/limits';
import type { MaintenanceTier } from '../outsideFutures/margin';

// A bot that holds a coin, and has sold as much of its perpetual: it lives on the funding fees.

/** The least value of an order of the perpetual, in the quote coin. */
const leastPerpetualOrder = 5;
const room = 1.2;
const { ROUND_CEIL } = SafeDecimal;
const greatest = (...values: (Numeric | undefined)[]) =>
  SafeDecimal.max(...values.map((value) => new SafeDecimal(value)));

interface Prices {
  spot: Numeric;
  perpetual: Numeric;
}

/** Empty until both prices are known. */
export const queryMinInvest = (
  spot: LimitedPair,
  perpetual: LimitedPair,
  prices: Prices,
  leverage: Numeric,
  floor?: Numeric,
): string => {
  const { spot: spotPrice, perpetual: price } = prices;
  if (![spotPrice, price, leverage].every(isPositive)) return '';
  const leastCoins = greatest(spot.limit?.amount?.min, spot.limit?.dumping?.min);
  const spotPart = greatest(leastCoins.times(spotPrice).times(room), spot.limit?.cost?.min);
  const order = new SafeDecimal(leastPerpetualOrder).div(price).toDecimalPlaces(perpetual.amount, ROUND_CEIL);
  const perpetualPart = greatest(
    new SafeDecimal(perpetual.limit?.dumping?.min).times(price),
    // In the quote coin already.
    perpetual.limit?.spending?.min,
    order.times(price),
  ).times(room);
  // Both legs are equally large; the perpetual one only needs its margin.
  const both = new SafeDecimal(1).div(leverage).plus(1);
  return NumberCommonUtils.formatterDecimalToStr(
    greatest(spotPart.times(both), perpetualPart.times(both), floor),
    Math.min(spot.precision, perpetual.precision),
    ROUND_CEIL,
  );
};

export const queryMinAmount = (spot: LimitedPair, perpetual: LimitedPair, price: Numeric): string => {
  const exact = new SafeDecimal(price);
  const byCost = exact.isZero() ? exact : new SafeDecimal(spot.limit?.cost?.min).div(exact).times(room);
  const least = greatest(byCost, spot.limit?.amount?.min, perpetual.limit?.dumping?.min).times(2);
  return NumberCommonUtils.formatterDecimalToStr(least, Math.min(spot.amount, perpetual.amount), ROUND_CEIL);
};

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

/** The price at which the position is next made smaller, so that it isn't closed by force. */
export const nextReducePositionPrice = (position?: ArbitragePosition): string => {
  const quantity = new SafeDecimal(position?.swapPosition).abs();
  if (!position || quantity.isZero()) return '0';
  const more = new SafeDecimal(position.leverage).plus(1);
  return new SafeDecimal(position.swapInitMargin)
    .div(quantity)
    .plus(position.swapOpenPrice)
    .times(more)
    .div(more.plus(1))
    .toFixed();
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
