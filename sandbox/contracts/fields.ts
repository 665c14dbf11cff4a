import { day } from '../core/spans';
import { flawOf, isRecord, isUnit, type Item } from './figures';

const isText = (value: unknown) => typeof value === 'string' && value !== '';
const isDecimal = (value: unknown) => typeof value === 'string' && /^-?\d+(\.\d+)?$/.test(value);
const isFigure = (value: unknown) => Number.isFinite(value) || isDecimal(value);

/** What a value must be. What counts money has a word for its unit instead, from `figures`. */
const kinds: Record<string, (value: unknown) => boolean> = {
  text: isText,
  /** The id under which the server books a change once. Where no field is one, it knows of none. */
  ownId: isText,
  id32: (value) => typeof value === 'string' && /^\w{32}$/.test(value),
  /** A text that may be empty. */
  blank: (value) => typeof value === 'string',
  decimal: isDecimal,
  number: (value) => typeof value === 'number',
  count: Number.isInteger,
  /** How one waits for a price: until it has risen to it, or fallen. */
  direction: (value) => /^-?1$/.test(String(value)),
  flag: (value) => typeof value === 'boolean',
  /** A point in time in milliseconds: what counts seconds is too small by far. */
  ms: (value) => Number(value) > 1e11 && Number.isInteger(value),
  /** Whole days, in milliseconds. */
  days: (value) => Number(value) > 0 && Number(value) % day === 0,
  /** A day of the calendar: 2023-01-31. */
  date: (value) => typeof value === 'string' && /^\d{4}-\d\d-\d\d$/.test(value),
  /** The same in seconds. */
  seconds: (value) => Number(value) > 1e8 && Number(value) < 1e11 && Number.isInteger(value),
  /** An amount in a token's smallest unit, which may be longer than a number can hold. */
  units: (value) => typeof value === 'string' && /^\d+$/.test(value),
  /** Of a wallet or a contract. */
  address: (value) => typeof value === 'string' && /^0x[\da-f]{40}$/i.test(value),
  /** A figure as servers tell it: a text or a number. */
  figure: isFigure,
  /** Names a record: a text, or a whole number. */
  id: (value) => isText(value) || Number.isSafeInteger(value),
  /** A record or a list of which no more is known, or null for none. */
  object: (value) => typeof value === 'object',
  texts: (value) => Array.isArray(value) && value.every((one) => isText(one)),
  /** A point in time, in seconds or milliseconds, as a number or a text. */
  time: (value) => isFigure(value) && Number(value) > 1e8 && Number.isInteger(Number(value)),
  /** Where a list goes on. What is empty or 0 ends it. */
  cursor: (value) => value === null || typeof value === 'string' || Number.isInteger(value),
  /** A flag that may also be told as 1 or "true". */
  toggle: (value) => /^(true|false|0|1)$/.test(String(value)),
  /** What goes back to the servers as they told it, or is signed: they know it again by nothing else. */
  asTold: () => true,
  /** With "?" behind its name: a field that isn't there, though one might expect it. */
  never: () => false,
};

export interface Field {
  name: string;
  isOptional: boolean;
  /** Made up for this sandbox. */
  isOwn: boolean;
  isList: boolean;
  /** Its record travels as a text. */
  isJson: boolean;
  /** Kinds and texts with "|" between them, or a record. */
  holds: string | Field[][];
}

/**
 * Reads `coin amount:Coin side:BUY|SELL note?:blank orders[id price?:Price gain:±Quote] …`. A field is a text unless it says
 * more; "?" lets it be missing, "{}" makes it a record, "[]" a list of them, and "…" stands for fields that nobody has settled.
 * "~" before its name tells that it was made up for this sandbox, though others have settled the address. `v2|v2` is always v2,
 * `Price|null` a price or null, `Price|` one that may be left empty. `conf:json{…}` is a record that travels as a text, which is
 * empty for none. A record of several forms has a "/" between them: what fits none of them is held against the one whose first
 * field it has, or else against the last.
 */
const readFields = (line: string): Field[][] => {
  const words = line.match(/[^\s[\]{}]+|[[\]{}]/g) ?? [];
  const read = (): Field[][] => {
    let fields: Field[] = [];
    const forms = [fields];
    for (let word = words.shift(); word && word !== ']' && word !== '}'; word = words.shift()) {
      if (word === '/') {
        fields = [];
        forms.push(fields);
        continue;
      }
      const [, own, name = '', mark, holds = 'text'] = /^(~)?([^?:]+)(\?)?(?::(.+))?$/.exec(word) ?? [];
      const isJson = holds === 'json';
      if (!kinds[holds] && !isUnit(holds) && !isJson && !holds.includes('|'))
        throw new Error(`No kind of field: ${word}`);
      const isList = words[0] === '[';
      const hasFields = isList || words[0] === '{';
      if (hasFields) words.shift();
      const isOptional = mark === '?';
      fields.push({
        name,
        isOptional,
        isOwn: Boolean(own),
        isList,
        isJson,
        holds: hasFields ? read() : holds,
      });
    }
    return forms;
  };
  return read();
};

