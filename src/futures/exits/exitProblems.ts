import { $stn } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import {
  type ExitMode,
  type Exit,
  type PositionToExit,
  isExitSet,
  isLockingProfit,
  exitPriceOf,
  priceInUnit,
} from './exit';
import { exitModes } from './exitModes';
import { exitUnits } from './exitUnits';

type LiquidationCheck = Pick<PositionToExit, 'liquidation' | 'isLong'> &
  Partial<Pick<PositionToExit, 'prices'>>;

/**
 * Liquidation price on the losing side. NaN if there is none or it is unknown. Next to a larger opposite position, a position is
 * liquidated on its winning side: that doesn't limit a stop-loss.
 */
const liquidationOnLoss = ({ liquidation, isLong, prices }: LiquidationCheck): SafeDecimal => {
  const liquidationPrice = new SafeDecimal(orNaN(liquidation));
  const currentPrice = Number(prices?.LASTPRICE);
  const isOnWinningSide = currentPrice > 0 && isBeyond(liquidationPrice, currentPrice, isLong);
  const limitsStops = liquidationPrice.greaterThan(0) && !isOnWinningSide;
  return limitsStops ? liquidationPrice : new SafeDecimal(Number.NaN);
};

/** Last valid price of a stop-loss: the liquidation price plus the minimum distance, if that is known. */
const lastStopOf = (position: PositionToExit): SafeDecimal =>
  liquidationOnLoss(position).times(
    new SafeDecimal(position.minStopDistance ?? 0).times(position.isLong ? 1 : -1).plus(1),
  );

/** Whether a price is above another one, or below it if `above` is false. */
const isBeyond = (price: Numeric, other: Numeric, above: boolean): boolean =>
  above ? new SafeDecimal(price).greaterThan(other) : new SafeDecimal(price).lessThan(other);

const closesAbove = (mode: ExitMode, isLong: boolean) => exitModes[mode].takesProfit === isLong;

/** Whether an exit at `exitPrice` would trigger immediately. `price` is the current price. */
export const wouldTriggerNow = (
  mode: ExitMode,
  isLong: boolean,
  exitPrice: Numeric,
  price: Numeric,
): boolean => !isBeyond(exitPrice, price, closesAbove(mode, isLong));

/** Fraction of the current price. Closer exits may be triggered within moments. */
const closeDistance = '0.001';

export const isNear = (exit: Exit, position: PositionToExit): boolean => {
  const currentPrice = position.prices[exit.watched ?? 'LASTPRICE'];
  const price = exitPriceOf(exit, position);
  if (!Number(currentPrice) || !Number(price) || exitUnits[exit.by].isTrailing) return false;
  return new SafeDecimal(price)
    .div(currentPrice ?? 1)
    .minus(1)
    .abs()
    .lessThan(closeDistance);
};

/** Error text with the first valid value beyond a price, in the unit of the exit. `above`: valid values are higher. */
const firstValidValueText = (
  exit: Exit,
  position: PositionToExit,
  price: Numeric,
  above: boolean,
): string => {
  const { symbol } = position;
  const { decimals, suffix } = exitUnits[exit.by];
  const { ROUND_FLOOR, ROUND_CEIL } = SafeDecimal;
  // The first valid price is the next tick beyond `price`.
  const tick = new SafeDecimal(10).pow(-symbol.precision).times(above ? 1 : -1);
  const roundedPrice = new SafeDecimal(price).toDecimalPlaces(
    symbol.precision,
    above ? ROUND_FLOOR : ROUND_CEIL,
  );
  const first = priceInUnit(exit, position, roundedPrice.plus(tick));
  // The entered value is too low, so the valid ones start at `first`. Otherwise they end there.
  const isMinimum = first.greaterThan(exit.value);
  const value = first.toDecimalPlaces(decimals(position), isMinimum ? ROUND_CEIL : ROUND_FLOOR);
  const locksProfit = isLockingProfit(exit);
  if (locksProfit && value.greaterThanOrEqualTo(0)) return $st('exits_lock_none');
  // A locked-in profit is a negative loss, but displayed as a positive amount, so its minimum is displayed as a maximum.
  const isDisplayedMinimum = isMinimum !== locksProfit;
  return $st(isDisplayedMinimum ? 'exits_least' : 'exits_most', {
    value: `${$stn((locksProfit ? value.negated() : value).toFixed())}${suffix(position)}`,
  });
};

/**
 * Whether a stop-loss is so close to the liquidation price that the user is warned. `minDistance`: fraction of this price. Stops
 * within `minStopDistance` are invalid anyway.
 */
export const isCloseToLiquidation = (
  exit: Exit,
  position: PositionToExit,
  minDistance: Numeric = 0,
): boolean => {
  const liquidation = liquidationOnLoss(position);
  if (exitModes[exit.mode].takesProfit || !isExitSet(exit)) return false;
  return liquidation.minus(exitPriceOf(exit, position)).abs().lessThan(liquidation.times(minDistance));
};

/**
 * Whether the position would be liquidated before its stop-loss is triggered. `price`: the closing price, if the value isn't one.
 */
export const isStopPastLiquidation = (
  exit: Exit,
  position: LiquidationCheck,
  price: Numeric = exit.value,
): boolean => {
  const isStopAtPrice =
    !exitModes[exit.mode].takesProfit && isExitSet(exit) && !exitUnits[exit.by].isTrailing;
  const liquidation = liquidationOnLoss(position);
  if (!isStopAtPrice || !(Number(price) > 0) || liquidation.isNaN()) return false;
  return !isBeyond(price, liquidation, position.isLong);
};

