import type { Change, Field } from './fields';
import { isUnit } from './figures';

const isZero = (value: unknown) => value === 0 || /^0(\.0+)?$/.test(String(value));
const isEmpty = (value: unknown) =>
  value === undefined || value === null || value === '' || (Array.isArray(value) && value.length === 0);

/** A price of 0 means that there is none, except for average costs. */
const isLevel = (name: string, holds: string) =>
  /Price|Stop/.test(holds) ||
  /((?<!cost_)price|stop|condition)(_high|_up|_down|_ratio|_percentage)?$/.test(name);
const isMoment = (name: string, holds: string) =>
  /\b(ms|seconds|time)\b/.test(holds) || /(time|timestamp|_at|_ts)$/.test(name);
/** Ids and cursors. */
const isName = (name: string) => /(^|_)id$|cursor|page_token|next_token/.test(name);
const isAmount = (name: string, field?: Field) =>
  field
    ? String(field.holds)
        .split('|')
        .some((word) => isUnit(word) || /^(decimal|figure)$/.test(word))
    : !/^(is|has)_|(state|status|type|mode|count)$/.test(name);

/** Values that servers use for a missing field of this kind. */
const formsOf = (value: unknown, name: string, field?: Field): readonly unknown[] => {
  const { holds = '', isList = false } = field ?? {};
  if (isList || holds === 'texts' || Array.isArray(value)) return [[], null];
  if (typeof holds !== 'string') return [null];
  if (isLevel(name, holds)) return [0, '0.00000000', '', null];
  if (isMoment(name, holds) || isName(name)) return [0, '', null];
  // An amount of 0 is a valid value, so only its notation changes.
  if (isZero(value)) return typeof value === 'string' && isAmount(name, field) ? [0, '0.00000000'] : [value];
  return /flag|toggle|count|number/.test(holds) ? [null] : ['', null];
};

/** Replaces empty and missing values by the different notations that servers use for them, in turn. */
export const varyEmptyValues = (): Change => {
  let turn = 0;
  return (value, name, field) => {
    if (field?.holds === 'never' || !(isEmpty(value) || isZero(value))) return value;
    const forms = formsOf(value, name, field);
    turn += 1;
    return forms[turn % forms.length];
  };
};
