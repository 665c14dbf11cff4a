// Declares the fields of JSON objects: `{ coin: text, amount: coinAmount, side: oneOf('BUY', 'SELL'), note: optional(text) }`.

export type JsonObject = Record<string, unknown>;
export const isRecord = (value: unknown): value is JsonObject =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** What the check of a value can depend on. */
export interface ValueContext {
  fieldName: string;
  /** The object that contains the field. */
  record: JsonObject;
  isResponse: boolean;
}

/** Type of a single value, such as `text` or `price`: see `values.ts` and `amounts.ts`. */
export class ValueType {
  constructor(
    /** Name for error messages. */
    readonly name: string,
    /** Describes what is wrong with a value. Undefined for valid values. */
    readonly problemOf: (value: unknown, context: ValueContext) => string | undefined,
  ) {}
}

/** The only valid value. It is compared as text: `1` also accepts "1", as queries only contain texts. */
type Literal = string | number | boolean | null;
export type ValueOption = Literal | ValueType;

interface ValueContent {
  kind: 'value';
  options: readonly ValueOption[];
}
type Content =
  | ValueContent
  /** An object, a list of objects, or an object that is sent as JSON text. It has the fields of one of the `forms`. */
  | { kind: 'object' | 'list' | 'jsonText'; forms: readonly Fields[] };

/** What a declaration says about a field. */
export class Field {
  constructor(
    readonly content: Content,
    readonly isOptional: boolean,
    /** Not confirmed by a real server yet. `responseVariants.ts` simulates servers without this field. */
    readonly isAssumed: boolean,
  ) {}
}

const allowsOthers = Symbol('allows other fields');
/** Fields by name. */
export interface Fields {
  [name: string]: FieldType;
  [allowsOthers]?: true;
}
/** A plain object in a declaration stands for an object with these fields. */
export type FieldType = ValueOption | Fields | Field;

/** The fields of an object, or several forms of them by `oneOf`. */
export type ObjectType = Fields | Field;

/** Allows fields that aren't declared: `{ id: text, ...anyFields }`. */
export const anyFields: Fields = { [allowsOthers]: true };
export const allowsAnyFields = (fields: Fields) => fields[allowsOthers] === true;

const isValueOption = (type: FieldType): type is ValueOption =>
  type === null || typeof type !== 'object' || type instanceof ValueType;
const toField = (type: FieldType): Field => {
  if (type instanceof Field) return type;
  const content: Content = isValueOption(type)
    ? { kind: 'value', options: [type] }
    : { kind: 'object', forms: [type] };
  return new Field(content, false, false);
};
export const contentOf = (type: FieldType) => toField(type).content;

const knownFields = new WeakMap<Fields, ReadonlyMap<string, Field>>();
/** Fields by name, in the order of their declaration. */
export const readFields = (fields: Fields): ReadonlyMap<string, Field> => {
  const known = knownFields.get(fields);
  if (known) return known;
  const result = new Map(Object.entries(fields).map(([name, type]) => [name, toField(type)]));
  knownFields.set(fields, result);
  return result;
};

/** The field can be missing. */
export const optional = (type: FieldType) => {
  const { content, isAssumed } = toField(type);
  return new Field(content, true, isAssumed);
};

/** No real server has confirmed this field yet. It is checked like all others. */
export const assumed = (type: FieldType) => {
  const { content, isOptional } = toField(type);
  return new Field(content, isOptional, true);
};

/** Marks all fields as assumed, also those of nested objects. */
export const allAssumed = (fields: Fields): Fields => {
  const assumedFields = [...readFields(fields)].map(([name, { content, isOptional }]) => {
    const assumedContent =
      content.kind === 'value' ? content : { ...content, forms: content.forms.map(allAssumed) };
    return [name, new Field(assumedContent, isOptional, true)];
  });
  return { ...fields, ...Object.fromEntries(assumedFields) };
};

/** The alternative forms of an object. */
const formsOf = (type: FieldType) => {
  const content = contentOf(type);
  if (content.kind !== 'object') throw new Error(`An object is required, not a ${content.kind}`);
  return content.forms;
};
const isValue = (content: Content): content is ValueContent => content.kind === 'value';

/**
 * One of several values, types of values, or forms of an object. If no form matches completely, problems are reported for the one
 * whose first field matches, or else for the last one.
 */
export const oneOf = (...types: FieldType[]) => {
  const contents = types.map(contentOf);
  const content: Content = contents.every(isValue)
    ? { kind: 'value', options: contents.flatMap(({ options }) => options) }
    : { kind: 'object', forms: types.flatMap(formsOf) };
  return new Field(content, false, false);
};

export const listOf = (item: ObjectType) => new Field({ kind: 'list', forms: formsOf(item) }, false, false);

/** An object that is sent as JSON text. The text can be empty. */
export const jsonText = (object: ObjectType) =>
  new Field({ kind: 'jsonText', forms: formsOf(object) }, false, false);

/** Adds fields to each form of an object, unless the form declares them itself. */
export const addFields = (object: ObjectType, fields: Fields) =>
  oneOf(
    ...formsOf(object).map((form) => {
      const missingFields = Object.entries(fields).filter(([name]) => !(name in form));
      return { ...form, ...Object.fromEntries(missingFields) };
    }),
  );

/** Whether a field always has this type. */
export const hasType = ({ content }: Field, type: ValueType) =>
  content.kind === 'value' && content.options.length === 1 && content.options[0] === type;
