import { $stn } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { roundToPriceDecimals } from '@/futures/pair/gridPrices';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import type { TriggerPriceType } from '@/order/triggerTerms';
import { exitModes } from './exitModes';
import { type ExitUnitName, exitUnits } from './exitUnits';

/** Take-profit or stop-loss. */
export type ExitMode = keyof typeof exitModes;

/** A condition that closes a position, as the user enters and sees it. Without a value it is not set. */
export interface Exit {
  mode: ExitMode;
  /** Unit of the value. */
  by: ExitUnitName;
  /**
   * In the unit `by`; for trailing exits, the distance from the best price in percent. Other percentages and amounts of a
   * stop-loss state the loss: 10 is a loss of 10 %. A negative amount locks in profit.
   */
  value: string;
  /** Return in percent from which a trailing exit follows the price. Without it, it starts at once. */
  from?: string;
  /** Quantity to close. Without it, the whole position, or all that the order has opened. */
  quantity?: string;
  /** Price that triggers it. The last price by default. */
  watched?: TriggerPriceType;
  /** Limit price. Without it, the exit closes at the market price. */
  limit?: string;
  /** The limit is the price that triggers the exit, until the user enters one: see `withLimit`. */
  isLimitAtTrigger?: boolean;
  /** Maximum slippage of a market order, as a fraction of the price. Unlimited by default. */
  slippage?: string;
  /** The slippage is the one recommended by the exchange. */
  isAdvised?: boolean;
  /** Id of the existing exit when editing. */
  id?: string;
  /** Ids of equal exits that the existing one includes. */
  equalIds?: readonly string[];
  /** The existing exit has unknown values: it can only be cancelled. */
  isUnclear?: boolean;
  /** A trailing exit that already follows the price: its start can't be changed any more. */
  hasBegun?: boolean;
}

export type Exits = readonly [tp: Exit, sl: Exit];

export const noExits: Exits = [
  { mode: 'tp', by: 'price', value: '' },
  { mode: 'sl', by: 'price', value: '' },
];

/** The position that an exit closes, open or planned. Prices and quantities are the displayed ones. */
export interface Holding {
  symbol: ExchangeSymbol;
  /** Coin of the margin. Returns are fractions of the margin. */
  coin: string;
  margin: Numeric;
  isLong: boolean;
  /** Coin-margined: traded at 1 ÷ the displayed price. */
  isInverted?: boolean;
  /** Open quantity in the displayed coin, without a sign. */
  held: Numeric;
  /** Opening price. */
  entryPrice?: Numeric;
  /** Market price, also for pending orders. */
  latest?: Numeric;
  /** Current prices by trigger type. For pending orders: the price at which they open. */
  prices: Partial<Record<TriggerPriceType, Numeric>>;
  /** Liquidation price. */
  liquidation?: Numeric;
  /** Minimum distance of a stop-loss from the liquidation price, as a fraction of it. */
  clearance?: Numeric;
  /** Return on the margin when closing at a price, as a fraction. `priceAt` is the inverse. */
  returnAt: (price: Numeric) => SafeDecimal;
  priceAt: (rate: Numeric) => SafeDecimal;
  /**
   * The user's part of a profit, by default all of it. The leader of a copied position gets a share, and a bonus bears losses.
   */
  userProfitOf?: (profit: SafeDecimal) => SafeDecimal;
  /** Slippage that the exchange recommends, as a fraction of the price. */
  advisedSlippage?: string;
  /** Minimum profit before a stop-loss can lock in a part of it. Only set for open one-click positions. */
  lockFrom?: SafeDecimal;
}

/** False for incomplete input such as "-". */
export const isExitSet = ({ value }: Exit): boolean => Boolean(Number(value));
/** Whether an existing exit closes something. Its value can be unknown. */
export const isSetOrUnclear = (exit: Exit): boolean => isExitSet(exit) || exit.isUnclear === true;
const signOf = ({ mode }: Exit) => (exitModes[mode].takesProfit ? 1 : -1);

/** Whether a stop-loss locks in profit instead of limiting a loss. */
export const isLockingProfit = ({ mode, by, value }: Exit): boolean =>
  !exitModes[mode].takesProfit && exitUnits[by].isMoney && value.startsWith('-');

/** Whether the current profit is large enough to lock in a part of it. */
export const canLockProfit = ({ lockFrom, latest, margin, returnAt }: Holding): boolean =>
  lockFrom !== undefined &&
  Number(latest) > 0 &&
  returnAt(latest ?? 0)
    .times(margin)
    .greaterThanOrEqualTo(lockFrom);

/** Margin of the part that the exit closes. */
export const marginOf = ({ quantity }: Exit, { margin, held }: Holding): SafeDecimal =>
  new SafeDecimal(margin).times(quantity && Number(held) ? new SafeDecimal(quantity).div(held) : 1);

