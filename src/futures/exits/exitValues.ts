import { roundToPriceDecimals } from '@/futures/pair/gridPrices';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { type Exit, isExitSet } from './exit';
import { exitModes } from './exitModes';
import { type ExitUnitName, exitUnits } from './exitUnits';
import type { PositionToExit } from './PositionToExit';

// The value of a take-profit or stop-loss ("exit") can be a price, a percentage, an amount or a trailing distance. The functions of
// this file convert between the first three. Their common measure is the return: the profit as a fraction of the margin, such as
// 0.1 for 10 %.

/** Returns of take-profits are positive, and those of stop-losses negative. */
const signOf = ({ mode }: Exit) => (exitModes[mode].takesProfit ? 1 : -1);

/** Margin of the part that the exit closes. */
export const marginOf = ({ quantity }: Exit, { margin, openQuantity }: PositionToExit): SafeDecimal =>
  new SafeDecimal(margin).times(
    quantity && Number(openQuantity) ? new SafeDecimal(quantity).div(openQuantity) : 1,
  );

/**
 * Value ÷ return: 100 for percentages, and the margin for amounts. With a margin of 50 USDT, a return of 0.2 is 0.2 × 100 = 20 %, or
 * 0.2 × 50 = 10 USDT. Undefined for prices and trailing exits.
 */
const returnFactorOf = (exit: Exit, position: PositionToExit): SafeDecimal | undefined =>
  exitUnits[exit.by].returnFactor(marginOf(exit, position));

/**
 * Return on the margin as a fraction. Undefined without a value, for trailing exits, and for amounts if the margin is 0. `NaN` if
 * it can't be calculated.
 */
const returnOf = (exit: Exit, position: PositionToExit): SafeDecimal | undefined => {
  const { by, value } = exit;
  if (!isExitSet(exit)) return undefined;
  if (exitUnits[by].isPrice) return position.returnAt(value);
  const factor = returnFactorOf(exit, position);
  if (!factor || factor.lessThanOrEqualTo(0)) return undefined;
  return new SafeDecimal(value).times(signOf(exit)).div(factor);
};

/** Closing price. Empty if the exit has no return (see `returnOf`), "NaN" if it can't be calculated. */
export const exitPriceOf = (exit: Exit, position: PositionToExit): string => {
  if (exitUnits[exit.by].isPrice) return exit.value;
  const rate = returnOf(exit, position);
  return rate ? roundToPriceDecimals(position.priceAt(rate), position.symbol).toFixed() : '';
};

/** Converts an exit to a price, for services that only accept prices. */
export const toPriceExit = (exit: Exit, position: PositionToExit): Exit => ({
  ...exit,
  by: 'price',
  value: exitPriceOf(exit, position),
});

/** Converts the amount of a partial exit to a price, for services that read it as the profit of the whole position. */
export const convertPartAmountToPrice = (exit: Exit, position: PositionToExit): Exit =>
  exitUnits[exit.by].isMoney && exit.quantity !== undefined ? toPriceExit(exit, position) : exit;

/**
 * Limits an exit to the open position, which may have been reduced since. The closing price stays the same, so an amount shrinks
 * with its quantity.
 */
export const limitToOpenPosition = (exit: Exit, position: PositionToExit): Exit => {
  const { by, value, quantity } = exit;
  const openQuantity = new SafeDecimal(position.openQuantity);
  if (!quantity || !openQuantity.greaterThan(0) || !openQuantity.lessThan(quantity)) return exit;
  const reducedValue = () =>
    openQuantity
      .times(value)
      .div(quantity)
      .toDecimalPlaces(exitUnits[by].decimals(position), SafeDecimal.ROUND_HALF_UP);
  return {
    ...exit,
    quantity: openQuantity.toFixed(),
    ...(exitUnits[by].isMoney && isExitSet(exit) && { value: reducedValue().toFixed() }),
  };
};

/** Converts a price to the unit of an exit. */
export const priceInUnit = (exit: Exit, position: PositionToExit, price: Numeric): SafeDecimal => {
  const factor = returnFactorOf(exit, position);
  if (!factor) return new SafeDecimal(price);
  return position.returnAt(price).times(factor).times(signOf(exit));
};

const valueInUnit = (exit: Exit, by: ExitUnitName, position: PositionToExit): string => {
  const { isPrice, isMoney, isTrailing } = exitUnits[by];
  // A price can't be converted to the distance of a trailing exit, so the value stays as it is.
  if (exit.by === by || isTrailing) return exit.value;
  const price = exitPriceOf(exit, position);
  if (isPrice || !Number(price)) return price;
  if (isMoney && marginOf(exit, position).isZero()) return '';
  const rounding = exitModes[exit.mode].takesProfit ? SafeDecimal.ROUND_FLOOR : SafeDecimal.ROUND_CEIL;
  return priceInUnit({ ...exit, by }, position, price)
    .toDecimalPlaces(exitUnits[by].decimals(position), rounding)
    .toFixed();
};

/**
 * Converts the value of an exit to another unit, rounded so that profits never look too high and losses never too low. Empty if
 * it can't be calculated.
 */
export const convertExitValue = (exit: Exit, by: ExitUnitName, position: PositionToExit): string => {
  const converted = valueInUnit(exit, by, position);
  return converted === 'NaN' ? '' : converted;
};

/** Sets the limit of an exit whose limit follows the price that triggers it. */
export const withLimit = (exit: Exit, position: PositionToExit): Exit =>
  exit.isLimitAtTrigger ? { ...exit, limit: convertExitValue(exit, 'price', position) } : exit;

/**
 * Removes the price of an exit, as it doesn't fit after the user has changed the side of the order. The limit isn't removed, as the
 * exit would then close at the market price. Instead, `withLimit` sets it to the next price that triggers the exit.
 */
export const withoutPrices = (exit: Partial<Exit> = {}): Partial<Exit> => ({
  ...exit,
  ...(exit.by && exitUnits[exit.by].isPrice && { value: '' }),
  ...(exit.limit !== undefined && { isLimitAtTrigger: true }),
});

/** The user's profit of an exit: as a fraction of the margin, and in its coin. */
export const exitProfitOf = (exit: Exit, position: PositionToExit) => {
  const [rate, margin] = [returnOf(exit, position), marginOf(exit, position)];
  if (!rate || margin.isZero()) return undefined;
  // Rounded because the return is a quotient: a third of the margin would end in 0.999…
  const amount = rate.times(margin).toDecimalPlaces(10, SafeDecimal.ROUND_HALF_UP);
  const userProfit = position.userProfitOf?.(amount) ?? amount;
  return userProfit.equals(amount) ? { rate, amount } : { rate: userProfit.div(margin), amount: userProfit };
};

/**
 * How far the displayed price turns back before a trailing exit closes, as a fraction. The exit's `value` is the same distance in
 * the traded price.
 */
export const displayedTrailingDistanceOf = (
  { value }: Exit,
  { isInverted, isLong }: PositionToExit,
): SafeDecimal => {
  const tradedDistance = new SafeDecimal(value).div(100);
  if (!isInverted) return tradedDistance;
  // Coin-margined pairs are displayed at 1 ÷ the traded price, so a long position closes when the traded price rises. A rise by
  // 25 % is displayed as a fall by 20 %, as 1 ÷ 1.25 = 0.8.
  if (isLong) return tradedDistance.div(tradedDistance.plus(1));
  // A fall by 20 % is displayed as a rise by 25 %, as 1 ÷ 0.8 = 1.25.
  return tradedDistance.div(new SafeDecimal(1).minus(tradedDistance));
};
