import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolUtils } from '@/market/catalogue/SymbolUtils';
import type { Reminder, ReminderType } from '@/market/reminders/Reminder';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

export const reminderTypes = ['price_above', 'price_below', 'rise', 'fall'] as const satisfies ReminderType[];

/** Whether a price is waited for, and not a change. */
export const isPriceType = (type: ReminderType) => type === 'price_above' || type === 'price_below';

type Level = Pick<Reminder, 'type' | 'value'>;

const opposite = {
  price_above: 'price_below',
  price_below: 'price_above',
  rise: 'fall',
  fall: 'rise',
} as const satisfies Record<ReminderType, ReminderType>;

/** Enough for a price to come back as it was typed. */
const levelDigits = 18;

const turned = ({ type, value }: Level): Level => ({
  type: opposite[type],
  value: isPriceType(type) ? new SafeDecimal(1).div(value).toSignificantDigits(levelDigits).toFixed() : value,
});
type Pair = Pick<ExchangeSymbol, 'baseDisplay' | 'quoteDisplay' | 'options' | 'precision'>;

/** A level of a pair as it trades. Where coins are the margin, that is the inverse of what its user reads: a rise is a fall. */
export const tradedLevel = (pair: Pair, level: Level): Level =>
  SymbolUtils.isFuturesCMSymbol(pair) ? turned(level) : level;

/** The same level as its user reads it. */
export const shownLevel = (pair: Pair, level: Level): Level => {
  if (!SymbolUtils.isFuturesCMSymbol(pair)) return level;
  const { type, value } = turned(level);
  const price = new SafeDecimal(value).toDecimalPlaces(pair.precision, SafeDecimal.ROUND_HALF_UP);
  return { type, value: isPriceType(type) ? price.toFixed() : value };
};

/** What is wrong with a level, if anything: one that is reached already would tell at once. */
export const levelProblem = (type: ReminderType, value: string, latest: Numeric | undefined) => {
  const level = new SafeDecimal(value || 0);
  if (!level.greaterThan(0)) return 'reminder_problem_empty';
  if (type === 'fall' && level.greaterThanOrEqualTo(100)) return 'reminder_problem_fall';
  if (latest === undefined || !Number.isFinite(Number(latest))) return undefined;
  if (type === 'price_above' && level.lessThanOrEqualTo(latest)) return 'reminder_problem_above';
  if (type === 'price_below' && level.greaterThanOrEqualTo(latest)) return 'reminder_problem_below';
  return undefined;
};

/** The reminders of each pair together, those of one pair before the others. */
export const groupByPair = (reminders: readonly Reminder[], first?: string) => {
  const groups = Map.groupBy(reminders, ({ base, quote }) => `${base}/${quote}`);
  return [...groups].toSorted(([a], [b]) => Number(b === first) - Number(a === first));
};
