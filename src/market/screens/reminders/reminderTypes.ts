import type { PlainMessageId } from '@/base/texts/translate';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import type { Reminder, ReminderType } from './Reminder';

interface Kind {
  unit: 'price' | 'percent';
  /** Equivalent alert for the inverse price: a rise by 25% is a fall by 20%. */
  inverse: { type: ReminderType; level: (level: SafeDecimal) => SafeDecimal };
  /** Text id of a validation error. Levels that are already reached are invalid, as the alert would be sent immediately. */
  problem: (level: SafeDecimal, latest: SafeDecimal) => PlainMessageId | false;
}

const invertPrice = (price: SafeDecimal) => new SafeDecimal(1).div(price);

const kinds: Record<ReminderType, Kind> = {
  price_above: {
    unit: 'price',
    inverse: { type: 'price_below', level: invertPrice },
    problem: (level, latest) => level.lessThanOrEqualTo(latest) && 'reminder_problem_above',
  },
  price_below: {
    unit: 'price',
    inverse: { type: 'price_above', level: invertPrice },
    problem: (level, latest) => level.greaterThanOrEqualTo(latest) && 'reminder_problem_below',
  },
  rise: {
    unit: 'percent',
    inverse: { type: 'fall', level: (rise) => rise.times(100).div(rise.plus(100)) },
    problem: () => false,
  },
  fall: {
    unit: 'percent',
    inverse: { type: 'rise', level: (fall) => fall.times(100).div(new SafeDecimal(100).minus(fall)) },
    problem: (level) => level.greaterThanOrEqualTo(100) && 'reminder_problem_fall',
  },
};

/** Unit of the level: alerts are for a price, or for its change in percent. */
export const unitOf = (type: ReminderType) => kinds[type].unit;

type Level = Pick<Reminder, 'type' | 'value'>;

/** Enough to restore the typed price exactly. */
const levelDigits = 18;

const invertLevel = ({ type, value }: Level): Level => {
  const { inverse } = kinds[type];
  const level = inverse.level(new SafeDecimal(value));
  return { type: inverse.type, value: level.toSignificantDigits(levelDigits).toFixed() };
};

type Pair = Pick<ExchangeSymbol, 'baseDisplay' | 'quoteDisplay' | 'options' | 'precision'>;

/** Converts a displayed level into that of the traded pair. For coin-margined pairs, it is inverted: a rise becomes a fall. */
export const toTradedLevel = (pair: Pair, level: Level): Level =>
  SymbolUtils.isFuturesCMSymbol(pair) ? invertLevel(level) : level;

/** Converts the level of a traded pair into the displayed one. */
export const toDisplayedLevel = (pair: Pair, level: Level): Level => {
  if (!SymbolUtils.isFuturesCMSymbol(pair)) return level;
  const { type, value } = invertLevel(level);
  const decimals = unitOf(type) === 'price' ? pair.precision : 2;
  return {
    type,
    value: new SafeDecimal(value).toDecimalPlaces(decimals, SafeDecimal.ROUND_HALF_UP).toFixed(),
  };
};

/**
 * Validates a level as displayed. `latest` is the displayed price, too. Returns the text id of the error, if any. Any price is
 * valid while the current one is unknown.
 */
export const validateLevel = (type: ReminderType, value: string, latest: Numeric | undefined) => {
  const level = new SafeDecimal(value);
  if (!level.greaterThan(0)) return 'reminder_problem_empty';
  return kinds[type].problem(level, new SafeDecimal(orNaN(latest))) || undefined;
};

/** Groups price alerts by pair. The group of the pair `first` comes first. */
export const groupByPair = (reminders: readonly Reminder[], first?: string) => {
  const groups = Map.groupBy(reminders, ({ base, quote }) => `${base}/${quote}`);
  return [...groups].toSorted(([a], [b]) => Number(b === first) - Number(a === first));
};
