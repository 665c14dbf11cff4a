import { localeData } from '@/base/texts/localeData';
import { localNumber } from '@/network/number/localNumber';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { subscripts } from '@/network/number/withSubscriptZeros';
import { device } from '@/platform/device/device';
import { isKeypad } from './keypad';
import { plainDigits } from './plainDigits';

type Sign = '.' | ',';

/** By whom a number was written: the keypad of a phone has the decimal sign of its region, whatever the app speaks. */
export interface Writer {
  locale: string;
  keyboard: string;
  /** That sign is the only one there. */
  isKeypad?: boolean;
}

interface Options {
  allowMinus?: boolean;
  allowPlus?: boolean;
  /** Maximum number of decimals. Further ones are cut off; a whole number with decimals is invalid. */
  precision?: number;
  /** The text before the last keystroke. It shows whether the user typed a decimal sign on the keypad. */
  before?: string;
  writer?: Writer;
}

interface NumberRead {
  /** The text to show in the field, without characters that don't belong to a number. */
  text: string;
  /** Digits and at most one point. Undefined if the text is invalid or ambiguous. */
  value?: string;
}

const decimalOf = (locale: string): Sign => (localNumber('0.5', locale).includes(',') ? ',' : '.');
const otherOf = (sign: Sign): Sign => (sign === '.' ? ',' : '.');

/** Keyboards of other languages have signs of their own. */
const plainSigns = (text: string, decimal: Sign): string =>
  text
    .replaceAll(/[。．٫]/g, decimal)
    .replaceAll('，', ',')
    .replaceAll('−', '-');

const zeros = (count: string) =>
  '0'.repeat(Number([...count].map((digit) => subscripts.indexOf(digit)).join('')));

/** Writes out what counts its zeros: 0.0₄1234, as the app shows small prices, and 1.5e-7, as tables do. */
const spellOut = (text: string, decimal: Sign): string => {
  if (/^[+-]?\d+(\.\d+)?e[+-]?\d{1,2}$/i.test(text))
    return new SafeDecimal(text).toFixed().replace('.', decimal);
  return text.replace(/0([₀-₉]+)(?=\d)/, (_, count: string) => zeros(count));
};

/** 1,234 and 1,234,567; also 12,34,567, as India writes it. Nobody groups what begins with a 0. */
const groups = (sign: Sign) => String.raw`[1-9]\d{0,2}([${sign}]\d{2,3})*[${sign}]\d{3}`;

/** The keypad of another region has one decimal sign, which the app may take for that of its groups: typed, it is clear. */
const withTypedDecimal = (input: string, before: string, { locale, keyboard, ...writer }: Writer): string => {
  if (!writer.isKeypad) return input;
  let place = 0;
  while (place < before.length && input[place] === before[place]) place += 1;
  const [start, typed, end] = [input.slice(0, place), input[place], input.slice(place + 1)];
  return typed === decimalOf(keyboard) && start + end === before ? start + decimalOf(locale) + end : input;
};

/** "5 BTC" is 5, but "5 MIO" is another number. */
const coin = /(?!M[IL][OLN]|M[LR]D|TSD)[A-Z]{3,}$/;

/** What makes another number of the digits before it: 1.5M, 2k, 3万, 5 lakh, 1/2, and 1e5 until it is complete. */
const changesNumber = /\d\s*[kmbteктмб千천万萬만亿億억/*:^×÷½¼¾]|\d\s*(?:lakh|cr|लाख|करोड़)/iu;

/** The sign before the decimals, even where there are none; nothing where it could be either. */
const findDecimal = (digits: string, { locale, keyboard }: Writer): Sign | undefined => {
  const own = decimalOf(locale);
  const other = otherOf(own);
  const is = (pattern: string) => new RegExp(`^${pattern}$`).test(digits);
  const isOwnGroup = localNumber('1234567', locale).includes(other);
  const isOnKeyboard = decimalOf(keyboard) === other;

  if (is(String.raw`\d*[${own}]?\d*`)) return own;
  if (is(String.raw`${groups(other)}([${own}]\d*)?`)) {
    const isCertain = digits.includes(own) || digits.split(other).length > 2;
    return isCertain || (isOwnGroup && !isOnKeyboard) ? own : undefined;
  }
  if (is(String.raw`${groups(own)}([${other}]\d+)?`)) return other;
  // Who writes 60,000 has not finished 60,00.
  const isGroupBegun = isOwnGroup && !isOnKeyboard && !/^0*[.,]/.test(digits);
  return is(String.raw`\d*[${other}]\d*`) && !isGroupBegun ? other : undefined;
};

const currentWriter = (): Writer => ({
  locale: localeData.read().locale,
  keyboard: device.locale,
  isKeypad: isKeypad(),
});

/** Reads a typed or pasted number by the conventions of the user's language and keyboard. */
export const readNumber = (input: string, options: Options = {}): NumberRead => {
  const { allowMinus = false, allowPlus = false, precision = Number.POSITIVE_INFINITY } = options;
  const { writer = currentWriter(), before } = options;
  const own = decimalOf(writer.locale);
  const typed = before === undefined ? input : withTypedDecimal(input, before, writer);
  const characters = plainSigns(plainDigits(spellOut(typed.trim(), own)), own).replace(coin, '');
  // Dropping the letter or the fraction bar would change the number, so the text stays and is invalid.
  if (changesNumber.test(characters)) return { text: typed };
  const sign = (allowMinus && /^-/.exec(characters)) || (allowPlus && /^\+/.exec(characters)) || '';
  const digits = characters.replaceAll(/[^\d.,]/g, '');
  const decimal = findDecimal(digits, writer);
  if (!decimal) return { text: sign + digits };

  const place = digits.indexOf(decimal);
  const hasDecimals = place >= 0 && /[1-9]/.test(digits.slice(place));
  // Without its decimal sign, 1.5 would become 15 as the user types on.
  if (precision <= 0 && hasDecimals) return { text: sign + digits };
  const cut = place < 0 || precision <= 0 ? digits : digits.slice(0, place + 1 + precision);
  const plain = cut
    .replaceAll(otherOf(decimal), '')
    .replace(decimal, '.')
    // "5." is 5 until the user types a decimal.
    .replace(precision <= 0 ? /\.0*$/ : /\.$/, '')
    .replace(/^\./, '0.');
  return { text: sign + cut, value: plain && sign + plain };
};

/** Whether an ambiguous text becomes a number once its last group is complete: 60,0 may become 60,000. */
export const isBegunNumber = (text: string, options?: Options): boolean =>
  ['0', '00', '000'].some((rest) => readNumber(text + rest, options).value);

/** Returns the number in a typed or pasted text as digits with at most one point. Empty if invalid or ambiguous. */
export const NumberInputParseValue = (
  text: string | undefined,
  allowMinus = false,
  allowPlus = false,
  precision = Number.POSITIVE_INFINITY,
): string => {
  const { value = '' } = readNumber(text ?? '', { allowMinus, allowPlus });
  const [whole = '', decimals = ''] = value.split('.');
  const cut = decimals.slice(0, Math.max(precision, 0));
  return cut ? `${whole}.${cut}` : whole;
};
