import { roundToPriceDecimals } from '@/futures/pair/gridPrices';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { TriggerPriceType } from '@/order/triggerTerms';
import { exitModes } from './exitModes';
import { type ExitUnitName, exitUnits } from './exitUnits';

/** Take-profit or stop-loss. */
export type ExitMode = keyof typeof exitModes;

/** A condition that closes a position, as the user enters and sees it. Without a value it is not set. */
export interface Exit {
  mode: ExitMode;
  /** Unit of `value`. */
  by: ExitUnitName;
  /**
   * Depends on `by`:
   * - `price`: the price that triggers the exit
   * - `percent`: the return on the margin in percent. For a stop-loss, 10 is a loss of 10 %.
   * - `amount`: the profit in the margin's coin. For a stop-loss, 10 is a loss of 10, and -10 locks in a profit of 10.
   * - `trailing`: the distance from the best price in percent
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
  isRecommended?: boolean;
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

/**
 * Figures of the position that an exit closes, with displayed prices and quantities. The position is open, or will be opened by an
 * order: see `manualPositionToExit` and `oneClickPositionToExit`.
 */
export interface PositionToExit {
  symbol: ExchangeSymbol;
  /** Coin of the margin. Returns are fractions of the margin. */
  coin: string;
  margin: Numeric;
  isLong: boolean;
  /** Coin-margined: traded at 1 ÷ the displayed price. */
  isInverted?: boolean;
  /** Open quantity in the displayed coin, without a sign. */
  openQuantity: Numeric;
  /** Opening price. */
  entryPrice?: Numeric;
  /** Market price, also for pending orders. */
  latest?: Numeric;
  /** Current prices by trigger type. For pending orders: the price at which they open. */
  prices: Partial<Record<TriggerPriceType, Numeric>>;
  /** Liquidation price. */
  liquidation?: Numeric;
  /** Minimum distance of a stop-loss from the liquidation price, as a fraction of it. */
  minStopDistance?: Numeric;
  /** Return on the margin when closing at a price, as a fraction. `priceAt` is the inverse. */
  returnAt: (price: Numeric) => SafeDecimal;
  priceAt: (rate: Numeric) => SafeDecimal;
  /**
   * The user's part of a profit, by default all of it. The leader of a copied position gets a share, and a bonus bears losses.
   */
  userProfitOf?: (profit: SafeDecimal) => SafeDecimal;
  /** Slippage that the exchange recommends, as a fraction of the price. */
  recommendedSlippage?: string;
  /** Minimum profit before a stop-loss can lock in a part of it. Only set for open one-click positions. */
  minProfitToLock?: SafeDecimal;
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
export const canLockProfit = ({ minProfitToLock, latest, margin, returnAt }: PositionToExit): boolean =>
  minProfitToLock !== undefined &&
  Number(latest) > 0 &&
  returnAt(latest ?? 0)
    .times(margin)
    .greaterThanOrEqualTo(minProfitToLock);

// The value of an exit can be a price, a percentage, an amount or a trailing distance. The functions below convert between the
// first three. Their common measure is the return: the profit as a fraction of the margin, such as 0.1 for 10 %.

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

/** Return on the margin as a fraction. Undefined without a value and for trailing exits, NaN if it can't be calculated. */
const returnOf = (exit: Exit, position: PositionToExit): SafeDecimal | undefined => {
  const { by, value } = exit;
  if (!isExitSet(exit)) return undefined;
  if (exitUnits[by].isPrice) return position.returnAt(value);
  const fullReturn = fullReturnOf(exit, position);
  return !fullReturn || fullReturn.lessThanOrEqualTo(0)
    ? undefined
    : new SafeDecimal(value).times(signOf(exit)).div(fullReturn);
};

/** Closing price. Empty without a value and for trailing exits, "NaN" if it can't be calculated. */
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

/** Clears the prices of an exit, which only fit one side of the market. */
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
 * Distance of a trailing exit as a fraction of the displayed price: how far the price turns back before the exit closes. `value` is
 * the distance in the traded price. Coin-margined pairs display 1 ÷ that price: when it rises by 25 %, users see a fall by 20 %.
 */
export const displayedTurnOf = ({ value }: Exit, { isInverted, isLong }: PositionToExit): SafeDecimal => {
  const turn = new SafeDecimal(value).div(100);
  if (!isInverted) return turn;
  return turn.div(isLong ? turn.plus(1) : new SafeDecimal(1).minus(turn));
};
