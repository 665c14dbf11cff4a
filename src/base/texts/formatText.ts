import type { IntlMessageFormat } from 'intl-messageformat';
import { numberFormatOf } from '@/network/number/numberFormatOf';
import { isRTL } from '@/platform/device/isRTL';
import { directionPrefix, isolateAmounts, isolateMaskedValues } from './textDirection';

export type Values = Record<string, string | number | Date>;
type Format = typeof IntlMessageFormat;

let MessageFormat: Format | undefined;

/**
 * Loads the library for plurals, dates and choices, such as `{count, plural, one {# coin} other {# coins}}`. The first page doesn't
 * need it.
 */
export const loadFormats = async (): Promise<void> => {
  MessageFormat ??= (await import('intl-messageformat')).IntlMessageFormat;
};

/** Such as "{coin}" or "{count, number}". */
const simpleValue = /\{(\w+)(, number)?\}/g;
/** Whether a text has no other values, and no apostrophes, which escape characters. It can then be filled without the library. */
const isSimple = (text: string) => !/[{']/.test(text.replace(simpleValue, ''));

const formats = new Map<string, IntlMessageFormat>();
const formatOf = (text: string, locale: string) => {
  if (!MessageFormat) return undefined;
  const key = `${locale} ${text}`;
  const format = formats.get(key) ?? new MessageFormat(text, locale, undefined, { ignoreTag: true });
  formats.set(key, format);
  return format;
};

/** Inserts the values. Texts from servers can be invalid, and are then shown unchanged. */
const withValues = (text: string, locale: string, values: Values): string => {
  if (isSimple(text)) {
    const hasAllValues = [...text.matchAll(simpleValue)].every(([, name = '']) => name in values);
    if (!hasAllValues) return text;
    return text.replace(simpleValue, (_, name: string, isNumber?: string) =>
      isNumber ? numberFormatOf(locale, {}).format(Number(values[name])) : String(values[name]),
    );
  }
  try {
    return String(formatOf(text, locale)?.format(values) ?? text);
  } catch {
    return text;
  }
};

const isUnknown = (value: Values[string]) => String(value) === 'NaN';

/** Replaces the words for NaN, which depend on the language. */
const hideUnknown = (text: string, locale: string): string =>
  text.replaceAll(numberFormatOf(locale, {}).format(Number.NaN), '--').replaceAll('NaN', '--');

const fill = (text: string, locale: string, values: Values): string => {
  const filled = withValues(text, locale, values);
  const hasUnknown = Object.values(values).some(isUnknown);
  return hasUnknown ? hideUnknown(filled, locale) : filled;
};

/** Inserts values into a text of the app. Unknown numbers become "--". */
export const formatText = (text: string, locale: string, values: Values): string => {
  if (!isRTL(locale)) return fill(text, locale, values);
  // Browsers reorder Latin letters and numbers in right-to-left texts. Without the first step, "+353 *** 12" would read
  // "12 *** 353+".
  const filled = fill(text, locale, isolateMaskedValues(values, locale));
  // "2.50 USDT" would read "USDT 2.50". Number and unit can be two values, so this comes after filling.
  const withAmounts = isolateAmounts(filled, locale);
  // A text that begins with a value, such as "{coin} …", would read from left to right.
  return directionPrefix(text, locale) + withAmounts;
};