/** The texts of an address stand for numbers and flags, too. */
const readText = (value: unknown): unknown =>
  typeof value === 'string' && /^(-?\d+|true|false)$/.test(value) ? JSON.parse(value) : value;

/** A value as a difference tells it: the same for all amounts, ids and times. */
const show = (value: unknown) =>
  /\d{2}|[{[]/.test(JSON.stringify(value)) ? typeof value : JSON.stringify(value);

const formOf = (forms: Field[][], record: Item, where: string): Field[] => {
  if (forms.length === 1) return forms[0] ?? [];
  const isMeant = ([first]: Field[]) => !first || faultsOf(first, record, where).length === 0;
  const fits = (fields: Field[]) => faultsInForm(fields, record, where).length === 0;
  return forms.find(fits) ?? forms.find(isMeant) ?? forms.at(-1) ?? [];
};

const faultsIn = (forms: Field[][], value: unknown, where: string): string[] =>
  isRecord(value) ? faultsInForm(formOf(forms, value, where), value, where) : [`${where} is no record`];

const faultsInForm = (fields: Field[], record: Item, where: string): string[] => {
  const known = new Set(fields.map(({ name }) => name));
  const extra = known.has('…') ? [] : Object.keys(record).filter((name) => !known.has(name));
  return [
    ...extra.map((name) => `${where} has an unknown field: ${name}`),
    ...fields.flatMap((field) => {
      const isLeftOut = field.isOptional && record[field.name] === undefined;
      return field.name === '…' || isLeftOut ? [] : faultsOf(field, record, where);
    }),
  ];
};

const parse = (text: string): unknown => {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
};

const faultsOf = ({ name, holds, isList, isJson }: Field, record: Item, where: string): string[] => {
  const held = record[name];
  const place = `${where}/${name}`;
  if (held === undefined) return [`${place} is missing`];
  if (typeof holds !== 'string') {
    if (isJson) return held === '' ? [] : faultsIn(holds, parse(String(held)), place);
    if (!isList) return faultsIn(holds, held, place);
    if (!Array.isArray(held)) return [`${place} is no list`];
    return [...new Set(held.flatMap((item) => faultsIn(holds, item, place)))];
  }
  const isTold = /^(reply|the server)/.test(where);
  const words = holds.split('|');
  const units = words.filter(isUnit);
  const flawsOf = (value: unknown) => units.map((unit) => flawOf(unit, value, isTold, name, record));
  const fits = (value: unknown) =>
    flawsOf(value).includes(undefined) ||
    words.some((word) => kinds[word]?.(value) ?? (word === String(value) && !Array.isArray(value)));
  if (fits(held) || (where.startsWith('query') && fits(readText(held)))) return [];
  return [`${place} is no ${holds}: ${flawsOf(held)[0] ?? show(held)}`];
};

const read = new Map<string, Field[][]>();
const formsOf = (line: string) => {
  const forms = read.get(line) ?? readFields(line.replace(/^\[/, 'list['));
  read.set(line, forms);
  return forms;
};

/** Names each value that is not as the line says. */
export const findFaults = (line: string | undefined, value: unknown, where: string): string[] => {
  if (line === undefined) return [];
  const forms = formsOf(line);
  return line.startsWith('[') ? faultsIn(forms, { list: value }, where) : faultsIn(forms, value, where);
};

/**
 * Makes another value of one that stands in a record, or that is missing there; undefined leaves it out. Unsettled fields have
 * no line of their own.
 */
export type Change = (value: unknown, name: string, field?: Field, record?: Item) => unknown;

const changeIn = (holds: Field['holds'], value: unknown, change: Change): unknown => {
  if (Array.isArray(value)) return value.map((item) => changeIn(holds, item, change));
  if (!isRecord(value)) return value;
  const fields = typeof holds === 'string' ? [] : formOf(holds, value, 'reply');
  const entries = Object.entries(value).map(([name, held]) => {
    const field = fields.find((one) => one.name === name);
    if (field?.holds === 'asTold') return [name, held];
    return [name, change(changeIn(field?.holds ?? '', held, change), name, field, value)];
  });
  const missing = fields.filter(({ name, isOptional }) => isOptional && value[name] === undefined);
  const added = missing.map((field) => [field.name, change(undefined, field.name, field, value)]);
  return Object.fromEntries([...entries, ...added].filter(([, held]) => held !== undefined));
};

/** Changes every field of a value, the innermost first. */
export const changeFields = (line = '', value: unknown, change: Change) => {
  const [list] = line.startsWith('[') ? (formsOf(line)[0] ?? []) : [];
  return changeIn(list?.holds ?? formsOf(line), value, change);
};
