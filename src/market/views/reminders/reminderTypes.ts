import type { PlainMessageId } from '@/base/texts/translate';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import type { Reminder, ReminderType } from '@/market/reminders/Reminder';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';

interface Kind {
  /** Its level is a price; else a percentage. */
  isPrice: boolean;
  /** The same for the inverse price: what has risen by 25 % has fallen by 20 % there. */
  inverse: { type: ReminderType; level: (level: SafeDecimal) => SafeDecimal };
  /** What is wrong with a level: one that is reached already would tell at once. */
  problem: (level: SafeDecimal, latest: SafeDecimal) => PlainMessageId | false;
}

const oneOver = (price: SafeDecimal) => new SafeDecimal(1).div(price);

const kinds: Record<ReminderType, Kind> = {
  price_above: {
    isPrice: true,
    inverse: { type: 'price_below', level: oneOver },
    problem: (level, latest) => level.lessThanOrEqualTo(latest) && 'reminder_problem_above',
  },
  price_below: {
    isPrice: true,
    inverse: { type: 'price_above', level: oneOver },
    problem: (level, latest) => level.greaterThanOrEqualTo(latest) && 'reminder_problem_below',
  },
  rise: {
    isPrice: false,
    inverse: { type: 'fall', level: (rise) => rise.times(100).div(rise.plus(100)) },
    problem: () => false,
  },
  fall: {
    isPrice: false,
    inverse: { type: 'rise', level: (fall) => fall.times(100).div(new SafeDecimal(100).minus(fall)) },
    problem: (level) => level.greaterThanOrEqualTo(100) && 'reminder_problem_fall',
  },
};

/** Whether a price is waited for, and not a change. */
export const isPriceType = (type: ReminderType) => kinds[type].isPrice;

type Level = Pick<Reminder, 'type' | 'value'>;

/** Enough for a price to come back as it was typed. */
const levelDigits = 18;

const turned = ({ type, value }: Level): Level => {
  const { inverse } = kinds[type];
  const level = inverse.level(new SafeDecimal(value));
  return { type: inverse.type, value: level.toSignificantDigits(levelDigits).toFixed() };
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

/** What is wrong with a level, if anything. Without a known price, any can be waited for. */
export const levelProblem = (type: ReminderType, value: string, latest: Numeric | undefined) => {
  const level = new SafeDecimal(value);
  if (!level.greaterThan(0)) return 'reminder_problem_empty';
  return kinds[type].problem(level, new SafeDecimal(orNaN(latest))) || undefined;
};

/** The reminders of each pair together, those of one pair before the others. */
export const groupByPair = (reminders: readonly Reminder[], first?: string) => {
  const groups = Map.groupBy(reminders, ({ base, quote }) => `${base}/${quote}`);
  return [...groups].toSorted(([a], [b]) => Number(b === first) - Number(a === first));
};
