// Compares the money that a form has moved with what the user typed and confirmed.

const subscripts = '₀₁₂₃₄₅₆₇₈₉';

export const toPlainText = (text: string) =>
  text
    // Invisible characters, such as those for the writing direction.
    .replaceAll(/\p{Cf}/gu, '')
    .replaceAll(/0([₀-₉])/g, (_, count: string) => '0'.repeat(subscripts.indexOf(count)));
export const toNumber = (figure: string) => Number(figure.replaceAll(',', ''));

/** Returns all numbers in a text: 1300 for "1,300 USDT", and 0.0001 for "0.0₃1 ETH". */
export const numbersIn = (text: string) =>
  Array.from(toPlainText(text).matchAll(/\d[\d,]*(?:\.\d+)?/g), ([figure]) => toNumber(figure));

/** Fields for amounts. Others contain prices, ratios, counts and texts. */
const amountField =
  /^fill:(?:amount|investment|each purchase|how much|put aside|you (?:give|pay)).*=([\d.]+)$/i;

export const isAmountStep = (step: string) => amountField.test(step);

/**
 * Texts that state what a change moves, alone or with the next text: "You get about", "99.70 USDT". All other amounts are balances,
 * limits, or parts of the result.
 */
const statement =
  /^(cost|in total|investment|network fee|total|value of the order)$|^(get|returned to|added to|taken out of) |\byou (get|pay)\b|\bgo back\b/i;

/** Share by which prices and fees can change a stated amount until the change is done. */
const priceTolerance = 0.005;

/** Largest difference that rounding can cause: the smallest amount of a coin, which is worth up to a cent. */
export const dustOf = (coin: string) => (coin === 'USDT' ? 0.01 : 1e-7);

interface Confirmation {
  /** Steps of the user, such as "fill:Amount=100" and "Redeem 100 USDT". */
  steps: readonly string[];
  /** Texts of the last pages before the change, each beginning with the page's title. */
  pages: readonly (readonly string[])[];
  /** Labels of this form that state an amount, in addition to the usual ones. */
  labels?: readonly string[];
  /** Share of a typed amount that fees can add or take. */
  fees?: number;
}

/** Positive amounts were spent, negative ones received. */
type Moved = readonly [coin: string, amount: number];

const describeChange = ([coin, amount]: Moved) => `${-amount} ${coin}`;

/** Returns a function that finds a moved amount among others. `tolerance` is a share of them. */
const matchesAny =
  (amounts: readonly number[], tolerance: number) =>
  ([coin, amount]: Moved) =>
    amounts.some((one) => Math.abs(one - Math.abs(amount)) <= Math.max(dustOf(coin), one * tolerance));

/** Returns the amounts that a page states in its title, or in or after a label. */
const statedAmountsIn = (texts: readonly string[], labels: readonly string[]) => {
  const isLabel = (text = '') => statement.test(text) || labels.includes(text);
  return texts.filter((text, i) => i === 0 || isLabel(text) || isLabel(texts[i - 1])).flatMap(numbersIn);
};

/**
 * Returns the problems of the amounts that a change has moved. One must be the amount that the user typed, unless that is in a
 * coin that hasn't moved: an order to "Buy 0.01 BTC" first moves only the dollars that pay for it. The form must have stated all
 * others.
 */
export const findUnconfirmed = (
  moved: readonly Moved[],
  { steps, pages, labels = [], fees = 0 }: Confirmation,
): string[] => {
  const typed = steps.flatMap((step) => step.match(amountField)?.[1] ?? []).map(Number);
  // Steps without a prefix such as "fill:" are pressed buttons.
  const buttons = steps.filter((step) => !/^\w+:/.test(step));
  const stated = [...buttons.flatMap(numbersIn), ...pages.flatMap((texts) => statedAmountsIn(texts, labels))];
  const isTyped = matchesAny(typed, fees);
  const isStated = matchesAny(stated, Math.max(fees, priceTolerance));
  /** The form names the typed amount in a coin that hasn't moved. */
  const isConverted = pages.flat().some((text) => {
    const [, figure = '', unit = ''] = text.match(/([\d.,]+) ([A-Z]+)\b/) ?? [];
    return typed.includes(Number(figure.replaceAll(',', ''))) && !moved.some(([coin]) => coin === unit);
  });
  if (typed.length && moved.length && !moved.some(isTyped) && !isConverted)
    return [`${typed.join()} was typed, but the balance has changed by ${moved.map(describeChange).join()}`];
  return moved
    .filter((one) => !isTyped(one) && !isStated(one))
    .map((one) => `the balance has changed by ${describeChange(one)}, which was not confirmed`);
};
