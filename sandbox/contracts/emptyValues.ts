// Simulates servers that write empty values in other ways.

import { AmountType } from './amounts';
import type { Change } from './changeFields';
import { type Field, hasType, type ValueOption } from './fields';
import {
  boolean,
  decimalText,
  integer,
  looseBoolean,
  never,
  number,
  numeric,
  textList,
  timestamp,
  timestampMs,
  timestampSeconds,
} from './values';

const isZero = (value: unknown) => value === 0 || /^0(\.0+)?$/.test(String(value));
const isEmpty = (value: unknown) =>
  value === undefined || value === null || value === '' || (Array.isArray(value) && value.length === 0);

const includesAny = (options: readonly ValueOption[], types: readonly ValueOption[]) =>
  options.some((option) => types.includes(option));

const isPrice = (option: ValueOption) =>
  option instanceof AmountType && (option.unit === 'price' || option.unit === 'stopValue');
/** A price of 0 means that there is none, except for average costs. */
const isPriceLevel = (name: string, options: readonly ValueOption[]) =>
  options.some(isPrice) ||
  /((?<!cost_)price|stop|condition)(_high|_up|_down|_ratio|_percentage)?$/.test(name);

const isTimestamp = (name: string, options: readonly ValueOption[]) =>
  includesAny(options, [timestamp, timestampMs, timestampSeconds]) || /(time|timestamp|_at|_ts)$/.test(name);

const isIdOrCursor = (name: string) => /(^|_)id$|cursor|page_token|next_token/.test(name);

const isAmount = (name: string, field: Field | undefined, options: readonly ValueOption[]) => {
  // Without a declaration, only the name is known.
  if (!field) return !/^(is|has)_|(state|status|type|mode|count)$/.test(name);
  return (
    options.some((option) => option instanceof AmountType) || includesAny(options, [decimalText, numeric])
  );
};

/** Values that servers use for a missing field of this kind. The first matching rule applies. */
const emptyValuesFor = (value: unknown, name: string, field?: Field): readonly unknown[] => {
  const isList = field && (field.content.kind === 'list' || hasType(field, textList));
  if (isList || Array.isArray(value)) return [[], null];
  if (field && field.content.kind !== 'value') return [null];
  const options = field?.content.kind === 'value' ? field.content.options : [];
  if (isPriceLevel(name, options)) return [0, '0.00000000', '', null];
  if (isTimestamp(name, options) || isIdOrCursor(name)) return [0, '', null];
  // An amount of 0 is a valid value, so only its notation changes.
  if (isZero(value))
    return typeof value === 'string' && isAmount(name, field, options) ? [0, '0.00000000'] : [value];
  // These can't be texts.
  return includesAny(options, [boolean, looseBoolean, integer, number]) ? [null] : ['', null];
};

/** Varies how empty and missing values are written, to test that the app reads each notation that servers use for them. */
export const varyEmptyValues = (): Change => {
  let replacedCount = 0;
  return (value, name, field) => {
    const mustBeMissing = field !== undefined && hasType(field, never);
    if (mustBeMissing || !(isEmpty(value) || isZero(value))) return value;
    const emptyValues = emptyValuesFor(value, name, field);
    replacedCount += 1;
    return emptyValues[replacedCount % emptyValues.length];
  };
};
