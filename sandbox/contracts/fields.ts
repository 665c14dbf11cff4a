import { day } from '../core/spans';
import { flawOf, isRecord, isUnit, type Item } from './figures';

const isText = (value: unknown) => typeof value === 'string' && value !== '';
const isDecimal = (value: unknown) => typeof value === 'string' && /^-?\d+(\.\d+)?$/.test(value);
const isFigure = (value: unknown) => Number.isFinite(value) || isDecimal(value);

/** Validators by type of field. Amounts of money have a unit from `figures` instead. */
const kinds: Record<string, (value: unknown) => boolean> = {
  text: isText,
  /** Client id of a change, by which the server recognizes repeated requests. Without such a field, it doesn't. */
  ownId: isText,
  id32: (value) => typeof value === 'string' && /^\w{32}$/.test(value),
  /** Text that can be empty. */
  blank: (value) => typeof value === 'string',
  decimal: isDecimal,
  number: (value) => typeof value === 'number',
  count: Number.isInteger,
  /** 1 if the price must rise to the condition, -1 if it must fall. */
  direction: (value) => /^-?1$/.test(String(value)),
  flag: (value) => typeof value === 'boolean',
  /** Timestamp in milliseconds. Timestamps in seconds are rejected. */
  ms: (value) => Number(value) > 1e11 && Number.isInteger(value),
  /** Duration in milliseconds that is a multiple of a day. */
  days: (value) => Number(value) > 0 && Number(value) % day === 0,
  /** Date like 2023-01-31. */
  date: (value) => typeof value === 'string' && /^\d{4}-\d\d-\d\d$/.test(value),
  /** Timestamp in seconds. */
  seconds: (value) => Number(value) > 1e8 && Number(value) < 1e11 && Number.isInteger(value),
  /** Amount in the smallest unit of a token, as text, as it can exceed the range of numbers. */
  units: (value) => typeof value === 'string' && /^\d+$/.test(value),
  /** Address of a wallet or contract. */
  address: (value) => typeof value === 'string' && /^0x[\da-f]{40}$/i.test(value),
  /** Number that servers send as text or as number. */
  figure: isFigure,
  /** Id, as text or as integer. */
  id: (value) => isText(value) || Number.isSafeInteger(value),
  /** Any object or list, or null. */
  object: (value) => typeof value === 'object',
  texts: (value) => Array.isArray(value) && value.every((one) => isText(one)),
  /** Timestamp in seconds or milliseconds, as number or text. */
  time: (value) => isFigure(value) && Number(value) > 1e8 && Number.isInteger(Number(value)),
  /** Cursor of the next page. The last page has an empty one, or 0. */
  cursor: (value) => value === null || typeof value === 'string' || Number.isInteger(value),
  /** Flag that can also be 0, 1, "true" or "false". */
  toggle: (value) => /^(true|false|0|1)$/.test(String(value)),
  /** Value that the app sends back unchanged, or signs. */
  asTold: () => true,
  /** Used with "?" for fields that must be missing. */
  never: () => false,
};

export interface Field {
  name: string;
  isOptional: boolean;
  /** Assumed by the sandbox. */
  isOwn: boolean;
  isList: boolean;
  /** The object is sent as JSON text. */
  isJson: boolean;
  /** Types and literal values separated by "|", or the fields of an object. */
  holds: string | Field[][];
}

/**
 * Parses field definitions such as `coin amount:Coin side:BUY|SELL note?:blank orders[id price?:Price gain:±Quote] …`:
 *
 * - Fields without a type are texts. "?" marks optional fields, "~" assumed ones, and "…" allows further fields.
 * - "{}" is an object, "[]" a list of objects, `conf:json{…}` an object as JSON text, which can be empty.
 * - `v2|v2` is always v2, `Price|null` can be null, `Price|` can be empty.
 * - "/" separates alternative forms of an object. If none matches completely, problems are reported for the one whose first field
 *   matches, or else for the last one.
 */
const readFields = (line: string): Field[][] => {
  const words = line.match(/[^\s[\]{}]+|[[\]{}]/g) ?? [];
  const parsedLines = (): Field[][] => {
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
        holds: hasFields ? parsedLines() : holds,
      });
    }
    return forms;
  };
  return parsedLines();
};

/** Query parameters are always texts: parses numbers and flags. */
const readText = (value: unknown): unknown =>
  typeof value === 'string' && /^(-?\d+|true|false)$/.test(value) ? JSON.parse(value) : value;

