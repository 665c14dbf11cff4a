import type { IntlMessageFormat } from 'intl-messageformat';
import { numberFormatOf } from '@/network/number/numberFormatOf';
import { isRTL, leftToRight } from '@/platform/device/isRTL';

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

const simpleValue = /\{(\w+)(, number)?\}/g;
const isSimple = (text: string) => !/[{'<]/.test(text.replace(simpleValue, ''));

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

// In right-to-left languages, such as Arabic, browsers reorder amounts and names in Latin letters: "2.50 USDT" would read
// "USDT 2.50". The functions below prevent that. Formatted numbers are already isolated from the text around them, by the invisible
// characters \u2066 and \u2069: see `leftToRight`.

/** Matches right-to-left sentences that begin with a value, or with a word such as "PnL". */
const beginsWithLatin = /^[^\p{L}]*[{\p{Script=Latin}].*[\u0590-\u08FF]/su;
const rightToLeft = '\u200F';

/** Prefix that sets the direction: browsers derive it from the first letter, which may be that of a coin. */
export const directionPrefix = (text: string, locale: string): string =>
  isRTL(locale) && beginsWithLatin.test(text) ? rightToLeft : '';

/** Adds the prefix. For lines that are joined from several texts. */
export const withDirection = (text: string, locale: string): string => directionPrefix(text, locale) + text;

/** An isolated number, or "--" for a missing one, followed by its unit: a word in Latin letters, such as "USDT" or "1INCH". */
const numberAndUnit =
  /(?:\u2066([^\u2066\u2069]+)\u2069|(--))([ \u00A0]?)((?=\d*\p{Script=Latin})\w[\w./-]*)/gu;
/** Such as "+353 *** 12", which would be read from its end. */
const isMasked = (value: Values[string]): value is string =>
  typeof value === 'string' && value.includes('*') && !/[\u0590-\u08FF\u2066]/.test(value);

/** Keeps masked values in their order, and each amount in front of its unit, as everywhere else in the app. */
const isolateValues = (values: Values, locale: string): Values =>
  Object.fromEntries(
    Object.entries(values).map(([name, value]) => [
      name,
      isMasked(value) ? leftToRight(value, locale) : value,
    ]),
  );
const isolateAmounts = (text: string, locale: string): string =>
  text.replace(numberAndUnit, (_, number: string | undefined, unknown: string, gap: string, unit: string) =>
    leftToRight(`${number ?? unknown}${gap}${unit}`, locale),
  );

const isUnknown = (value: Values[string]) => String(value) === 'NaN';

/** Replaces the words for NaN, which depend on the language. */
const hideUnknown = (text: string, locale: string): string =>
  text.replaceAll(numberFormatOf(locale, {}).format(Number.NaN), '--').replaceAll('NaN', '--');

/** Inserts values into a text. */
export const formatText = (text: string, locale: string, values: Values): string => {
  const isRightToLeft = isRTL(locale);
  const filled = withValues(text, locale, isRightToLeft ? isolateValues(values, locale) : values);
  const hasUnknown = Object.values(values).some(isUnknown);
  const readable = hasUnknown ? hideUnknown(filled, locale) : filled;
  return directionPrefix(text, locale) + (isRightToLeft ? isolateAmounts(readable, locale) : readable);
};
