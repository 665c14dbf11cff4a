// Types of money amounts and rates in contracts.

import { type JsonObject, type ValueContext, ValueType } from './fields';

type Unit =
  | 'price'
  | 'baseAmount'
  | 'quoteAmount'
  | 'coinAmount'
  | 'usd'
  | 'usdt'
  | 'multiple'
  | 'fraction'
  | 'ratio'
  | 'percent'
  | 'stopValue';
type Sign = 'unsigned' | 'signed' | 'notPositive';

/** In requests, amounts are decimal texts, unless `isNumber` is set. Responses can contain both. */
export class AmountType extends ValueType {
  constructor(
    readonly unit: Unit,
    readonly sign: Sign = 'unsigned',
    readonly isNumber = false,
  ) {
    const words = [...(sign === 'unsigned' ? [] : [sign]), unit, ...(isNumber ? ['as number'] : [])];
    super(words.join(' '), (value, context) => problemOfAmount({ unit, sign, isNumber }, value, context));
  }
}

/** Price of one base coin in the quote coin. */
export const price = new AmountType('price');
export const baseAmount = new AmountType('baseAmount');
export const quoteAmount = new AmountType('quoteAmount');
/** Amount of a coin that another field names, or that follows from the record's type. */
export const coinAmount = new AmountType('coinAmount');
export const usd = new AmountType('usd');
export const usdt = new AmountType('usdt');
/** A factor, such as leverage. */
export const multiple = new AmountType('multiple');
/** 0.05 is 5%. Rejects values that are probably percentages, and losses above 100%. */
export const fraction = new AmountType('fraction');
/** A fraction without limits, for profits and yearly rates. */
export const ratio = new AmountType('ratio');
/** 5 is 5%. */
export const percent = new AmountType('percent');
/** A stop at a price, a profit or a ratio of the investment. Its type is in another field. */
export const stopValue = new AmountType('stopValue');

/** Allows negative amounts. */
export const signed = ({ unit, isNumber }: AmountType) => new AmountType(unit, 'signed', isNumber);
/** Requires amounts of 0 or less. */
export const notPositive = ({ unit, isNumber }: AmountType) => new AmountType(unit, 'notPositive', isNumber);
/** Requires a number instead of a text, also in requests. */
export const asNumber = ({ unit, sign }: AmountType) => new AmountType(unit, sign, true);

/** Units by type of the stop. Stops of all other types are prices. */
const stopUnits: Record<string, Unit> = {
  profit_ratio: 'fraction',
  profit_amount: 'quoteAmount',
  simple_rate: 'fraction',
  simple_trailing: 'fraction',
  simple_amount: 'quoteAmount',
};
/**
 * Returns the allowed sign and the unit of a stop, which depend on its type. In requests for new bots, `loss_stop` has its type
 * in `loss_stop_type`, and losses are negative. Stops of running bots have it in `stop_type` or `mode`, and can have both signs.
 */
const readStop = (name: string, record: JsonObject): { sign: Sign; unit: Unit } => {
  const isNewBot = /^(loss|profit)_/.test(name);
  // Upper stops, such as `loss_stop_high`, share the type of the lower one.
  const stopType = isNewBot
    ? record[`${name.replace(/_high$/, '')}_type`]
    : (record.stop_type ?? record.mode);
  const unit = stopUnits[String(stopType)];
  if (!unit) return { sign: 'unsigned', unit: 'price' };
  if (!isNewBot) return { sign: 'signed', unit };
  return { sign: name.startsWith('loss') ? 'notPositive' : 'unsigned', unit };
};

const formatProblemOf = (text: string) => {
  if (text === '') return 'it is empty';
  if (text.startsWith('+')) return 'it has a plus sign';
  if (/^-?\d+\.$/.test(text)) return 'it ends in a point';
  if (/^-?[\d.]+e[+-]?\d+$/i.test(text)) return 'it has an exponent';
  return 'it is no plain number';
};

const problemOfAmount = (
  type: Pick<AmountType, 'unit' | 'sign' | 'isNumber'>,
  value: unknown,
  { fieldName, record, isResponse }: ValueContext,
) => {
  const { sign, unit } = type.unit === 'stopValue' ? readStop(fieldName, record) : type;
  if (typeof value !== 'string' && typeof value !== 'number') return 'it is no number';
  if (!isResponse && (typeof value === 'number') !== type.isNumber)
    return type.isNumber ? 'it is a text, not a number' : 'it is a number, not a text';
  if (typeof value === 'string' && !/^-?(0|[1-9]\d*)(\.\d+)?$/.test(value)) return formatProblemOf(value);
  const amount = Number(value);
  if (amount < 0 && sign === 'unsigned') return 'it is below 0';
  if (amount > 0 && sign === 'notPositive') return 'it is above 0';
  if (unit === 'fraction' && (amount < -1 || amount >= 5)) return 'it counts percent';
  return undefined;
};
