// Types of values in contracts. Amounts of money are in `amounts.ts`.

import { day } from '../core/spans';
import { ValueType } from './fields';

/** Describes a value in an error message. Values with several digits are replaced by their type, to group equal messages. */
export const describeValue = (value: unknown) =>
  /\d{2}|[{[]/.test(JSON.stringify(value)) ? typeof value : JSON.stringify(value);

const defineType = (name: string, isValid: (value: unknown) => boolean) =>
  new ValueType(name, (value) => (isValid(value) ? undefined : describeValue(value)));

const isText = (value: unknown) => typeof value === 'string' && value !== '';
const isDecimal = (value: unknown) => typeof value === 'string' && /^-?\d+(\.\d+)?$/.test(value);
const isNumeric = (value: unknown) => Number.isFinite(value) || isDecimal(value);

/** Text that isn't empty. */
export const text = defineType('text', isText);
/** Text that can be empty. */
export const anyText = defineType('anyText', (value) => typeof value === 'string');
export const textList = defineType(
  'textList',
  (value) => Array.isArray(value) && value.every((item) => isText(item)),
);

/** Text or integer. */
export const id = defineType('id', (value) => isText(value) || Number.isSafeInteger(value));
export const id32 = defineType('id32', (value) => typeof value === 'string' && /^\w{32}$/.test(value));
/** Id that the app gives to a change, by which the server recognizes repeated requests. */
export const clientId = defineType('clientId', isText);
/** Cursor of the next page. The last page has an empty one, or 0. */
export const cursor = defineType(
  'cursor',
  (value) => value === null || typeof value === 'string' || Number.isInteger(value),
);
/** Address of a wallet or contract. */
export const chainAddress = defineType(
  'chainAddress',
  (value) => typeof value === 'string' && /^0x[\da-f]{40}$/i.test(value),
);

export const number = defineType('number', (value) => typeof value === 'number');
export const integer = defineType('integer', Number.isInteger);
export const decimalText = defineType('decimalText', isDecimal);
/** Number, or decimal text. */
export const numeric = defineType('numeric', isNumeric);
/** Amount in the smallest unit of a token, as text, as it can exceed the range of numbers. */
export const smallestUnits = defineType(
  'smallestUnits',
  (value) => typeof value === 'string' && /^\d+$/.test(value),
);

export const boolean = defineType('boolean', (value) => typeof value === 'boolean');
/** Can also be 0, 1, "true" or "false". */
export const looseBoolean = defineType('looseBoolean', (value) => /^(true|false|0|1)$/.test(String(value)));
/** 1 if the price must rise to the condition, -1 if it must fall. */
export const priceDirection = defineType('priceDirection', (value) => /^-?1$/.test(String(value)));

/** Timestamp in milliseconds. Timestamps in seconds are rejected. */
export const timestampMs = defineType(
  'timestampMs',
  (value) => Number(value) > 1e11 && Number.isInteger(value),
);
export const timestampSeconds = defineType(
  'timestampSeconds',
  (value) => Number(value) > 1e8 && Number(value) < 1e11 && Number.isInteger(value),
);
/** Timestamp in seconds or milliseconds, as number or text. */
export const timestamp = defineType(
  'timestamp',
  (value) => isNumeric(value) && Number(value) > 1e8 && Number.isInteger(Number(value)),
);
/** Duration in milliseconds that is a multiple of a day. */
export const wholeDaysMs = defineType(
  'wholeDaysMs',
  (value) => Number(value) > 0 && Number(value) % day === 0,
);
/** Date like 2023-01-31. */
export const date = defineType(
  'date',
  (value) => typeof value === 'string' && /^\d{4}-\d\d-\d\d$/.test(value),
);

/** Any object or list, or null. */
export const anyObject = defineType('anyObject', (value) => typeof value === 'object');
/** Value that the app sends back unchanged, or signs. */
export const opaque = defineType('opaque', () => true);
/** Used for optional fields that must be missing. */
export const never = defineType('never', () => false);
