import { $num } from '@/base/texts/numbers';
import { isPositive } from '@/bot/isPositive';
import type { Person } from '@/community/people/person';
import { priceFormat } from '@/market/pair/priceFormat';
import { textOf } from '@/network/answer/fields';
import type { NumOptions } from '@/network/number/formatNumber';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** What a row is about, for whoever changes, opens or hides it: its title is in the user's language. */
export type RowTopic =
  | 'invested'
  | 'each'
  | 'margin'
  | 'leverage'
  | 'range'
  | 'trigger'
  | 'steps'
  | 'tradeRange'
  | 'signal'
  | 'stop';

/** What a new bot will do with the user's money, as its confirm sheet tells it. Rows without a value are left out. */
export interface Summary {
  rows: readonly {
    title: string;
    value: string | undefined;
    about?: RowTopic;
    /** The value is a name, which stands beside its picture. */
    face?: Pick<Person, 'avatar'>;
  }[];
  /** What the user should know before saying yes. */
  notes?: readonly string[];
  /** Parts of the investment, from 0 to 1, which add up to 1. */
  parts?: readonly { title: string; share: number }[];
  /** The price at which the bot begins, where something that is told hangs on it: it holds only near that price. */
  startsAt?: Numeric;
  /** Another exchange lends the money on: the user agrees to its terms first. */
  isLent?: boolean;
}

/** Whether a grid would begin where it can't trade. */
export const isOutside = (price: Numeric | undefined, { top, bottom }: { top: Numeric; bottom: Numeric }) => {
  if (!isPositive(price)) return false;
  const start = new SafeDecimal(price);
  return (isPositive(top) && start.greaterThan(top)) || (isPositive(bottom) && start.lessThan(bottom));
};

/** A price of a request as its user reads it: with all the decimals that its pair has. */
export const sentPrice = (
  value: unknown,
  symbol: Parameters<typeof priceFormat>[0],
  coin?: string,
): string | undefined => sentNumber(value, { ...priceFormat(symbol), coin });

/** A number of a request as its user reads it; nothing where it isn't set, or 0. */
export const sentNumber = (value: unknown, options: NumOptions): string | undefined => {
  const text = textOf(value);
  return isPositive(text) ? $num(text, { subscriptZeros: true, ...options }) : undefined;
};