/** Value of a return of 100 % in the unit of the exit. Undefined for prices and trailing exits, whose value isn't a return. */
const fullReturnOf = (exit: Exit, holding: Holding): SafeDecimal | undefined =>
  exitUnits[exit.by].fullReturn(marginOf(exit, holding));

/** Return on the margin as a fraction. Undefined without a value and for trailing exits, NaN if it can't be calculated. */
const returnOf = (exit: Exit, holding: Holding): SafeDecimal | undefined => {
  const { by, value } = exit;
  if (!isExitSet(exit)) return undefined;
  if (exitUnits[by].isPrice) return holding.returnAt(value);
  const fullReturn = fullReturnOf(exit, holding);
  return !fullReturn || fullReturn.lessThanOrEqualTo(0)
    ? undefined
    : new SafeDecimal(value).times(signOf(exit)).div(fullReturn);
};

/** Closing price. Empty without a value and for trailing exits, "NaN" if it can't be calculated. */
export const exitPriceOf = (exit: Exit, holding: Holding): string => {
  if (exitUnits[exit.by].isPrice) return exit.value;
  const rate = returnOf(exit, holding);
  return rate ? roundToPriceDecimals(holding.priceAt(rate), holding.symbol).toFixed() : '';
};

/** Converts an exit to a price, for services that accept nothing else. */
export const toPriceExit = (exit: Exit, holding: Holding): Exit => ({
  ...exit,
  by: 'price',
  value: exitPriceOf(exit, holding),
});

/** Converts the amount of a partial exit to a price, for services that read it as the profit of the whole position. */
export const convertPartAmountToPrice = (exit: Exit, holding: Holding): Exit =>
  exitUnits[exit.by].isMoney && exit.quantity !== undefined ? toPriceExit(exit, holding) : exit;

/**
 * Limits an exit to the open position, which may have been reduced since. The closing price stays the same, so an amount shrinks
 * with its quantity.
 */
export const limitToOpenPosition = (exit: Exit, holding: Holding): Exit => {
  const { by, value, quantity } = exit;
  const openQuantity = new SafeDecimal(holding.held);
  if (!quantity || !openQuantity.greaterThan(0) || !openQuantity.lessThan(quantity)) return exit;
  const reducedValue = () =>
    openQuantity
      .times(value)
      .div(quantity)
      .toDecimalPlaces(exitUnits[by].decimals(holding), SafeDecimal.ROUND_HALF_UP);
  return {
    ...exit,
    quantity: openQuantity.toFixed(),
    ...(exitUnits[by].isMoney && isExitSet(exit) && { value: reducedValue().toFixed() }),
  };
};

/** Converts a price to the unit of an exit. */
const priceInUnit = (exit: Exit, holding: Holding, price: Numeric): SafeDecimal => {
  const fullReturn = fullReturnOf(exit, holding);
  return fullReturn ? holding.returnAt(price).times(fullReturn).times(signOf(exit)) : new SafeDecimal(price);
};

const valueInUnit = (exit: Exit, by: ExitUnitName, holding: Holding): string => {
  const { isPrice, isMoney, isTrailing } = exitUnits[by];
  // A price can't be converted to the distance of a trailing exit, so the value stays as it is.
  if (exit.by === by || isTrailing) return exit.value;
  const price = exitPriceOf(exit, holding);
  if (isPrice || !Number(price)) return price;
  if (isMoney && marginOf(exit, holding).isZero()) return '';
  const rounding = exitModes[exit.mode].takesProfit ? SafeDecimal.ROUND_FLOOR : SafeDecimal.ROUND_CEIL;
  return priceInUnit({ ...exit, by }, holding, price)
    .toDecimalPlaces(exitUnits[by].decimals(holding), rounding)
    .toFixed();
};

/**
 * Converts the value of an exit to another unit, rounded so that profits never look too high and losses never too low. Empty if
 * it can't be calculated.
 */
export const convertExitValue = (exit: Exit, by: ExitUnitName, holding: Holding): string => {
  const converted = valueInUnit(exit, by, holding);
  return converted === 'NaN' ? '' : converted;
};

/** Sets the limit of an exit whose limit follows the price that triggers it. */
export const withLimit = (exit: Exit, holding: Holding): Exit =>
  exit.isLimitAtTrigger ? { ...exit, limit: convertExitValue(exit, 'price', holding) } : exit;

/** Clears the prices of an exit, which only fit one side of the market. */
export const withoutPrices = (exit: Partial<Exit> = {}): Partial<Exit> => ({
  ...exit,
  ...(exit.by && exitUnits[exit.by].isPrice && { value: '' }),
  ...(exit.limit !== undefined && { isLimitAtTrigger: true }),
});

