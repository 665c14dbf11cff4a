/**
 * What figures about money count. Their fields' kinds are these words, written large, as in `price:Price gain:±Quote`. "±" lets a
 * figure be below 0, "-" lets it be nothing else, and "#" makes it a number where we send it: all others are plain texts.
 */
const units = new Set([
  /** Of the pair as it trades: what one base coin costs. */
  'Price',
  'Base',
  'Quote',
  /** Of the coin that is named beside it, or that only the record's own kind tells. */
  'Coin',
  'Usd',
  'Usdt',
  /** A multiple, such as a leverage. */
  'Times',
  /** 0.05 is 5 %. What counts percent is too large by far, and nobody loses more than all. */
  'Fraction',
  /** The same for gains and yearly rates, which know no bound. */
  'Ratio',
  /** 5 is 5 %. */
  'Percent',
  /** Where a bot ends: at a price, a gain or its part of what was put in, as the type beside it says. */
  'Stop',
]);
export const isUnit = (kind: string) => units.has(kind.replace(/^[±-]?#?/, ''));

export type Item = Record<string, unknown>;
export const isRecord = (value: unknown): value is Item =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

const stopUnits: Record<string, string> = {
  profit_ratio: 'Fraction',
  profit_amount: 'Quote',
  simple_rate: 'Fraction',
  simple_trailing: 'Fraction',
  simple_amount: 'Quote',
};
/** New bots name the type after the stop, and end at a loss below 0. What runs may keep a part of its gain. */
const readStop = (name: string, record: Item): [mark: string, unit: string] => {
  const isNew = /^(loss|profit)_/.test(name);
  const type = isNew ? record[`${name.replace(/_high$/, '')}_type`] : (record.stop_type ?? record.mode);
  const unit = stopUnits[String(type)];
  if (!unit) return ['', 'Price'];
  return [isNew ? (name.startsWith('loss') ? '-' : '') : '±', unit];
};

const whyNotPlain = (text: string) => {
  if (text === '') return 'it is empty';
  if (text.startsWith('+')) return 'it has a plus sign';
  if (/^-?\d+\.$/.test(text)) return 'it ends in a point';
  if (/^-?[\d.]+e[+-]?\d+$/i.test(text)) return 'it has an exponent';
  return 'it is no plain number';
};

/** Says in a few words what is wrong with a figure. Servers may tell numbers as well as texts. */
export const flawOf = (kind: string, value: unknown, isTold: boolean, name: string, record: Item) => {
  const [, ownMark = '', number, word = ''] = /^([±-])?(#)?(\w+)$/.exec(kind) ?? [];
  const [mark, unit] = word === 'Stop' ? readStop(name, record) : [ownMark, word];
  if (typeof value !== 'string' && typeof value !== 'number') return 'it is no figure';
  if (!isTold && (typeof value === 'number') !== Boolean(number))
    return number ? 'it is a text, not a number' : 'it is a number, not a text';
  if (typeof value === 'string' && !/^-?(0|[1-9]\d*)(\.\d+)?$/.test(value)) return whyNotPlain(value);
  const figure = Number(value);
  if (figure < 0 && !mark) return 'it is below 0';
  if (figure > 0 && mark === '-') return 'it is above 0';
  if (unit === 'Fraction' && (figure < -1 || figure >= 5)) return 'it counts percent';
  return undefined;
};
