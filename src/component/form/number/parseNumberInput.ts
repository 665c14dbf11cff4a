import { localeData } from '@/base/texts/localeData';
import { localNumber } from '@/network/number/localNumber';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { subscripts } from '@/network/number/withSubscriptZeros';
import { device } from '@/platform/device/device';
import { isKeypad } from './keypad';
import { toAsciiDigits } from './toAsciiDigits';

type Separator = '.' | ',';

/** The user's number format. A phone's keypad has the decimal separator of its region, whatever the app's language. */
export interface UserNumberFormat {
  locale: string;
  /** Locale of the device, which determines the separator of the keypad. */
  keyboard: string;
  /** Numbers are typed on a keypad with a single separator. */
  isKeypad?: boolean;
}

interface Options {
  allowMinus?: boolean;
  allowPlus?: boolean;
  /** Maximum number of decimals. Further ones are cut off. With 0, a text with decimals such as "1.5" is invalid. */
  precision?: number;
  /** The text before the last keystroke. It shows whether the user typed a decimal sign on the keypad. */
  before?: string;
  /** Format of the user who typed the text. Default: that of the current user. */
  writer?: UserNumberFormat;
}

interface NumberRead {
  /** The text to show in the field, without characters that don't belong to a number. */
  text: string;
  /** Digits and at most one point, after a sign if allowed. Empty without digits, undefined if invalid or ambiguous. */
  value?: string;
}

const decimalSeparatorOf = (locale: string): Separator =>
  localNumber('0.5', locale).includes(',') ? ',' : '.';
const otherSeparator = (sign: Separator): Separator => (sign === '.' ? ',' : '.');

/** Converts separators and signs of other keyboards. */
const normalizeSigns = (text: string, decimal: Separator): string =>
  text
    .replaceAll(/[。．٫]/g, decimal)
    .replaceAll('，', ',')
    .replaceAll('−', '-');

const zeros = (count: string) =>
  '0'.repeat(Number([...count].map((digit) => subscripts.indexOf(digit)).join('')));

/** Expands shortened numbers: 0.0₄1234 as in the app's prices, and 1.5e-7 as in spreadsheets. */
const expandNotation = (text: string, decimal: Separator): string => {
  if (/^[+-]?\d+(\.\d+)?e[+-]?\d{1,2}$/i.test(text))
    return new SafeDecimal(text).toFixed().replace('.', decimal);
  return text.replace(/0([₀-₉]+)(?=\d)/, (_, count: string) => zeros(count));
};

/** Matches grouped digits such as 1,234 and 1,234,567, and 12,34,567 as in India. They never start with 0. */
const groups = (sign: Separator) => String.raw`[1-9]\d{0,2}([${sign}]\d{2,3})*[${sign}]\d{3}`;

/**
 * Converts a separator typed on a keypad of another region, which always means decimals. The app could otherwise mistake it for
 * a group separator.
 */
const withTypedDecimal = (
  input: string,
  before: string,
  { locale, keyboard, ...writer }: UserNumberFormat,
): string => {
  if (!writer.isKeypad) return input;
  let position = 0;
  while (position < before.length && input[position] === before[position]) position += 1;
  const [start, typedCharacter, end] = [input.slice(0, position), input[position], input.slice(position + 1)];
  return typedCharacter === decimalSeparatorOf(keyboard) && start + end === before
    ? start + decimalSeparatorOf(locale) + end
    : input;
};

/** A coin after the number, such as "5 BTC". Excludes abbreviations of large numbers, such as "5 MIO". */
const coinSuffix = /(?!M[IL][OLN]|M[LR]D|TSD)[A-Z]{3,}$/;

