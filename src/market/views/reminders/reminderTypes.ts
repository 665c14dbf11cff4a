import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import type { Reminder, ReminderType } from '@/market/reminders/Reminder';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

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

/** What a level is for the inverse price: one that has risen by 25 % has fallen by 20 % there. */
const turned = ({ type, value }: Level): Level => {
  const level = new SafeDecimal(value);
  const inverse = isPriceType(type)
    ? new SafeDecimal(1).div(level)
    : level.times(100).div(type === 'rise' ? level.plus(100) : new SafeDecimal(100).minus(level));
  return { type: opposite[type], value: inverse.toSignificantDigits(levelDigits).toFixed() };
};

type Pair = Pick<ExchangeSymbol, 'baseDisplay' | 'quoteDisplay' | 'options' | 'precision'>;

/** A level of a pair as it trades. Where coins are the margin, that is the inverse of what its user reads: a rise is a fall. */
export const tradedLevel = (pair: Pair, level: Level): Level =>
  SymbolUtils.isFuturesCMSymbol(pair) ? turned(level) : level;

/** The same level as its user reads it. */
export const shownLevel = (pair: Pair, level: Level): Level => {
  if (!SymbolUtils.isFuturesCMSymbol(pair)) return level;
  const { type, value } = turned(level);
  const decimals = isPriceType(type) ? pair.precision : 2;
  return {
    type,
    value: new SafeDecimal(value).toDecimalPlaces(decimals, SafeDecimal.ROUND_HALF_UP).toFixed(),
  };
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
