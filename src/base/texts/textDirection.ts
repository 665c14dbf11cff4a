import { isRTL, leftToRight, withoutDirection } from '@/platform/device/isRTL';

// In right-to-left languages, such as Arabic, browsers reorder amounts and names in Latin letters: "2.50 USDT" would read
// "USDT 2.50". These functions add invisible characters that prevent it: \u200F at the start sets the direction of the whole text,
// \u2066 and \u2069 surround a part that is read from left to right. Texts in other languages stay unchanged.

const rightToLeftCharacter = /[\u0590-\u08FF]/;
/** The text up to its first letter, if that is Latin, or up to a placeholder such as "{coin}", whose value can be Latin. */
const latinStart = /^[^\p{L}]*?[{\p{Script=Latin}]/u;

/** Whether browsers would take a right-to-left text for left-to-right, as its first letter decides. */
const hasMisleadingStart = (text: string): boolean => {
  const start = latinStart.exec(text)?.[0];
  if (start === undefined) return false;
  const rest = text.slice(start.length);
  return rightToLeftCharacter.test(rest);
};

/** Returns "\u200F" for a text whose start would mislead browsers, otherwise "". Pass the text with its placeholders. */
export const directionPrefix = (text: string, locale: string): string =>
  isRTL(locale) && hasMisleadingStart(text) ? '\u200F' : '';

/** Adds the prefix to a complete text: one without placeholders, or a line such as "BTC · …" that is joined from several. */
export const withDirection = (text: string, locale: string): string => directionPrefix(text, locale) + text;

/** Whether a value has hidden characters, such as the phone number "+353 *** 12", and has to be isolated. */
const isMaskedLeftToRight = (value: unknown): value is string => {
  if (typeof value !== 'string' || !value.includes('*')) return false;
  const isIsolated = value.includes('\u2066');
  // A masked Arabic name, for example, is already displayed in its order.
  const isRightToLeft = rightToLeftCharacter.test(value);
  return !isIsolated && !isRightToLeft;
};

/** Keeps masked phone numbers and addresses in their order: "+353 *** 12" becomes "\u2066+353 *** 12\u2069". */
export const isolateMaskedValues = <Value>(
  values: Record<string, Value>,
  locale: string,
): Record<string, Value | string> =>
  Object.fromEntries(
    Object.entries(values).map(([name, value]) => [
      name,
      isMaskedLeftToRight(value) ? leftToRight(value, locale) : value,
    ]),
  );

/** A formatted number, which is already isolated, or "--" for a missing one. */
const number = /\u2066[^\u2066\u2069]+\u2069|--/u;
/** Begins with a Latin letter, or with digits before it, as "1INCH". */
const unit = /\d*[A-Za-z][\w./-]*/u;
const numberAndUnit = new RegExp(`(${number.source})([ \\u00A0]?${unit.source})`, 'gu');

/** Keeps each amount in front of its unit: "\u20662.50\u2069 USDT" becomes "\u20662.50 USDT\u2069". */
export const isolateAmounts = (text: string, locale: string): string =>
  text.replace(numberAndUnit, (_, isolatedNumber: string, gapAndUnit: string) =>
    leftToRight(withoutDirection(isolatedNumber) + gapAndUnit, locale),
  );
