import { localeData } from '@/base/texts/localeData';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { subscripts } from '@/network/number/withSubscriptZeros';
import { device } from '@/platform/device/device';
import {
  decimalSeparatorOf,
  findDecimalSeparator,
  otherSeparator,
  replaceKeypadSeparator,
  type Separator,
  type UserNumberFormat,
} from './decimalSeparator';
import { isKeypad } from './keypad';
import { toAsciiDigits } from './toAsciiDigits';

interface Options {
  allowMinus?: boolean;
  allowPlus?: boolean;
  /** Maximum number of decimals. Further ones are cut off. With 0, a text with decimals such as "1.5" is invalid. */
  precision?: number;
  /** The text before the last keystroke. It shows whether the user has typed a decimal separator on the keypad. */
  previousText?: string;
  /** Format of the user who typed the text. Default: that of the current user. */
  format?: UserNumberFormat;
}

interface NumberRead {
  /** The text to show in the field, without characters that don't belong to a number. */
  text: string;
  /** Digits and at most one point, after a sign if allowed. Empty without digits, undefined if invalid or ambiguous. */
  value?: string;
}

/** Converts separators and signs of other keyboards. */
const normalizeSigns = (text: string, decimal: Separator): string =>
  text
    .replaceAll(/[。．٫]/g, decimal)
    .replaceAll('，', ',')
    .replaceAll('−', '-');

/** Converts the subscript in 0.0₄1234 to four zeros. */
const expandSubscript = (subscript: string) => {
  const count = Number([...subscript].map((digit) => subscripts.indexOf(digit)).join(''));
  return '0'.repeat(count);
};

/** Expands shortened numbers: 0.0₄1234 as in the app's prices, and 1.5e-7 as in spreadsheets. */
const expandNotation = (text: string, decimal: Separator): string => {
  if (/^[+-]?\d+(\.\d+)?e[+-]?\d{1,2}$/i.test(text))
    return new SafeDecimal(text).toFixed().replace('.', decimal);
  return text.replace(/0([₀-₉]+)(?=\d)/, (_, subscript: string) => expandSubscript(subscript));
};

/** Thousand, million and billion in several languages, as in "5 MLN" and "5 MILLION". "MINA" and "MILK" are coins. */
const numberWord = /^(?:TSD|MIL|MILA|MILES|MIN|MIO|MLL|MLN|MLO|MLD|MRD|MIL[HIJLY][A-Z]*)$/;

/** Removes the coin after a number, as in "5 BTC". */
const removeCoin = (text: string): string =>
  text.replace(/[A-Z]{3,}$/, (word) => (numberWord.test(word) ? word : ''));

/**
 * Finds letters and signs that change the number in front of them: 1.5M, 2k, 3万, 5 lakh, 1/2, and an incomplete 1e5. For words such
 * as "MLN", the first letter is enough.
 */
const multiplierOrFraction = /\d\s*[kmbteктмб千천万萬만亿億억/*:^×÷½¼¾]|\d\s*(?:lakh|cr|लाख|करोड़)/iu;

const currentFormat = (): UserNumberFormat => ({
  locale: localeData.read().locale,
  keyboard: device.locale,
  isKeypad: isKeypad(),
});

const readSign = (text: string, { allowMinus = false, allowPlus = false }: Options) => {
  if (allowMinus && text.startsWith('-')) return '-';
  if (allowPlus && text.startsWith('+')) return '+';
  return '';
};

/**
 * Reads a typed or pasted number by the conventions of the user's language and keyboard. For fields, which then show `text`;
 * `NumberInputParseValue` returns only the number.
 */
export const readNumber = (input: string, options: Options = {}): NumberRead => {
  const { precision = Number.POSITIVE_INFINITY, format = currentFormat(), previousText } = options;
  const ownSeparator = decimalSeparatorOf(format.locale);
  const text = previousText === undefined ? input : replaceKeypadSeparator(input, previousText, format);
  const expanded = toAsciiDigits(expandNotation(text.trim(), ownSeparator));
  // Without its coin, as the B of "5 BTC" would otherwise count as "billion".
  const characters = removeCoin(normalizeSigns(expanded, ownSeparator));
  // Without the M, 1.5M would become 1.5, so the text stays and is invalid.
  if (multiplierOrFraction.test(characters)) return { text };
  const sign = readSign(characters, options);
  const digits = characters.replaceAll(/[^\d.,]/g, '');
  const decimalSeparator = findDecimalSeparator(digits, format);
  if (!decimalSeparator) return { text: sign + digits };

  const separatorPosition = digits.indexOf(decimalSeparator);
  const hasSeparator = separatorPosition >= 0;
  const hasDecimals = hasSeparator && /[1-9]/.test(digits.slice(separatorPosition));
  const isInteger = precision <= 0;
  // Without its separator, 1.5 would become 15 as the user types on.
  if (isInteger && hasDecimals) return { text: sign + digits };
  const truncated = hasSeparator && !isInteger ? digits.slice(0, separatorPosition + 1 + precision) : digits;
  const number = truncated
    .replaceAll(otherSeparator(decimalSeparator), '')
    .replace(decimalSeparator, '.')
    // "5." is 5 until the user types a decimal.
    .replace(isInteger ? /\.0*$/ : /\.$/, '')
    .replace(/^\./, '0.');
  return { text: sign + truncated, value: number && sign + number };
};

/** Whether an ambiguous text becomes a number once its last group is complete: 60,0 may become 60,000. */
export const isIncompleteNumber = (text: string, options?: Options): boolean =>
  ['0', '00', '000'].some((missingDigits) => readNumber(text + missingDigits, options).value);

/**
 * Returns the number in a typed or pasted text as digits with at most one point. Empty if invalid or ambiguous. Further decimals
 * are cut off. Unlike for `readNumber`, this is also so for a precision of 0: 1.5 is then 1.
 */
export const NumberInputParseValue = (
  text: string | undefined,
  allowMinus = false,
  allowPlus = false,
  precision = Number.POSITIVE_INFINITY,
): string => {
  const { value = '' } = readNumber(text ?? '', { allowMinus, allowPlus });
  const [integerPart = '', decimals = ''] = value.split('.');
  const truncated = decimals.slice(0, Math.max(precision, 0));
  return truncated ? `${integerPart}.${truncated}` : integerPart;
};
