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

  /** For numbers with one comma and no point: it separates either groups, as in 1,234, or decimals, as in 0,5. */
  const readSingleComma = () => {
    const canBeGrouped = matches(groupedBy(other));
    // The app's language uses the comma for groups, and the keypad has none for decimals.
    const isOnlyForGroups =
      localNumber('1234567', locale).includes(other) && decimalSeparatorOf(keyboard) !== other;
    if (!isOnlyForGroups) return canBeGrouped ? undefined : other;
    if (canBeGrouped) return decimal;
    // Groups never start with 0, so 0,5 has decimals. 60,00 is an incomplete 60,000.
    const startsWithZero = matches(String.raw`0*[${other}]\d*`);
    return startsWithZero ? other : undefined;
  };

  // 1234.5
  if (matches(String.raw`\d*[${decimal}]?\d*`)) return decimal;
  // 1,234 and 0,5
  if (matches(String.raw`\d*[${other}]\d*`)) return readSingleComma();
  // 1,234.5 and 1,234,567
  if (matches(String.raw`${groupedBy(other)}([${decimal}]\d*)?`)) return decimal;
  // 1.234,5 and 1.234.567
  if (matches(String.raw`${groupedBy(decimal)}([${other}]\d+)?`)) return other;
  return undefined;
};
