import { localNumber } from '@/network/number/localNumber';

export type Separator = '.' | ',';

/** The user's number format. A phone's keypad has the decimal separator of its region, whatever the app's language. */
export interface UserNumberFormat {
  locale: string;
  /** Locale of the device, which determines the separator of the keypad. */
  keyboard: string;
  /** Numbers are typed on a keypad with a single separator. */
  isKeypad?: boolean;
}

export const decimalSeparatorOf = (locale: string): Separator =>
  localNumber('0.5', locale).includes(',') ? ',' : '.';
export const otherSeparator = (separator: Separator): Separator => (separator === '.' ? ',' : '.');

/**
 * Replaces a separator that was typed on a keypad of another region by the decimal separator of the app's language. A keypad has no
 * group separator, so the user always means decimals. `previousText`: the text before the last keystroke.
 */
export const replaceKeypadSeparator = (
  text: string,
  previousText: string,
  { locale, keyboard, isKeypad }: UserNumberFormat,
): string => {
  if (!isKeypad) return text;
  let position = 0;
  while (position < previousText.length && text[position] === previousText[position]) position += 1;
  const [start, typedCharacter, end] = [text.slice(0, position), text[position], text.slice(position + 1)];
  const isSingleKeystroke = start + end === previousText;
  if (!isSingleKeystroke || typedCharacter !== decimalSeparatorOf(keyboard)) return text;
  return start + decimalSeparatorOf(locale) + end;
};

/** Matches grouped digits such as 1,234 and 1,234,567, and 12,34,567 as in India. They never start with 0. */
const groupedBy = (separator: Separator) =>
  String.raw`[1-9]\d{0,2}([${separator}]\d{2,3})*[${separator}]\d{3}`;

/**
 * Finds the decimal separator of a number that the user has typed or pasted, such as the comma in 1.234,5. For a number without
 * decimals, returns the one that its format would use. Undefined if ambiguous: 1,234 can mean a thousand, or one and a fraction.
 */
export const findDecimalSeparator = (
  digits: string,
  { locale, keyboard }: UserNumberFormat,
): Separator | undefined => {
  const matches = (pattern: string) => new RegExp(`^${pattern}$`).test(digits);
  // The examples below are those of a user who writes 1,234.5: `decimal` is the point, and `other` the comma.
  const decimal = decimalSeparatorOf(locale);
  const other = otherSeparator(decimal);
  // Whether the comma can only separate groups: the app's language uses it for them, and the keypad has none for decimals.
  const isOtherForGroups =
    localNumber('1234567', locale).includes(other) && decimalSeparatorOf(keyboard) !== other;

  // 1234.5
  if (matches(String.raw`\d*[${decimal}]?\d*`)) return decimal;
  // 1,234.5
  if (matches(String.raw`${groupedBy(other)}([${decimal}]\d*)?`)) {
    // A single comma, as in 1,234, could also separate decimals.
    const isCertain = digits.includes(decimal) || digits.split(other).length > 2;
    return isCertain || isOtherForGroups ? decimal : undefined;
  }
  // 1.234,5
  if (matches(String.raw`${groupedBy(decimal)}([${other}]\d+)?`)) return other;
  // 0,5
  if (!matches(String.raw`\d*[${other}]\d*`)) return undefined;
  // If the comma separates groups, 60,00 is an incomplete 60,000.
  const isIncompleteGroup = isOtherForGroups && !/^0*[.,]/.test(digits);
  return isIncompleteGroup ? undefined : other;
};