/** Characters that change the number in front of them: 1.5M, 2k, 3万, 5 lakh, 1/2, and an incomplete 1e5. */
const changesNumber = /\d\s*[kmbteктмб千천万萬만亿億억/*:^×÷½¼¾]|\d\s*(?:lakh|cr|लाख|करोड़)/iu;

/** Returns the decimal separator of the text's format, even if it has no decimals. Undefined if ambiguous. */
const findDecimal = (digits: string, { locale, keyboard }: UserNumberFormat): Separator | undefined => {
  const ownSeparator = decimalSeparatorOf(locale);
  const foreignSeparator = otherSeparator(ownSeparator);
  const matches = (pattern: string) => new RegExp(`^${pattern}$`).test(digits);
  const isGroupSeparator = localNumber('1234567', locale).includes(foreignSeparator);
  const isKeyboardDecimal = decimalSeparatorOf(keyboard) === foreignSeparator;

  // For a user who writes 1,234.5, the checks match 1234.5, then 1,234.5, then 1.234,5, and at last 0,5.
  if (matches(String.raw`\d*[${ownSeparator}]?\d*`)) return ownSeparator;
  if (matches(String.raw`${groups(foreignSeparator)}([${ownSeparator}]\d*)?`)) {
    // A single group such as 1,234 is ambiguous if the locale doesn't group digits like that, or the device uses the sign for
    // decimals.
    const isCertain = digits.includes(ownSeparator) || digits.split(foreignSeparator).length > 2;
    return isCertain || (isGroupSeparator && !isKeyboardDecimal) ? ownSeparator : undefined;
  }
  if (matches(String.raw`${groups(ownSeparator)}([${foreignSeparator}]\d+)?`)) return foreignSeparator;
  // In formats with groups, 60,00 is an incomplete 60,000.
  const isIncompleteGroup = isGroupSeparator && !isKeyboardDecimal && !/^0*[.,]/.test(digits);
  return matches(String.raw`\d*[${foreignSeparator}]\d*`) && !isIncompleteGroup
    ? foreignSeparator
    : undefined;
};

const currentWriter = (): UserNumberFormat => ({
  locale: localeData.read().locale,
  keyboard: device.locale,
  isKeypad: isKeypad(),
});

/**
 * Reads a typed or pasted number by the conventions of the user's language and keyboard. For fields, which then show `text`;
 * `NumberInputParseValue` returns only the number.
 */
export const readNumber = (input: string, options: Options = {}): NumberRead => {
  const { allowMinus = false, allowPlus = false, precision = Number.POSITIVE_INFINITY } = options;
  const { writer = currentWriter(), before } = options;
  const ownSeparator = decimalSeparatorOf(writer.locale);
  const currentText = before === undefined ? input : withTypedDecimal(input, before, writer);
  const characters = normalizeSigns(
    toAsciiDigits(expandNotation(currentText.trim(), ownSeparator)),
    ownSeparator,
  ).replace(coinSuffix, '');
  // Dropping the letter or the fraction bar would change the number, so the text stays and is invalid.
  if (changesNumber.test(characters)) return { text: currentText };
  // If found, this is a match, which becomes its text when the digits are added.
  const sign = (allowMinus && /^-/.exec(characters)) || (allowPlus && /^\+/.exec(characters)) || '';
  const digits = characters.replaceAll(/[^\d.,]/g, '');
  const decimal = findDecimal(digits, writer);
  if (!decimal) return { text: sign + digits };

  const position = digits.indexOf(decimal);
  const hasDecimals = position >= 0 && /[1-9]/.test(digits.slice(position));
  // Without its decimal sign, 1.5 would become 15 as the user types on.
  if (precision <= 0 && hasDecimals) return { text: sign + digits };
  const truncated = position < 0 || precision <= 0 ? digits : digits.slice(0, position + 1 + precision);
  const normalized = truncated
    .replaceAll(otherSeparator(decimal), '')
    .replace(decimal, '.')
    // "5." is 5 until the user types a decimal.
    .replace(precision <= 0 ? /\.0*$/ : /\.$/, '')
    .replace(/^\./, '0.');
  return { text: sign + truncated, value: normalized && sign + normalized };
};

/** Whether an ambiguous text becomes a number once its last group is complete: 60,0 may become 60,000. */
export const isIncompleteNumber = (text: string, options?: Options): boolean =>
  ['0', '00', '000'].some((missingDigits) => readNumber(text + missingDigits, options).value);

/**
 * Returns the number in a typed or pasted text as digits with at most one point. Empty if invalid or ambiguous. Further decimals
 * are cut off, also for a precision of 0.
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