/**
 * Whether a stop-loss of a position is past its liquidation price, and the others don't close all of it before. `quantity`: size
 * of the position.
 */
export const areStopsTooLate = (
  stops: readonly Exit[],
  position: LiquidationCheck,
  quantity: Numeric,
): boolean => {
  const openQuantity = new SafeDecimal(quantity).abs();
  const stopsInTime = stops.filter((stop) => isExitSet(stop) && !isStopPastLiquidation(stop, position));
  const closedInTime = SafeDecimal.sum(0, ...stopsInTime.map((stop) => stop.quantity ?? openQuantity));
  return (
    stops.some((stop) => isStopPastLiquidation(stop, position)) &&
    !closedInTime.greaterThanOrEqualTo(openQuantity)
  );
};

export interface ExitProblem {
  /**
   * `REACHED`: the exit would trigger immediately. `LIQUIDATED`: the stop-loss may come too late. `MISSING` also stands for
   * values that are unknown or can't be reached.
   */
  code: 'MISSING' | 'REACHED' | 'LIQUIDATED' | 'TOO_MUCH';
  message: string;
}

/** Highest start of a trailing exit, as a return in percent. */
const maxStart = 100_000;

const missing = (message: string): ExitProblem => ({ code: 'MISSING', message });
const tooMuch = (message: string): ExitProblem => ({ code: 'TOO_MUCH', message });

/** Checks values that can be judged without the market. */
const inputProblemOf = (exit: Exit, position: PositionToExit): ExitProblem | undefined => {
  const { by, value, from, limit } = exit;
  const { isTrailing, isPrice, decimals, suffix } = exitUnits[by];
  if (!isExitSet(exit)) {
    // The user has to turn a trailing exit on, so it needs a value. Without a value, other exits close nothing, which is valid.
    if (isTrailing) return missing($st('exits_turn_missing'));
    if (value === '') return undefined;
    // A typed 0 is a mistake, not an empty field.
    if (isPrice) return missing($st('tpsl_price_missing'));
    const minimum = new SafeDecimal(10).pow(-decimals(position)).toFixed();
    return missing($st('exits_least', { value: `${$stn(minimum)}${suffix(position)}` }));
  }
  if (isTrailing && Number(value) > 100) return tooMuch($st('exits_most', { value: '100%' }));
  if (isTrailing && Number(from) > maxStart)
    return tooMuch($st('exits_most', { value: `${$stn(maxStart)}%` }));
  if (limit !== undefined && !Number(limit)) return missing($st('tpsl_limit_price_missing'));
  return undefined;
};

/** Checks the closing price against the price that triggers the exit, and against the liquidation price. */
const closingPriceProblemOf = (exit: Exit, position: PositionToExit): ExitProblem | undefined => {
  const { mode, watched = 'LASTPRICE' } = exit;
  const { isLong, prices } = position;
  const exitPrice = exitPriceOf(exit, position);
  // The price of a return depends on the leverage and the margin, which can be unknown.
  if (exitPrice === 'NaN') return missing($st('error_code_FIGURE_UNKNOWN'));
  // The price never falls to 0 or below, so such an exit would never trigger. While the market price is unknown, the exit price can
  // be calculated as 0 for any return: that is no error.
  if (exitPrice && Number(prices.LASTPRICE) > 0 && !(Number(exitPrice) > 0))
    return missing($st('exits_never'));
  const above = closesAbove(mode, isLong);
  // With `above`, valid prices are higher than the bound, otherwise lower. A stop-loss has to be between both: that of a long
  // position is below the current price, and above the liquidation price.
  const bounds = [
    { code: 'REACHED', price: prices[watched], above },
    {
      code: 'LIQUIDATED',
      price: exitModes[mode].takesProfit ? undefined : lastStopOf(position),
      above: !above,
    },
  ] as const;
  const exceeded = bounds.find(
    (bound) => exitPrice && Number(bound.price) > 0 && !isBeyond(exitPrice, bound.price ?? 0, bound.above),
  );
  return (
    exceeded && {
      code: exceeded.code,
      message: firstValidValueText(exit, position, exceeded.price ?? 0, exceeded.above),
    }
  );
};

/** Validates the prices of an exit. */
export const exitPriceProblemOf = (exit: Exit, position: PositionToExit): ExitProblem | undefined => {
  const inputProblem = inputProblemOf(exit, position);
  if (inputProblem || !isExitSet(exit)) return inputProblem;
  const exitsToCheck: Exit[] = exitUnits[exit.by].isTrailing ? [] : [exit];
  if (exit.limit) exitsToCheck.push({ ...exit, by: 'price', value: exit.limit });
  for (const exitToCheck of exitsToCheck) {
    const problem = closingPriceProblemOf(exitToCheck, position);
    if (problem) return problem;
  }
  return undefined;
};

/** Validates the prices and the quantity of an exit. */
export const exitProblemOf = (exit: Exit, position: PositionToExit): ExitProblem | undefined => {
  const problem = exitPriceProblemOf(exit, position);
  const { quantity } = exit;
  if (problem || quantity === undefined || !isExitSet(exit)) return problem;
  if (!Number(quantity)) return missing($st('tpsl_close_qty_missing'));
  const maxQuantity = new SafeDecimal(position.openQuantity);
  return maxQuantity.lessThan(quantity)
    ? tooMuch($st('tpsl_close_qty_too_high', { price: ` ${$stn(maxQuantity.toFixed())}` }))
    : undefined;
};
