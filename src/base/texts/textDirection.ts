import { isRTL, leftToRight } from '@/platform/device/isRTL';

// In right-to-left languages, such as Arabic, browsers reorder amounts and names in Latin letters: "2.50 USDT" would read
// "USDT 2.50". These functions prevent that. Two invisible characters, \u2066 and \u2069, isolate a part of the text, so that it is
// read from left to right: see `leftToRight`. Formatted numbers are already isolated.

/** Matches right-to-left sentences that begin with a value, or with a word such as "PnL". */
const beginsWithLatin = /^[^\p{L}]*[{\p{Script=Latin}].*[\u0590-\u08FF]/su;
const rightToLeft = '\u200F';

/** Prefix that sets the direction: browsers derive it from the first letter, which may be that of a coin. */
export const directionPrefix = (text: string, locale: string): string =>
  isRTL(locale) && beginsWithLatin.test(text) ? rightToLeft : '';

/** Adds the prefix. For lines that are joined from several texts, and for texts without values. */
export const withDirection = (text: string, locale: string): string => directionPrefix(text, locale) + text;

/** Such as "+353 *** 12", which would be read from its end. */
const isMasked = (value: unknown): value is string =>
  typeof value === 'string' && value.includes('*') && !/[\u0590-\u08FF\u2066]/.test(value);

/** Keeps masked phone numbers and addresses in their order. Returns all other values unchanged. */
export const isolateMaskedValues = <Value>(
  values: Record<string, Value>,
  locale: string,
): Record<string, Value | string> =>
  Object.fromEntries(
    Object.entries(values).map(([name, value]) => [
      name,
      isMasked(value) ? leftToRight(value, locale) : value,
    ]),
  );

/** An isolated number, or "--" for a missing one, followed by its unit: a word in Latin letters, such as "USDT" or "1INCH". */
const numberAndUnit =
  /(?:\u2066([^\u2066\u2069]+)\u2069|(--))([ \u00A0]?)((?=\d*\p{Script=Latin})\w[\w./-]*)/gu;

/** Keeps each amount in front of its unit, as everywhere else in the app. */
export const isolateAmounts = (text: string, locale: string): string =>
  text.replace(numberAndUnit, (_, number: string | undefined, unknown: string, gap: string, unit: string) =>
    leftToRight(`${number ?? unknown}${gap}${unit}`, locale),
  );
