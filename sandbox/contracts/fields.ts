// Checks data against the field definitions of contracts.

import { day } from '../core/spans';
import { figureProblem, isRecord, isUnit, type JsonObject } from './figures';

const isText = (value: unknown) => typeof value === 'string' && value !== '';
const isDecimal = (value: unknown) => typeof value === 'string' && /^-?\d+(\.\d+)?$/.test(value);
const isFigure = (value: unknown) => Number.isFinite(value) || isDecimal(value);

/** Validators by type of field. Amounts of money have a unit from `figures` instead. */
const validators: Record<string, (value: unknown) => boolean> = {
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
  texts: (value) => Array.isArray(value) && value.every((text) => isText(text)),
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
  /** Not confirmed by a real server yet. `responseVariants.ts` simulates servers without this field. */
  isAssumed: boolean;
  isList: boolean;
  /** The object is sent as JSON text. */
  isJson: boolean;
  /** Types and literal values separated by "|", or the fields of an object, in each of its alternative forms. */
  definition: string | Field[][];
}

/**
 * Parses field definitions such as `coin amount:Coin side:BUY|SELL note?:blank orders[id price?:Price gain:±Quote] …`:
 *
 * - Fields without a type are texts. "?" marks optional fields, "~" assumed ones, and "…" allows further fields.
 * - "{}" is an object, "[]" a list of objects, `conf:json{…}` an object as JSON text, which can be empty.
 * - A literal value needs a "|": `v2|v2` is always v2, `Price|null` can be null, `Price|` can be empty.
 * - "/" separates alternative forms of an object. If none matches completely, problems are reported for the one whose first field
 *   matches, or else for the last one.
 */
const readFields = (line: string): Field[][] => {
  const words = line.match(/[^\s[\]{}]+|[[\]{}]/g) ?? [];
  const parseForms = (): Field[][] => {
    let fields: Field[] = [];
    const forms = [fields];
    for (let word = words.shift(); word && word !== ']' && word !== '}'; word = words.shift()) {
      if (word === '/') {
        fields = [];
        forms.push(fields);
        continue;
      }
      const [, assumedMark, name = '', optionalMark, definition = 'text'] =
        /^(~)?([^?:]+)(\?)?(?::(.+))?$/.exec(word) ?? [];
      const isJson = definition === 'json';
      if (!validators[definition] && !isUnit(definition) && !isJson && !definition.includes('|'))
        throw new Error(`No kind of field: ${word}`);
      const isList = words[0] === '[';
      const hasFields = isList || words[0] === '{';
      if (hasFields) words.shift();
      const isOptional = optionalMark === '?';
      fields.push({
        name,
        isOptional,
        isAssumed: Boolean(assumedMark),
        isList,
        isJson,
        definition: hasFields ? parseForms() : definition,
      });
    }
    return forms;
  };
  return parseForms();
};

/** Query parameters are always texts: parses numbers and flags. */
const readText = (value: unknown): unknown =>
  typeof value === 'string' && /^(-?\d+|true|false)$/.test(value) ? JSON.parse(value) : value;

