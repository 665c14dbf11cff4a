import { $stn } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { type ExitMode, type Exit, isExitSet, isLockingProfit } from './exit';
import { exitModes } from './exitModes';
import { exitUnits } from './exitUnits';
import { exitPriceOf, priceInUnit } from './exitValues';
import { isBeyond } from './isBeyond';
import { lastValidStopOf } from './liquidationChecks';
import type { PositionToExit } from './PositionToExit';

// Checks what the user enters for an exit: a take-profit or a stop-loss, which closes a position at a certain price. Forms call
// `exitProblemOf`, or `exitPriceProblemOf` to check the prices without the quantity.

/** Whether an exit closes at a price above the current one: take-profits of long positions, and stop-losses of short ones. */
const closesAbove = (mode: ExitMode, isLong: boolean) => exitModes[mode].takesProfit === isLong;

/** Whether an exit at `exitPrice` would trigger immediately. `price` is the current price. */
export const wouldTriggerNow = (
  mode: ExitMode,
  isLong: boolean,
  exitPrice: Numeric,
  price: Numeric,
): boolean => !isBeyond(exitPrice, price, closesAbove(mode, isLong));

/** Fraction of the current price. Exits within this distance may be triggered within moments. */
const warningDistance = '0.001';

/** Whether an exit is so near to the current price that the form shows a warning. */
export const isNear = (exit: Exit, position: PositionToExit): boolean => {
  const currentPrice = position.prices[exit.watched ?? 'LASTPRICE'];
  const price = exitPriceOf(exit, position);
  if (!Number(currentPrice) || !Number(price) || exitUnits[exit.by].isTrailing) return false;
  return new SafeDecimal(price)
    .div(currentPrice ?? 1)
    .minus(1)
    .abs()
    .lessThan(warningDistance);
};

/** A price that an exit must not reach. Valid closing prices are above it, or below it if `above` is false. */
interface Bound {
  price: Numeric;
  above: boolean;
}

const firstValidPrice = ({ price, above }: Bound, decimals: number): SafeDecimal => {
  const { ROUND_FLOOR, ROUND_CEIL } = SafeDecimal;
  const tick = new SafeDecimal(10).pow(-decimals).times(above ? 1 : -1);
  return new SafeDecimal(price).toDecimalPlaces(decimals, above ? ROUND_FLOOR : ROUND_CEIL).plus(tick);
};

/**
 * Error text for an exit on the wrong side of a bound, such as "At least 70,000.1 USDT". It contains the first valid value in the
 * unit that the user has selected, such as a loss in percent.
 */
const firstValidValueText = (exit: Exit, position: PositionToExit, bound: Bound): string => {
  const { decimals, suffix } = exitUnits[exit.by];
  const isLocking = isLockingProfit(exit);
  // A stop-loss of -10 locks in a profit of 10, which the user reads as 10.
  const displayed = (value: Numeric) => new SafeDecimal(value).times(isLocking ? -1 : 1);
  const exactLimit = displayed(
    priceInUnit(exit, position, firstValidPrice(bound, position.symbol.precision)),
  );
  const isMinimum = displayed(exit.value).lessThan(exactLimit);
  // A minimum is rounded up and a maximum down, so that the displayed value is valid.
  const rounding = isMinimum ? SafeDecimal.ROUND_CEIL : SafeDecimal.ROUND_FLOOR;
  const limit = exactLimit.toDecimalPlaces(decimals(position), rounding);
  if (isLocking && !limit.greaterThan(0)) return $st('exits_lock_none');
  const value = `${$stn(limit.toFixed())}${suffix(position)}`;
  return isMinimum ? $st('exits_least', { value }) : $st('exits_most', { value });
};

export interface ExitProblem {
  /**
   * - `INVALID`: a value is missing or unknown, or no price can reach it.
   * - `REACHED`: the exit would trigger immediately.
   * - `LIQUIDATED`: the position may be liquidated before its stop-loss triggers.
   * - `TOO_MUCH`: a value is above its maximum.
   */
  code: 'INVALID' | 'REACHED' | 'LIQUIDATED' | 'TOO_MUCH';
  message: string;
}

