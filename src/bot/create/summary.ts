import { $num } from '@/base/texts/numbers';
import { isPositive } from '@/bot/isPositive';
import type { Person } from '@/community/people/person';
import { priceFormat } from '@/market/pair/priceFormat';
import { toOptionalText } from '@/network/answer/fields';
import type { NumOptions } from '@/network/number/formatNumber';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { Risk } from './risk';

/**
 * Language-independent id of a row, by which the page of a bot finds the action that changes the setting. "each" is the amount of
 * each purchase in a recurring plan, "steps" are the additional purchases of a martingale, and "tradeRange" are the prices
 * between which a martingale or a hedge trades.
 */
export type RowTopic =
  | 'invested'
  | 'each'
  | 'margin'
  | 'leverage'
  | 'range'
  | 'trigger'
  | 'openingLimit'
  | 'steps'
  | 'tradeRange'
  | 'signal'
  | 'liquidation'
  | 'stop';

/** Contents of the confirmation sheet for a new bot. Rows without a value are hidden. */
export interface Summary {
  rows: readonly {
    title: string;
    value: string | undefined;
    about?: RowTopic;
    /** The value is a user's name, shown with the avatar. */
    face?: Pick<Person, 'avatar'>;
  }[];
  /** Warnings and explanations. */
  notes?: readonly string[];
  /** Distribution of the investment. The shares add up to 1. */
  parts?: readonly { title: string; share: number }[];
  /** Price at which the bot starts, and from which other values are calculated. The confirmation is only valid near it. */
  startPrice?: Numeric;
  /** Set for leveraged bots, together with `startPrice`. Shown above everything else. */
  risk?: Risk;
  /** See `NewBot`. */
  setStopLoss?: () => void;
  /** The funds are lent at another exchange, whose terms the user has to accept. */
  isLent?: boolean;
}

/** Whether a price is outside the range of a grid. False while the price is unknown. */
export const isOutside = (price: Numeric | undefined, { top, bottom }: { top: Numeric; bottom: Numeric }) => {
  if (!isPositive(price)) return false;
  const start = new SafeDecimal(price);
  return (isPositive(top) && start.greaterThan(top)) || (isPositive(bottom) && start.lessThan(bottom));
};

/** Formats a price of the request with the precision of its pair. Undefined if it is missing or 0. */
export const formatRequestPrice = (
  value: unknown,
  symbol: Parameters<typeof priceFormat>[0],
  coin?: string,
): string | undefined => formatRequestNumber(value, { ...priceFormat(symbol), coin });

/** Formats a number of the request. Undefined if it is missing or 0. */
export const formatRequestNumber = (value: unknown, options: NumOptions): string | undefined => {
  const text = toOptionalText(value);
  return isPositive(text) ? $num(text, { subscriptZeros: true, ...options }) : undefined;
};