/** Describes a value in an error message. Values with several digits are replaced by their type, to group equal messages. */
const describeValue = (value: unknown) =>
  /\d{2}|[{[]/.test(JSON.stringify(value)) ? typeof value : JSON.stringify(value);

const formOf = (forms: Field[][], record: JsonObject, path: string): Field[] => {
  if (forms.length === 1) return forms[0] ?? [];
  const matchesFirstField = ([first]: Field[]) => !first || faultsOfField(first, record, path).length === 0;
  const matches = (fields: Field[]) => faultsInForm(fields, record, path).length === 0;
  return forms.find(matches) ?? forms.find(matchesFirstField) ?? forms.at(-1) ?? [];
};

const faultsInObject = (forms: Field[][], value: unknown, path: string): string[] =>
  isRecord(value) ? faultsInForm(formOf(forms, value, path), value, path) : [`${path} is no record`];

const faultsInForm = (fields: Field[], record: JsonObject, path: string): string[] => {
  const knownNames = new Set(fields.map(({ name }) => name));
  const unknownNames = knownNames.has('…') ? [] : Object.keys(record).filter((name) => !knownNames.has(name));
  return [
    ...unknownNames.map((name) => `${path} has an unknown field: ${name}`),
    ...fields.flatMap((field) => {
      const isMissing = field.isOptional && record[field.name] === undefined;
      return field.name === '…' || isMissing ? [] : faultsOfField(field, record, path);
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

const faultsOfField = (
  { name, definition, isList, isJson }: Field,
  record: JsonObject,
  path: string,
): string[] => {
  const fieldValue = record[name];
  const fieldPath = `${path}/${name}`;
  if (fieldValue === undefined) return [`${fieldPath} is missing`];
  if (typeof definition !== 'string') {
    if (isJson)
      return fieldValue === '' ? [] : faultsInObject(definition, parse(String(fieldValue)), fieldPath);
    if (!isList) return faultsInObject(definition, fieldValue, fieldPath);
    if (!Array.isArray(fieldValue)) return [`${fieldPath} is no list`];
    return [...new Set(fieldValue.flatMap((item) => faultsInObject(definition, item, fieldPath)))];
  }
  const isResponse = /^(reply|the server)/.test(path);
  const words = definition.split('|');
  const units = words.filter(isUnit);
  const problemsOf = (value: unknown) =>
    units.map((unit) => figureProblem(unit, value, isResponse, name, record));
  // A value is valid if one of the units reports no problem, or if one of the types or literal values matches.
  const isValid = (value: unknown) =>
    problemsOf(value).includes(undefined) ||
    words.some((word) => validators[word]?.(value) ?? (word === String(value) && !Array.isArray(value)));
  if (isValid(fieldValue) || (path.startsWith('query') && isValid(readText(fieldValue)))) return [];
  return [`${fieldPath} is no ${definition}: ${problemsOf(fieldValue)[0] ?? describeValue(fieldValue)}`];
};

const formsByLine = new Map<string, Field[][]>();
const formsOf = (line: string) => {
  // A response that is a list starts with "[". The parser needs a name before it.
  const forms = formsByLine.get(line) ?? readFields(line.replace(/^\[/, 'list['));
  formsByLine.set(line, forms);
  return forms;
};

/**
 * Returns a description of each value that doesn't match the definition. `path` starts with what is checked: "query", "body",
 * "reply", or for messages of sockets "the app" or "the server".
 */
export const findFaults = (line: string | undefined, value: unknown, path: string): string[] => {
  if (line === undefined) return [];
  const forms = formsOf(line);
  return line.startsWith('[')
    ? faultsInObject(forms, { list: value }, path)
    : faultsInObject(forms, value, path);
};

/**
 * Returns the new value of a field in `record`. Also called for missing optional fields; undefined removes a field. `field` is
 * undefined if it is not part of the definition.
 */
export type Change = (value: unknown, name: string, field?: Field, record?: JsonObject) => unknown;

const changeIn = (definition: Field['definition'], value: unknown, change: Change): unknown => {
  if (Array.isArray(value)) return value.map((item) => changeIn(definition, item, change));
  if (!isRecord(value)) return value;
  // Only data from servers is changed, so it is read as a reply.
  const fields = typeof definition === 'string' ? [] : formOf(definition, value, 'reply');
  const entries = Object.entries(value).map(([name, fieldValue]) => {
    const field = fields.find((candidate) => candidate.name === name);
    if (field?.definition === 'asTold') return [name, fieldValue];
    return [name, change(changeIn(field?.definition ?? '', fieldValue, change), name, field, value)];
  });
  const missingFields = fields.filter(({ name, isOptional }) => isOptional && value[name] === undefined);
  const addedEntries = missingFields.map((field) => [
    field.name,
    change(undefined, field.name, field, value),
  ]);
  return Object.fromEntries(
    [...entries, ...addedEntries].filter(([, fieldValue]) => fieldValue !== undefined),
  );
};

/** Applies a change to all fields of a value, nested ones first. */
export const changeFields = (line = '', value: unknown, change: Change) => {
  const [listField] = line.startsWith('[') ? (formsOf(line)[0] ?? []) : [];
  return changeIn(listField?.definition ?? formsOf(line), value, change);
};
