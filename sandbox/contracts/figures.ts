// Checks amounts of money against the units in contracts.

/**
 * Units of money amounts and rates, used as field types such as `price:Price gain:±Quote`. "±" allows negative values, "-"
 * requires them. In requests, these fields are decimal texts; "#" requires a number instead.
 */
const units = new Set([
  /** Price of one base coin in the quote coin. */
  'Price',
  'Base',
  'Quote',
  /** Amount of a coin that another field names, or that follows from the record's type. */
  'Coin',
  'Usd',
  'Usdt',
  /** A factor, such as leverage. */
  'Times',
  /** 0.05 is 5%. Rejects values that are probably percentages, and losses above 100%. */
  'Fraction',
  /** A fraction without limits, for profits and yearly rates. */
  'Ratio',
  /** 5 is 5%. */
  'Percent',
  /** A stop at a price, a profit or a ratio of the investment. Its type is in another field. */
  'Stop',
]);
export const isUnit = (kind: string) => units.has(kind.replace(/^[±-]?#?/, ''));

export type JsonObject = Record<string, unknown>;
export const isRecord = (value: unknown): value is JsonObject =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** Units by type of the stop. Stops of all other types are prices. */
const stopUnits: Record<string, string> = {
  profit_ratio: 'Fraction',
  profit_amount: 'Quote',
  simple_rate: 'Fraction',
  simple_trailing: 'Fraction',
  simple_amount: 'Quote',
};
/**
 * Returns the allowed sign and the unit of a stop, which depend on its type. In requests for new bots, `loss_stop` has its type
 * in `loss_stop_type`, and losses are negative. Stops of running bots have it in `stop_type` or `mode`, and can have both signs.
 */
const readStop = (name: string, record: JsonObject): [mark: string, unit: string] => {
  const isNew = /^(loss|profit)_/.test(name);
  // Upper stops, such as `loss_stop_high`, share the type of the lower one.
  const stopType = isNew ? record[`${name.replace(/_high$/, '')}_type`] : (record.stop_type ?? record.mode);
  const unit = stopUnits[String(stopType)];
  if (!unit) return ['', 'Price'];
  return [isNew ? (name.startsWith('loss') ? '-' : '') : '±', unit];
};

const formatProblemOf = (text: string) => {
  if (text === '') return 'it is empty';
  if (text.startsWith('+')) return 'it has a plus sign';
  if (/^-?\d+\.$/.test(text)) return 'it ends in a point';
  if (/^-?[\d.]+e[+-]?\d+$/i.test(text)) return 'it has an exponent';
  return 'it is no plain number';
};

/** Describes what is wrong with a value, or returns undefined. `name` and `record` are needed to find the type of a stop. */
export const figureProblem = (
  kind: string,
  value: unknown,
  isResponse: boolean,
  name: string,
  record: JsonObject,
) => {
  const [, signMark = '', numberMark, unitName = ''] = /^([±-])?(#)?(\w+)$/.exec(kind) ?? [];
  const [mark, unit] = unitName === 'Stop' ? readStop(name, record) : [signMark, unitName];
  if (typeof value !== 'string' && typeof value !== 'number') return 'it is no figure';
  if (!isResponse && (typeof value === 'number') !== Boolean(numberMark))
    return numberMark ? 'it is a text, not a number' : 'it is a number, not a text';
  if (typeof value === 'string' && !/^-?(0|[1-9]\d*)(\.\d+)?$/.test(value)) return formatProblemOf(value);
  const figure = Number(value);
  if (figure < 0 && !mark) return 'it is below 0';
  if (figure > 0 && mark === '-') return 'it is above 0';
  if (unit === 'Fraction' && (figure < -1 || figure >= 5)) return 'it counts percent';
  return undefined;
};
