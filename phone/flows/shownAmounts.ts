import type { Exchange } from '../../sandbox/exchange/exchange';
import { moneyToNumber } from '../../sandbox/exchange/money';
import type { Node } from '../layout';
import { findAll, textsOf } from '../page';
import { toNumber, toPlainText } from './amounts';

// Compares the amounts that the app shows after a change with the ledger.

/** An amount in a text, such as "1,037.92 USDT". `unit`: the smallest difference that its digits can show. */
interface ShownAmount {
  text: string;
  amount: number;
  coin: string;
  unit: number;
}

export const amountsIn = (text: string): ShownAmount[] =>
  Array.from(
    toPlainText(text).matchAll(/(\d[\d,]*(?:\.(\d+))?) ([A-Z][\dA-Z]+)\b/g),
    ([found, figure = '', decimals = '', coin = '']) => ({
      text: found,
      amount: toNumber(figure),
      coin,
      unit: 10 ** -decimals.length,
    }),
  );

/** Amounts in these sentences are prices, expected for a later time, or all that a bot has earned. */
const isOtherAmount = (sentence: string) =>
  /\ba (day|year)\b|\bprice\b|\bat\b|\bcosts\b|\bwaits for\b|^Grid profit\b/i.test(sentence);

/** The texts of each toast, banner, sheet and dialog. The first one is the title. */
export const messagesOf = (page: Node): string[][] =>
  findAll(page, ({ props }) => /^(status|alert|dialog)$/.test(String(props.role))).map(textsOf);

/** Amounts that the user's accounts have gained or lost, by coin: each journal entry, and their sums by account and reason. */
export const movedAmountsOf = ({ ledger }: Exchange, userId: string, firstIndex: number) => {
  const moved = new Map<string, number[]>();
  const sums = new Map<string, { coin: string; amount: number }>();
  const addTo = (key: string, coin: string, amount: number) =>
    sums.set(key, { coin, amount: (sums.get(key)?.amount ?? 0) + amount });
  for (const { from, to, coin, amount, why } of ledger.journal.slice(firstIndex)) {
    if (![from, to].some((account) => account.startsWith(`${userId}/`))) continue;
    const value = moneyToNumber(amount);
    moved.set(coin, [...(moved.get(coin) ?? []), value]);
    addTo(`${coin} ${why}`, coin, value);
    addTo(`${coin} ${from}`, coin, -value);
    addTo(`${coin} ${to}`, coin, value);
  }
  // The result of a bot since its start.
  const bots = new Set(ledger.journal.slice(firstIndex).map(({ of }) => of));
  for (const { from, to, coin, amount, of } of ledger.journal) {
    const spot = `${userId}/spot`;
    if (of && bots.has(of) && [from, to].includes(spot))
      addTo(`${coin} ${of}`, coin, (to === spot ? 1 : -1) * moneyToNumber(amount));
  }
  for (const { coin, amount } of sums.values()) moved.get(coin)?.push(Math.abs(amount));
  return moved;
};

/** Returns the amounts in the texts that differ from all movements of their coin. */
export const findWrongAmounts = (
  texts: readonly string[],
  moved: ReadonlyMap<string, readonly number[]>,
  typed: readonly number[] = [],
) =>
  texts
    .flatMap((text) => text.split(/(?<=\.) | · /))
    .filter((sentence) => !isOtherAmount(sentence))
    .flatMap(amountsIn)
    .filter(({ amount, coin, unit }) => {
      const known = moved.get(coin);
      return known && ![...known, ...typed].some((one) => Math.abs(one - amount) < unit);
    })
    .map(({ text }) => text);