/** The user's profit of an exit: as a fraction of the margin, and in its coin. */
export const exitProfitOf = (exit: Exit, holding: Holding) => {
  const [rate, margin] = [returnOf(exit, holding), marginOf(exit, holding)];
  if (!rate || margin.isZero()) return undefined;
  // Rounded because the return is a quotient: a third of the margin would end in 0.999…
  const amount = rate.times(margin).toDecimalPlaces(10, SafeDecimal.ROUND_HALF_UP);
  const userProfit = holding.userProfitOf?.(amount) ?? amount;
  return userProfit.equals(amount) ? { rate, amount } : { rate: userProfit.div(margin), amount: userProfit };
};

/**
 * By how much the displayed price turns back, as a fraction, before a trailing exit closes. Its distance is a fraction of the
 * traded price, and if that rises by 25 %, 1 ÷ price falls by 20 %.
 */
export const displayedTurnOf = ({ value }: Exit, { isInverted, isLong }: Holding): SafeDecimal => {
  const turn = new SafeDecimal(value).div(100);
  return isInverted ? turn.div(isLong ? turn.plus(1) : new SafeDecimal(1).minus(turn)) : turn;
};

type LiquidationCheck = Pick<Holding, 'liquidation' | 'isLong'> & Partial<Pick<Holding, 'prices'>>;

/**
 * Liquidation price on the losing side. NaN if there is none or it is unknown. Next to a larger opposite position, a position is
 * liquidated on its winning side: that doesn't limit a stop-loss.
 */
const liquidationOnLoss = ({ liquidation, isLong, prices }: LiquidationCheck): SafeDecimal => {
  const [price, currentPrice] = [new SafeDecimal(orNaN(liquidation)), Number(prices?.LASTPRICE)];
  const isOnWinningSide =
    currentPrice > 0 && (isLong ? price.greaterThan(currentPrice) : price.lessThan(currentPrice));
  return price.greaterThan(0) && !isOnWinningSide ? price : new SafeDecimal(Number.NaN);
};

/** Last valid price of a stop-loss: the liquidation price plus the minimum distance, if that is known. */
const lastStopOf = (holding: Holding): SafeDecimal =>
  liquidationOnLoss(holding).times(
    new SafeDecimal(holding.clearance ?? 0).times(holding.isLong ? 1 : -1).plus(1),
  );

/** Whether a price lies on one side of another. */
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

export const isNear = (exit: Exit, holding: Holding): boolean => {
  const currentPrice = holding.prices[exit.watched ?? 'LASTPRICE'];
  const price = exitPriceOf(exit, holding);
  if (!Number(currentPrice) || !Number(price) || exitUnits[exit.by].isTrailing) return false;
  return new SafeDecimal(price)
    .div(currentPrice ?? 1)
    .minus(1)
    .abs()
    .lessThan(closeDistance);
};

/** Error text with the first valid value beyond a price, in the unit of the exit. `above`: valid values are higher. */
const firstValidValueText = (exit: Exit, holding: Holding, price: Numeric, above: boolean): string => {
  const { symbol } = holding;
  const { decimals, suffix } = exitUnits[exit.by];
  const { ROUND_FLOOR, ROUND_CEIL } = SafeDecimal;
  // The first valid price is the next tick beyond `price`.
  const tick = new SafeDecimal(10).pow(-symbol.precision).times(above ? 1 : -1);
  const roundedPrice = new SafeDecimal(price).toDecimalPlaces(
    symbol.precision,
    above ? ROUND_FLOOR : ROUND_CEIL,
  );
  const first = priceInUnit(exit, holding, roundedPrice.plus(tick));
  const isMinimum = first.greaterThan(exit.value);
  const value = first.toDecimalPlaces(decimals(holding), isMinimum ? ROUND_CEIL : ROUND_FLOOR);
  const locksProfit = isLockingProfit(exit);
  if (locksProfit && value.greaterThanOrEqualTo(0)) return $st('exits_lock_none');
  // A locked-in profit is entered as a negative loss, so its lowest value is displayed as the highest, and vice versa.
  return $st(isMinimum === locksProfit ? 'exits_most' : 'exits_least', {
    value: `${$stn((locksProfit ? value.negated() : value).toFixed())}${suffix(holding)}`,
  });
};

/**
 * Whether a stop-loss is so close to the liquidation price that the user is warned. `minDistance`: fraction of this price. Stops
 * within `clearance` are invalid anyway.
 */
export const isCloseToLiquidation = (exit: Exit, holding: Holding, minDistance: Numeric = 0): boolean => {
  const liquidation = liquidationOnLoss(holding);
  if (exitModes[exit.mode].takesProfit || !isExitSet(exit)) return false;
  return liquidation.minus(exitPriceOf(exit, holding)).abs().lessThan(liquidation.times(minDistance));
};