/** Describes a value in an error message. Values with several digits are replaced by their type, to group equal messages. */
const show = (value: unknown) =>
  /\d{2}|[{[]/.test(JSON.stringify(value)) ? typeof value : JSON.stringify(value);

const formOf = (forms: Field[][], record: Item, where: string): Field[] => {
  if (forms.length === 1) return forms[0] ?? [];
  const hasFirstField = ([first]: Field[]) => !first || faultsOf(first, record, where).length === 0;
  const fits = (fields: Field[]) => faultsInForm(fields, record, where).length === 0;
  return forms.find(fits) ?? forms.find(hasFirstField) ?? forms.at(-1) ?? [];
};

const faultsIn = (forms: Field[][], value: unknown, where: string): string[] =>
  isRecord(value) ? faultsInForm(formOf(forms, value, where), value, where) : [`${where} is no record`];

const faultsInForm = (fields: Field[], record: Item, where: string): string[] => {
  const known = new Set(fields.map(({ name }) => name));
  const extra = known.has('…') ? [] : Object.keys(record).filter((name) => !known.has(name));
  return [
    ...extra.map((name) => `${where} has an unknown field: ${name}`),
    ...fields.flatMap((field) => {
      const isMissing = field.isOptional && record[field.name] === undefined;
      return field.name === '…' || isMissing ? [] : faultsOf(field, record, where);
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
  const fieldValue = record[name];
  const place = `${where}/${name}`;
  if (fieldValue === undefined) return [`${place} is missing`];
  if (typeof holds !== 'string') {
    if (isJson) return fieldValue === '' ? [] : faultsIn(holds, parse(String(fieldValue)), place);
    if (!isList) return faultsIn(holds, fieldValue, place);
    if (!Array.isArray(fieldValue)) return [`${place} is no list`];
    return [...new Set(fieldValue.flatMap((item) => faultsIn(holds, item, place)))];
  }
  const isResponse = /^(reply|the server)/.test(where);
  const words = holds.split('|');
  const units = words.filter(isUnit);
  const problemsOf = (value: unknown) => units.map((unit) => flawOf(unit, value, isResponse, name, record));
  const fits = (value: unknown) =>
    problemsOf(value).includes(undefined) ||
    words.some((word) => kinds[word]?.(value) ?? (word === String(value) && !Array.isArray(value)));
  if (fits(fieldValue) || (where.startsWith('query') && fits(readText(fieldValue)))) return [];
  return [`${place} is no ${holds}: ${problemsOf(fieldValue)[0] ?? show(fieldValue)}`];
};

const parsedLines = new Map<string, Field[][]>();
const formsOf = (line: string) => {
  const forms = parsedLines.get(line) ?? readFields(line.replace(/^\[/, 'list['));
  parsedLines.set(line, forms);
  return forms;
};

/** Returns a description of each value that doesn't match the definition. */
export const findFaults = (line: string | undefined, value: unknown, where: string): string[] => {
  if (line === undefined) return [];
  const forms = formsOf(line);
  return line.startsWith('[') ? faultsIn(forms, { list: value }, where) : faultsIn(forms, value, where);
};

/**
 * Returns the new value of a field. Also called for missing optional fields; undefined removes a field. `field` is undefined if
 * it is not part of the definition.
 */
export type Change = (value: unknown, name: string, field?: Field, record?: Item) => unknown;

const changeIn = (holds: Field['holds'], value: unknown, change: Change): unknown => {
  if (Array.isArray(value)) return value.map((item) => changeIn(holds, item, change));
  if (!isRecord(value)) return value;
  const fields = typeof holds === 'string' ? [] : formOf(holds, value, 'reply');
  const entries = Object.entries(value).map(([name, fieldValue]) => {
    const field = fields.find((one) => one.name === name);
    if (field?.holds === 'asTold') return [name, fieldValue];
    return [name, change(changeIn(field?.holds ?? '', fieldValue, change), name, field, value)];
  });
  const missing = fields.filter(({ name, isOptional }) => isOptional && value[name] === undefined);
  const added = missing.map((field) => [field.name, change(undefined, field.name, field, value)]);
  return Object.fromEntries([...entries, ...added].filter(([, fieldValue]) => fieldValue !== undefined));
};

/** Applies a change to all fields of a value, nested ones first. */
export const changeFields = (line = '', value: unknown, change: Change) => {
  const [list] = line.startsWith('[') ? (formsOf(line)[0] ?? []) : [];
  return changeIn(list?.holds ?? formsOf(line), value, change);
};