/** Highest start of a trailing exit, as a return in percent. */
const maxStart = 100_000;

const invalid = (message: string): ExitProblem => ({ code: 'INVALID', message });
const tooMuch = (message: string): ExitProblem => ({ code: 'TOO_MUCH', message });

/** Checks values that can be judged without the market. */
const inputProblemOf = (exit: Exit, position: PositionToExit): ExitProblem | undefined => {
  const { by, value, from, limit } = exit;
  const { isTrailing, isPrice, decimals, suffix } = exitUnits[by];
  if (!isExitSet(exit)) {
    // The user has to turn a trailing exit on, so it needs a value. Without a value, other exits close nothing, which is valid.
    if (isTrailing) return invalid($st('exits_turn_missing'));
    if (value === '') return undefined;
    // A typed 0 is a mistake, not an empty field.
    if (isPrice) return invalid($st('tpsl_price_missing'));
    const minimum = new SafeDecimal(10).pow(-decimals(position)).toFixed();
    return invalid($st('exits_least', { value: `${$stn(minimum)}${suffix(position)}` }));
  }
  if (isTrailing && Number(value) > 100) return tooMuch($st('exits_most', { value: '100%' }));
  if (isTrailing && Number(from) > maxStart)
    return tooMuch($st('exits_most', { value: `${$stn(maxStart)}%` }));
  if (limit !== undefined && !Number(limit)) return invalid($st('tpsl_limit_price_missing'));
  return undefined;
};

/** Checks the price of an exit against the current price, and that of a stop-loss also against the liquidation price. */
const closingPriceProblemOf = (exit: Exit, position: PositionToExit): ExitProblem | undefined => {
  const { mode, watched = 'LASTPRICE' } = exit;
  const { isLong, prices } = position;
  const exitPrice = exitPriceOf(exit, position);
  // The price of a return depends on the leverage and the margin, which can be unknown.
  if (exitPrice === 'NaN') return invalid($st('error_code_FIGURE_UNKNOWN'));
  if (!exitPrice) return undefined;
  // The price never falls to 0 or below, so such an exit would never trigger. While the market price is unknown, the exit price can
  // be calculated as 0 for any return: that is no error.
  if (Number(prices.LASTPRICE) > 0 && !(Number(exitPrice) > 0)) return invalid($st('exits_never'));

  /** False if the price of the bound is unknown. */
  const isOnWrongSide = ({ price, above }: Bound) => Number(price) > 0 && !isBeyond(exitPrice, price, above);
  const market: Bound = { price: prices[watched] ?? 0, above: closesAbove(mode, isLong) };
  if (isOnWrongSide(market)) return { code: 'REACHED', message: firstValidValueText(exit, position, market) };

  if (exitModes[mode].takesProfit) return undefined;
  // A long position is liquidated when the price falls, so its stop-loss has to be above the liquidation price.
  const liquidation: Bound = { price: lastValidStopOf(position), above: isLong };
  if (isOnWrongSide(liquidation))
    return { code: 'LIQUIDATED', message: firstValidValueText(exit, position, liquidation) };
  return undefined;
};

/** Validates the prices of an exit. */
export const exitPriceProblemOf = (exit: Exit, position: PositionToExit): ExitProblem | undefined => {
  const inputProblem = inputProblemOf(exit, position);
  if (inputProblem || !isExitSet(exit)) return inputProblem;
  // The price of a trailing exit follows the market, so it can't be checked beforehand.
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
  if (!Number(quantity)) return invalid($st('tpsl_close_qty_missing'));
  const maxQuantity = new SafeDecimal(position.openQuantity);
  return maxQuantity.lessThan(quantity)
    ? tooMuch($st('tpsl_close_qty_too_high', { price: ` ${$stn(maxQuantity.toFixed())}` }))
    : undefined;
};