/**
 * Whether the position would be liquidated before its stop-loss is triggered. `price`: the closing price, if the value isn't one.
 */
export const isStopPastLiquidation = (
  exit: Exit,
  holding: LiquidationCheck,
  price: Numeric = exit.value,
): boolean => {
  const liquidation = liquidationOnLoss(holding);
  return (
    !exitModes[exit.mode].takesProfit &&
    isExitSet(exit) &&
    !exitUnits[exit.by].isTrailing &&
    Number(price) > 0 &&
    !liquidation.isNaN() &&
    !isBeyond(price, liquidation, holding.isLong)
  );
};

/**
 * Whether a stop-loss of a position is past its liquidation price, and the others don't close all of it before. `quantity`: size of
 * the position.
 */
export const areStopsTooLate = (
  stops: readonly Exit[],
  holding: LiquidationCheck,
  quantity: Numeric,
): boolean => {
  const held = new SafeDecimal(quantity).abs();
  const stopsInTime = stops.filter((stop) => isExitSet(stop) && !isStopPastLiquidation(stop, holding));
  const closedInTime = SafeDecimal.sum(0, ...stopsInTime.map((stop) => stop.quantity ?? held));
  return (
    stops.some((stop) => isStopPastLiquidation(stop, holding)) && !closedInTime.greaterThanOrEqualTo(held)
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

/**
 * Validates the prices of an exit. Without a value, an exit closes nothing, which is valid; but the user has to turn a trailing
 * one on, so it needs a value.
 */
export const exitPriceProblemOf = (exit: Exit, holding: Holding): ExitProblem | undefined => {
  const { mode, by, value, from, limit, watched = 'LASTPRICE' } = exit;
  const { isLong, prices } = holding;
  const { isTrailing, isPrice, decimals, suffix } = exitUnits[by];
  if (!isExitSet(exit)) {
    if (isTrailing) return missing($st('exits_turn_missing'));
    if (value === '') return undefined;
    // A typed 0 is a mistake, not an empty field.
    if (isPrice) return missing($st('tpsl_price_missing'));
    const minimum = new SafeDecimal(10).pow(-decimals(holding)).toFixed();
    return missing($st('exits_least', { value: `${$stn(minimum)}${suffix(holding)}` }));
  }
  if (isTrailing && Number(value) > 100) return tooMuch($st('exits_most', { value: '100%' }));
  if (isTrailing && Number(from) > maxStart)
    return tooMuch($st('exits_most', { value: `${$stn(maxStart)}%` }));
  if (limit !== undefined && !Number(limit)) return missing($st('tpsl_limit_price_missing'));

  const above = closesAbove(mode, isLong);
  // With `above`, valid prices are higher than the bound, otherwise lower.
  const bounds = [
    { code: 'REACHED', price: prices[watched], above },
    {
      code: 'LIQUIDATED',
      price: exitModes[mode].takesProfit ? undefined : lastStopOf(holding),
      above: !above,
    },
  ] as const;
  const exitsToCheck: Exit[] = isTrailing ? [] : [exit];
  if (limit) exitsToCheck.push({ ...exit, by: 'price', value: limit });
  for (const exitToCheck of exitsToCheck) {
    const exitPrice = exitPriceOf(exitToCheck, holding);
    // The price of a return depends on the leverage and the margin, which can be unknown.
    if (exitPrice === 'NaN') return missing($st('error_code_FIGURE_UNKNOWN'));
    // The price never falls to 0 or below.
    if (exitPrice && Number(prices.LASTPRICE) > 0 && !(Number(exitPrice) > 0))
      return missing($st('exits_never'));
    for (const bound of bounds)
      if (exitPrice && Number(bound.price) > 0 && !isBeyond(exitPrice, bound.price ?? 0, bound.above))
        return {
          code: bound.code,
          message: firstValidValueText(exitToCheck, holding, bound.price ?? 0, bound.above),
        };
  }
  return undefined;
};

/** Validates the prices and the quantity of an exit. */
export const exitProblemOf = (exit: Exit, holding: Holding): ExitProblem | undefined => {
  const problem = exitPriceProblemOf(exit, holding);
  const { quantity } = exit;
  if (problem || quantity === undefined || !isExitSet(exit)) return problem;
  if (!Number(quantity)) return missing($st('tpsl_close_qty_missing'));
  const maxQuantity = new SafeDecimal(holding.held);
  return maxQuantity.lessThan(quantity)
    ? tooMuch($st('tpsl_close_qty_too_high', { price: ` ${$stn(maxQuantity.toFixed())}` }))
    : undefined;
};
