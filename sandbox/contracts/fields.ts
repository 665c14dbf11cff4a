const isText = (value: unknown) => typeof value === 'string' && value !== '';
const isDecimal = (value: unknown) => typeof value === 'string' && /^-?\d+(\.\d+)?$/.test(value);

/** What a value must be. */
const kinds: Record<string, (value: unknown) => boolean> = {
  text: isText,
  /** The id under which the server books a change once. Where no field is one, it knows of none. */
  ownId: isText,
  id32: (value) => typeof value === 'string' && /^\w{32}$/.test(value),
  /** A text that may be empty. */
  blank: (value) => typeof value === 'string',
  decimal: isDecimal,
  /** A price that its user may leave open: "" is none, 0 is one. */
  limit: (value) => value === '' || isDecimal(value),
  /** The same for a fraction: what counts percent is too large by far. */
  share: (value) => value === '' || (isDecimal(value) && Math.abs(Number(value)) < 5),
  number: (value) => typeof value === 'number',
  count: Number.isInteger,
  flag: (value) => typeof value === 'boolean',
  /** A point in time in milliseconds: what counts seconds is too small by far. */
  ms: (value) => Number(value) > 1e11 && Number.isInteger(value),
  /** Whole days, in milliseconds. */
  days: (value) => Number(value) > 0 && Number(value) % 86_400_000 === 0,
  /** A day of the calendar: 2023-01-31. */
  date: (value) => typeof value === 'string' && /^\d{4}-\d\d-\d\d$/.test(value),
  /** The same in seconds. */
  seconds: (value) => Number(value) > 1e8 && Number(value) < 1e11 && Number.isInteger(value),
  /** An amount in a token's smallest unit, which may be longer than a number can hold. */
  units: (value) => typeof value === 'string' && /^\d+$/.test(value),
  /** Of a wallet or a contract. */
  address: (value) => typeof value === 'string' && /^0x[\da-f]{40}$/i.test(value),
  any: () => true,
  /** An amount that is only there where it isn't 0. */
  some: (value) => isDecimal(value) && Number(value) !== 0,
  /** With "?" behind its name: a field that isn't there, though one might expect it. */
  never: () => false,
};

interface Field {
  name: string;
  isOptional: boolean;
  isList: boolean;
  /** Kinds and texts with "|" between them, or a record. */
  holds: string | Field[][];
}

/**
 * Reads `coin amount:decimal side:BUY|SELL note?:blank orders[id price?:decimal] …`. A field is a text unless it says more;
 * "?" lets it be missing, "{}" makes it a record, "[]" a list of them, and "…" stands for fields that nobody has settled.
 * "~" before its name tells that it was made up for this sandbox, though others have settled the address.
 * `v2|v2` is always v2, `decimal|null` an amount or null. A record of several forms has a "/" between them, and tells by the
 * first field which one it is; what fits none is held against the last.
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
      const [, name = '', mark, holds = 'text'] = /^~?([^?:]+)(\?)?(?::(.+))?$/.exec(word) ?? [];
      if (!kinds[holds] && !holds.includes('|')) throw new Error(`No kind of field: ${word}`);
      const isList = words[0] === '[';
      const isRecord = isList || words[0] === '{';
      if (isRecord) words.shift();
      fields.push({ name, isOptional: mark === '?', isList, holds: isRecord ? read() : holds });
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

const faultsIn = (forms: Field[][], value: unknown, where: string): string[] => {
  if (typeof value !== 'object' || value === null || Array.isArray(value)) return [`${where} is no record`];
  const record = value as Record<string, unknown>;
  const isMeant = ([first]: Field[]) =>
    !first || faultsOf(first.holds, record[first.name], where, first.isList).length === 0;
  return faultsInForm(forms.find(isMeant) ?? forms.at(-1) ?? [], record, where);
};

const faultsInForm = (fields: Field[], record: Record<string, unknown>, where: string): string[] => {
  const known = new Set(fields.map(({ name }) => name));
  const extra = known.has('…') ? [] : Object.keys(record).filter((name) => !known.has(name));
  return [
    ...extra.map((name) => `${where} has an unknown field: ${name}`),
    ...fields.flatMap(({ name, isOptional, isList, holds }) => {
      const held = record[name];
      if (name === '…' || (isOptional && held === undefined)) return [];
      return faultsOf(holds, held, `${where}/${name}`, isList);
    }),
  ];
};

const faultsOf = (holds: Field['holds'], held: unknown, place: string, isList: boolean): string[] => {
  if (held === undefined) return [`${place} is missing`];
  if (typeof holds !== 'string') {
    if (!isList) return faultsIn(holds, held, place);
    if (!Array.isArray(held)) return [`${place} is no list`];
    return [...new Set(held.flatMap((item) => faultsIn(holds, item, place)))];
  }
  const fits = (value: unknown) =>
    holds.split('|').some((one) => kinds[one]?.(value) ?? one === String(value));
  const isRight = fits(held) || (place.startsWith('query/') && fits(readText(held)));
  return isRight ? [] : [`${place} is no ${holds}: ${show(held)}`];
};

const read = new Map<string, Field[][]>();

/** Names each value that is not as the line says. */
export const findFaults = (line: string | undefined, value: unknown, where: string): string[] => {
  if (line === undefined) return [];
  const fields = read.get(line) ?? readFields(line.replace(/^\[/, 'list['));
  read.set(line, fields);
  return line.startsWith('[') ? faultsIn(fields, { list: value }, where) : faultsIn(fields, value, where);
};
