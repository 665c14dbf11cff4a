// Calculates exact amounts for the simulated exchange.

/** Exact amount or price, in units of 10⁻¹⁸. Requests and responses contain it as a decimal string. */
export type Money = bigint;

const digits = 18;
const one = 10n ** BigInt(digits);

/**
 * The shortest text of a number. `toFixed` would turn 0.1 into 0.100000000000000006, so it is only used for numbers below 10⁻⁶,
 * whose text has an exponent.
 */
const decimalText = (value: number): string => {
  const text = String(value);
  return text.includes('e') ? value.toFixed(digits).replace(/0+$/, '') : text;
};

/** Parses an amount of a request or response; undefined if it is none. Digits after the 18th decimal are cut off. */
export const parseMoney = (value: unknown): Money | undefined => {
  const text = typeof value === 'number' ? decimalText(value) : value;
  const [, sign, whole, fraction = ''] =
    typeof text === 'string' ? (/^(-?)(\d+)(?:\.(\d*))?$/.exec(text.trim()) ?? []) : [];
  if (whole === undefined) return undefined;
  const amount = BigInt(whole + fraction.slice(0, digits).padEnd(digits, '0'));
  return sign ? -amount : amount;
};

/** Parses an amount from the sandbox's own code, where an invalid one is a bug. */
export const money = (value: string | number): Money => {
  const amount = parseMoney(value);
  if (amount === undefined) throw new Error(`"${value}" is no amount`);
  return amount;
};

export const formatMoney = (amount: Money): string => {
  const text = absolute(amount)
    .toString()
    .padStart(digits + 1, '0');
  const fraction = text.slice(-digits).replace(/0+$/, '');
  return (amount < 0n ? '-' : '') + text.slice(0, -digits) + (fraction && `.${fraction}`);
};

/** Converts to a number, with a loss of precision. */
export const moneyToNumber = (amount: Money): number => Number(formatMoney(amount));

// `*` and `/` alone would scale the result by 10¹⁸. Digits after the 18th decimal are cut off.
export const multiply = (a: Money, b: Money): Money => (a * b) / one;
export const divide = (a: Money, b: Money): Money => (a * one) / b;

/** The smallest amount with this number of decimals. */
export const smallestStep = (decimals: number): Money => 10n ** BigInt(Math.max(0, digits - decimals));

/** Rounds towards zero to a number of decimals. */
export const roundDown = (amount: Money, decimals: number): Money =>
  amount - (amount % smallestStep(decimals));

export const absolute = (amount: Money): Money => (amount < 0n ? -amount : amount);

/** Returns 0 for negative amounts. */
export const zeroIfNegative = (amount: Money): Money => (amount > 0n ? amount : 0n);

export const minOf = (...amounts: [Money, ...Money[]]): Money =>
  amounts.reduce((lowest, amount) => (amount < lowest ? amount : lowest));
export const maxOf = (...amounts: [Money, ...Money[]]): Money =>
  amounts.reduce((highest, amount) => (amount > highest ? amount : highest));

export const sumOf = <Part>(parts: readonly Part[], amount: (part: Part) => Money): Money =>
  parts.reduce((sum, part) => sum + amount(part), 0n);
