// Checks data against the declarations in contracts.

import {
  allowsAnyFields,
  contentOf,
  type Field,
  type Fields,
  type FieldType,
  isRecord,
  type JsonObject,
  readFields,
  type ValueContext,
  type ValueOption,
  ValueType,
} from './fields';
import { describeValue } from './values';

/** Query parameters are always texts: parses numbers and booleans. */
const readParameter = (value: unknown): unknown =>
  typeof value === 'string' && /^(-?\d+|true|false)$/.test(value) ? JSON.parse(value) : value;

const parseJson = (text: string): unknown => {
  try {
    return JSON.parse(text);
  } catch {
    // Malformed text becomes undefined, which is no record, so the caller reports a fault instead
    // of throwing.
    return undefined;
  }
};

/** Returns the form that the object matches completely, or else the closest one. */
export const findForm = (forms: readonly Fields[], record: JsonObject, path: string): Fields => {
  // Runs the full check, nested fields included, so forms within forms are resolved recursively.
  const matches = (form: Fields) => faultsInForm(form, record, path).length === 0;
  const matchesFirstField = (form: Fields) => {
    // The first declared field tells the forms apart, so its position in a declaration matters:
    // with kind first, { kind: 'rate', conf: { least: '8' } } is compared with the rate form. An
    // optional first field must be present to match, because faultsOfField doesn't look at
    // isOptional.
    const [firstField] = readFields(form);
    return !firstField || faultsOfField(...firstField, record, path).length === 0;
  };
  // A single form needs no search, as the caller reports its faults in any case.
  const form = forms.length === 1 ? forms[0] : (forms.find(matches) ?? forms.find(matchesFirstField));
  return form ?? forms.at(-1) ?? {};
};

const faultsInForm = (form: Fields, record: JsonObject, path: string): string[] => {
  const fields = readFields(form);
  const unknownNames = allowsAnyFields(form) ? [] : Object.keys(record).filter((name) => !fields.has(name));
  return [
    ...unknownNames.map((name) => `${path} has an unknown field: ${name}`),
    ...[...fields].flatMap(([name, field]) => {
      // null doesn't count as omitted, so it is still checked against the declared content.
      const isOmitted = field.isOptional && record[name] === undefined;
      return isOmitted ? [] : faultsOfField(name, field, record, path);
    }),
  ];
};

const faultsOfField = (name: string, { content }: Field, record: JsonObject, path: string): string[] => {
  const value = record[name];
  const fieldPath = `${path}/${name}`;
  if (value === undefined) return [`${fieldPath} is missing`];
  if (content.kind !== 'value') return faultsInObjects(content, value, fieldPath);
  // Nested paths keep their beginning, so a field at reply/orders/price still belongs to a
  // response.
  const isResponse = /^(reply|the server)/.test(path);
  return faultsOfValue(content.options, value, fieldPath, { fieldName: name, record, isResponse });
};

const faultsInObjects = (
  { kind, forms }: { kind: 'object' | 'list' | 'jsonText'; forms: readonly Fields[] },
  value: unknown,
  path: string,
): string[] => {
  const faultsInObject = (object: unknown) =>
    isRecord(object) ? faultsInForm(findForm(forms, object, path), object, path) : [`${path} is no record`];
  if (kind === 'object') return faultsInObject(value);
  if (kind === 'jsonText') return value === '' ? [] : faultsInObject(parseJson(String(value)));
  // Paths contain no index, so the Set merges equal faults: two orders without a price give a
  // single "reply/orders/price is missing".
  return Array.isArray(value) ? [...new Set(value.flatMap(faultsInObject))] : [`${path} is no list`];
};

const problemOf = (option: ValueOption, value: unknown, context: ValueContext) => {
  if (option instanceof ValueType) return option.problemOf(value, context);
  // Literals are compared as texts, so 0 matches '0'. Arrays are excluded because String(['LONG'])
  // is 'LONG' and would pass for that literal.
  return String(option) === String(value) && !Array.isArray(value) ? undefined : describeValue(value);
};

const nameOf = (option: ValueOption) => (option instanceof ValueType ? option.name : JSON.stringify(option));

const faultsOfValue = (
  options: readonly ValueOption[],
  value: unknown,
  path: string,
  context: ValueContext,
): string[] => {
  const isValid = (candidate: unknown) =>
    options.some((option) => problemOf(option, candidate, context) === undefined);
  // The raw value comes first, so that a type for texts can accept '12' as it is. Only then is a
  // query parameter tried again as the number 12.
  if (isValid(value) || (path.startsWith('query') && isValid(readParameter(value)))) return [];
  const [firstOption = ''] = options;
  return [`${path} is no ${options.map(nameOf).join(' or ')}: ${problemOf(firstOption, value, context)}`];
};

/**
 * Returns a description of each value that doesn't match the declared object or list. `path` starts with what is checked: "query",
 * "body", "reply", or for messages of sockets "the app" or "the server".
 */
export const findFaults = (type: FieldType | undefined, value: unknown, path: string): string[] => {
  if (type === undefined) return [];
  const content = contentOf(type);
  // A plain value type here is a mistake in the declaration, not in the data, so it throws instead
  // of returning a fault.
  if (content.kind === 'value') throw new Error('Only objects and lists can be checked');
  return faultsInObjects(content, value, path);
};
