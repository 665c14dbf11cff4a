import type { PlainMessageId } from '@/base/texts/translate';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import type { Reminder, ReminderType } from './Reminder';

interface Kind {
  unit: 'price' | 'percent';
  /** Equivalent alert for the inverse price: a rise by 25% is a fall by 20%. */
  inverse: { type: ReminderType; value: (value: SafeDecimal) => SafeDecimal };
  /** Text id of a validation error. Values that are already reached are invalid, as the alert would be sent immediately. */
  problem: (value: SafeDecimal, latest: SafeDecimal) => PlainMessageId | false;
}

const invertPrice = (price: SafeDecimal) => new SafeDecimal(1).div(price);

const kinds: Record<ReminderType, Kind> = {
  price_above: {
    unit: 'price',
    inverse: { type: 'price_below', value: invertPrice },
    problem: (value, latest) => value.lessThanOrEqualTo(latest) && 'reminder_problem_above',
  },
  price_below: {
    unit: 'price',
    inverse: { type: 'price_above', value: invertPrice },
    problem: (value, latest) => value.greaterThanOrEqualTo(latest) && 'reminder_problem_below',
  },
  rise: {
    unit: 'percent',
    inverse: { type: 'fall', value: (rise) => rise.times(100).div(rise.plus(100)) },
    problem: () => false,
  },
  fall: {
    unit: 'percent',
    inverse: { type: 'rise', value: (fall) => fall.times(100).div(new SafeDecimal(100).minus(fall)) },
    problem: (value) => value.greaterThanOrEqualTo(100) && 'reminder_problem_fall',
  },
};

/** Unit of the value: alerts are for a price, or for its change in percent. */
export const unitOf = (type: ReminderType) => kinds[type].unit;

/** When an alert is sent, such as at a price above 70,000. */
type Condition = Pick<Reminder, 'type' | 'value'>;

/** Enough to restore the typed price exactly. */
const valueDigits = 18;

const invertCondition = ({ type, value }: Condition): Condition => {
  const { inverse } = kinds[type];
  const inverseValue = inverse.value(new SafeDecimal(value));
  return { type: inverse.type, value: inverseValue.toSignificantDigits(valueDigits).toFixed() };
};

type Pair = Pick<ExchangeSymbol, 'baseDisplay' | 'quoteDisplay' | 'options' | 'precision'>;

/**
 * Converts a condition for the displayed price into one for the price of the traded pair. For coin-margined pairs, it is inverted:
 * a rise becomes a fall.
 */
export const toTradedCondition = (pair: Pair, condition: Condition): Condition =>
  SymbolUtils.isFuturesCMSymbol(pair) ? invertCondition(condition) : condition;

/** Converts a condition for the price of the traded pair into one for the displayed price. */
export const toDisplayedCondition = (pair: Pair, condition: Condition): Condition => {
  if (!SymbolUtils.isFuturesCMSymbol(pair)) return condition;
  const { type, value } = invertCondition(condition);
  const decimals = unitOf(type) === 'price' ? pair.precision : 2;
  return {
    type,
    value: new SafeDecimal(value).toDecimalPlaces(decimals, SafeDecimal.ROUND_HALF_UP).toFixed(),
  };
};

/**
 * Validates a condition for the displayed price, whose current value is `latest`. Returns the text id of the error, if any. Any
 * price is valid while the current one is unknown.
 */
export const validateCondition = (type: ReminderType, value: string, latest: Numeric | undefined) => {
  const number = new SafeDecimal(value);
  // An empty text counts as 0.
  if (!number.greaterThan(0)) return 'reminder_problem_empty';
  return kinds[type].problem(number, new SafeDecimal(orNaN(latest))) || undefined;
};

/** Groups price alerts by pair. The group of the pair `first` comes first. */
export const groupByPair = (reminders: readonly Reminder[], first?: string) => {
  const groups = Map.groupBy(reminders, ({ base, quote }) => `${base}/${quote}`);
  return [...groups].toSorted(([a], [b]) => Number(b === first) - Number(a === first));
};
