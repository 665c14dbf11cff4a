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
 * The value that stands for a profit as high as the margin: 100 for percentages, the margin itself for amounts. Undefined for
 * prices and trailing exits.
 */
const fullReturnOf = (exit: Exit, position: PositionToExit): SafeDecimal | undefined =>
  exitUnits[exit.by].fullReturn(marginOf(exit, position));

/**
 * Return on the margin as a fraction. Undefined without a value, for trailing exits, and for amounts if the margin is 0. `NaN` if
 * it can't be calculated.
 */
const returnOf = (exit: Exit, position: PositionToExit): SafeDecimal | undefined => {
  const { by, value } = exit;
  if (!isExitSet(exit)) return undefined;
  if (exitUnits[by].isPrice) return position.returnAt(value);
  const fullReturn = fullReturnOf(exit, position);
  return !fullReturn || fullReturn.lessThanOrEqualTo(0)
    ? undefined
    : new SafeDecimal(value).times(signOf(exit)).div(fullReturn);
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
  const fullReturn = fullReturnOf(exit, position);
  return fullReturn ? position.returnAt(price).times(fullReturn).times(signOf(exit)) : new SafeDecimal(price);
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
 * Distance of a trailing exit as a fraction of the displayed price: how far the price turns back before the exit closes. `value` is
 * the distance in the traded price. Coin-margined pairs display 1 ÷ that price. A long position then closes when the traded price
 * has risen by 25 %, which users see as a fall by 20 %. For a short one, a fall by 20 % is displayed as a rise by 25 %.
 */
export const displayedTurnOf = ({ value }: Exit, { isInverted, isLong }: PositionToExit): SafeDecimal => {
  const turn = new SafeDecimal(value).div(100);
  if (!isInverted) return turn;
  return turn.div(isLong ? turn.plus(1) : new SafeDecimal(1).minus(turn));
};
