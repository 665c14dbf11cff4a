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
  /** `limit` follows the price that triggers the exit, until the user enters another one. */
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

/** False for incomplete input such as "-". */
export const isExitSet = ({ value }: Exit): boolean => Boolean(Number(value));
/** Whether an existing exit closes something. Its value can be unknown. */
export const isSetOrUnclear = (exit: Exit): boolean => isExitSet(exit) || exit.isUnclear === true;

/** Whether a stop-loss locks in profit instead of limiting a loss. */
export const isLockingProfit = ({ mode, by, value }: Exit): boolean =>
  !exitModes[mode].takesProfit && exitUnits[by].isMoney && value.startsWith('-');
