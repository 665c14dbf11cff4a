import type { IntlMessageFormat } from 'intl-messageformat';
import { numberFormatOf } from '@/network/number/numberFormatOf';
import { isRTL } from '@/platform/device/isRTL';

export type Values = Record<string, string | number | Date>;
type Format = typeof IntlMessageFormat;

let Full: Format | undefined;

/** Brings what plurals, dates and choices need. The first page has none of them, and starts without it. */
export const loadFormats = async (): Promise<void> => {
  Full ??= (await import('intl-messageformat')).IntlMessageFormat;
};

const simpleValue = /\{(\w+)(, number)?\}/g;
const isSimple = (text: string) => !/[{'<]/.test(text.replace(simpleValue, ''));

const formats = new Map<string, IntlMessageFormat>();
const formatOf = (text: string, locale: string) => {
  if (!Full) return undefined;
  const key = `${locale} ${text}`;
  const format = formats.get(key) ?? new Full(text, locale, undefined, { ignoreTag: true });
  formats.set(key, format);
  return format;
};

/** Texts also come from outside: one that can't be formatted is shown as it stands. */
const withValues = (text: string, locale: string, values: Values): string => {
  if (isSimple(text)) {
    const isWhole = [...text.matchAll(simpleValue)].every(([, name = '']) => name in values);
    if (!isWhole) return text;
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

/** Right-to-left sentences that begin with a value, or with a word like "PnL". */
const beginsForeign = /^[^\p{L}]*[{\p{Script=Latin}].*[\u0590-\u08FF]/su;
const rightToLeft = '\u200F';

/** Stands before a text: browsers tell its direction by its first letter, which may be that of a coin. */
export const directionOf = (text: string, locale: string): string =>
  isRTL(locale) && beginsForeign.test(text) ? rightToLeft : '';

const isUnknown = (value: Values[string]) => String(value) === 'NaN';

/** What languages write for a figure that isn't known. */
const hideUnknown = (text: string, locale: string): string =>
  text.replaceAll(numberFormatOf(locale, {}).format(Number.NaN), '--').replaceAll('NaN', '--');

/** A text with its values. */
export const formatText = (text: string, locale: string, values: Values): string => {
  const filled = withValues(text, locale, values);
  return (
    directionOf(text, locale) + (Object.values(values).some(isUnknown) ? hideUnknown(filled, locale) : filled)
  );
};
