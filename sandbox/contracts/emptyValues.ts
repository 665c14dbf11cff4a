// Simulates servers that write empty values in other ways.

import type { Change, Field } from './fields';
import { isUnit } from './figures';

const isZero = (value: unknown) => value === 0 || /^0(\.0+)?$/.test(String(value));
const isEmpty = (value: unknown) =>
  value === undefined || value === null || value === '' || (Array.isArray(value) && value.length === 0);

/** A price of 0 means that there is none, except for average costs. */
const isPriceLevel = (name: string, definition: string) =>
  /Price|Stop/.test(definition) ||
  /((?<!cost_)price|stop|condition)(_high|_up|_down|_ratio|_percentage)?$/.test(name);
const isTimestamp = (name: string, definition: string) =>
  /\b(ms|seconds|time)\b/.test(definition) || /(time|timestamp|_at|_ts)$/.test(name);
/** Ids and cursors. */
const isIdOrCursor = (name: string) => /(^|_)id$|cursor|page_token|next_token/.test(name);
const isAmount = (name: string, field?: Field) =>
  field
    ? String(field.definition)
        .split('|')
        .some((word) => isUnit(word) || /^(decimal|figure)$/.test(word))
    : !/^(is|has)_|(state|status|type|mode|count)$/.test(name);

/** Values that servers use for a missing field of this kind. */
const emptyValuesFor = (value: unknown, name: string, field?: Field): readonly unknown[] => {
  const { definition = '', isList = false } = field ?? {};
  if (isList || definition === 'texts' || Array.isArray(value)) return [[], null];
  if (typeof definition !== 'string') return [null];
  if (isPriceLevel(name, definition)) return [0, '0.00000000', '', null];
  if (isTimestamp(name, definition) || isIdOrCursor(name)) return [0, '', null];
  // An amount of 0 is a valid value, so only its notation changes.
  if (isZero(value)) return typeof value === 'string' && isAmount(name, field) ? [0, '0.00000000'] : [value];
  return /flag|toggle|count|number/.test(definition) ? [null] : ['', null];
};

/** Varies how empty and missing values are written, to test that the app reads each notation that servers use for them. */
export const varyEmptyValues = (): Change => {
  let replacedCount = 0;
  return (value, name, field) => {
    // `never`: the field must be missing.
    if (field?.definition === 'never' || !(isEmpty(value) || isZero(value))) return value;
    const emptyValues = emptyValuesFor(value, name, field);
    replacedCount += 1;
    return emptyValues[replacedCount % emptyValues.length];
  };
};
