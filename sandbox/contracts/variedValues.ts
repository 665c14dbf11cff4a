// Changes that turn a response of the sandbox into one that a different server could send.

import type { Change } from './changeFields';
import { type Field, hasType } from './fields';
import { clientId } from './values';

export const isObject = (value: unknown): value is object => typeof value === 'object' && value !== null;
const isNumeric = (value: unknown) =>
  typeof value === 'number' || (typeof value === 'string' && /^-?\d+(\.\d+)?$/.test(value));

/** Ids, and the message counter of streams. */
const isId = (name: string) => /(^|_)id$|^seq$/i.test(name);
const isPair = (name: string) => /^(base|quote|symbol)$/.test(name);
const isCursor = (name: string) => /cursor|page_token|next_token|next_page/.test(name);
/** Fields of sign-in and verification steps. Whether they are present depends on the step, so they are never removed. */
const isStepField = (name: string) => /^(session_id|require|data)$/.test(name);

/** Real servers may not send this field: it is optional, or assumed. */
const isUncertain = (name: string, field?: Field) =>
  field !== undefined && !isStepField(name) && (field.isOptional || field.isAssumed);

/** Servers omit empty values, but never non-empty lists, cursors of further pages, ids or pairs. */
const canOmit = (value: unknown, name: string, field?: Field) => {
  if (!isUncertain(name, field)) return false;
  if (Array.isArray(value)) return value.length === 0;
  return !value || !(isId(name) || isPair(name) || isCursor(name));
};

const isUncertainNumber = (value: unknown, name: string, field?: Field) =>
  isNumeric(value) && !isId(name) && (!field || isUncertain(name, field));

/** Includes lists of objects that are currently empty. */
const isListOfObjects = (value: unknown, { content }: Field) =>
  Array.isArray(value) && (content.kind === 'list' || isObject(value[0]));

/** One of several literal values, such as a state. */
const isChoice = (value: unknown, name: string, field?: Field) => {
  if (typeof value !== 'string' || !/^[a-z][a-z_]*$/i.test(value)) return false;
  // quote_type is excluded, as it contains a coin.
  if (!field) return /(status|state|(?<!quote_)type|kind|mode|step|reason)$/i.test(name);
  if (field.content.kind !== 'value') return false;
  const { options } = field.content;
  return options.length > 1 || typeof options[0] === 'string';
};

/** Replaces the cursor of the last page, which is empty or 0. */
const replaceLastCursor =
  (lastCursor: unknown): Change =>
  (value, name) =>
    isCursor(name) && !Number(value) && !isObject(value) ? lastCursor : value;

/** Ids that were sent as numbers, so that requests with these numbers can be mapped back. */
const numericIds: string[] = [];
const firstNumericId = 9e15;
const numericIdOf = (id: string) => {
  if (/^[1-9]\d{0,14}$/.test(id)) return Number(id);
  if (!numericIds.includes(id)) numericIds.push(id);
  return firstNumericId + numericIds.indexOf(id);
};
/** Restores the original ids in a part of a request. */
export const restoreIds = (requestPart: unknown): unknown =>
  isObject(requestPart)
    ? JSON.parse(
        JSON.stringify(requestPart),
        (_name, value) => numericIds[Number(value) - firstNumericId] ?? value,
      )
    : requestPart;

/** Changes of a response by the name of the variant. They return undefined to remove a field. */
export const valueChanges = {
  unchanged: (value) => value,
  /** Without optional fields, and without assumed ones, which no real server has confirmed yet. */
  missing: (value, name, field) => (canOmit(value, name, field) ? undefined : value),
  /** Without assumed fields, except for pairs and lists of objects. */
  noAssumedFields: (value, name, field) => {
    if (!field?.isAssumed || isPair(name)) return value;
    // Real servers may send this list elsewhere.
    if (name === 'redeem_fees') return undefined;
    return isListOfObjects(value, field) ? value : undefined;
  },
  nulls: (value, name, field) => (canOmit(value, name, field) ? null : value),
  /** Without numbers that are optional, assumed or undeclared. */
  missingNumbers: (value, name, field) => (isUncertainNumber(value, name, field) ? undefined : value),
  nullNumbers: (value, name, field) => (isUncertainNumber(value, name, field) ? null : value),
  /** Swaps numbers and texts. */
  swappedTypes: (value) => {
    if (typeof value === 'number') return String(value);
    return isNumeric(value) ? Number(value) : value;
  },
  /** Replaces states, types and similar values by unknown ones. */
  unknownValues: (value, name, field) => (isChoice(value, name, field) ? `new_${String(value)}` : value),
  empty: (value) => {
    if (Array.isArray(value)) return [];
    return isObject(value) ? {} : value;
  },
  /** With a field that the app doesn't know, in each object. Its content is arbitrary. */
  moreFields: (value) =>
    isObject(value) && !Array.isArray(value) ? { ...value, new_field: { numericIds: [1] } } : value,
  lastCursor0: replaceLastCursor('0'),
  lastCursorBlank: replaceLastCursor(''),
  lastCursorNull: replaceLastCursor(null),
  /** Sends ids as numbers, except for those that the app has created. */
  numericIds: (value, name, field) => {
    const isCreatedByApp = field !== undefined && hasType(field, clientId);
    return isId(name) && typeof value === 'string' && value && !isCreatedByApp ? numericIdOf(value) : value;
  },
} satisfies Record<string, Change>;
