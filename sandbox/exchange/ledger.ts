import { type Money, textOf } from './money';

/**
 * Who holds coins: `USER/spot`, `USER/trader`, `USER/order/ID`, `USER/holding/ID`, `USER/withdrawal/ID`, and `house`,
 * which is the other side of every trade, fee, interest and deposit.
 */
export type Purse = string;

export interface Entry {
  time: number;
  from: Purse;
  to: Purse;
  coin: string;
  amount: Money;
  why: string;
  /** What it belongs to: an order, a bot, a transfer. */
  of?: string;
}

export const house: Purse = 'house';

export class NotEnough extends Error {
  constructor(
    readonly purse: Purse,
    readonly coin: string,
  ) {
    super(`${purse} has not enough ${coin}`);
  }
}

/** The one truth about money. Nothing but `move` changes a balance. */
export const createLedger = (now: () => number) => {
  const purses = new Map<Purse, Map<string, Money>>();
  const journal: Entry[] = [];

  const balance = (purse: Purse, coin: string): Money => purses.get(purse)?.get(coin) ?? 0n;
  const add = (purse: Purse, coin: string, amount: Money) => {
    const coins = purses.get(purse) ?? new Map<string, Money>();
    purses.set(purse, coins);
    const left = balance(purse, coin) + amount;
    if (left === 0n) coins.delete(coin);
    else coins.set(coin, left);
    if (coins.size === 0) purses.delete(purse);
  };
  const coinsOf = (purse: Purse): [coin: string, amount: Money][] => [...(purses.get(purse) ?? [])];

  const move = (from: Purse, to: Purse, coin: string, amount: Money, why: string, of?: string) => {
    if (amount < 0n) throw new Error(`${why}: ${textOf(amount)} ${coin} can't be moved`);
    if (amount === 0n || from === to) return;
    if (from !== house && balance(from, coin) < amount) throw new NotEnough(from, coin);
    add(from, coin, -amount);
    add(to, coin, amount);
    journal.push({ time: now(), from, to, coin, amount, why, of });
  };

  return {
    balance,
    coinsOf,
    move,
    /** Empties a purse into another one. */
    empty: (from: Purse, to: Purse, why: string, of?: string) => {
      for (const [coin, amount] of coinsOf(from)) move(from, to, coin, amount, why, of);
    },
    /** All that a user holds, in whichever purse. */
    holdingsOf: (userId: string) =>
      [...purses]
        .filter(([purse]) => purse.startsWith(`${userId}/`))
        .flatMap(([purse, coins]) => [...coins].map(([coin, amount]) => ({ purse, coin, amount }))),
    journal: journal as readonly Entry[],
    /** What is wrong with the books: each coin sums to nothing, and nobody but the house owes. */
    check: (): string[] => {
      const sums = new Map<string, Money>();
      const problems: string[] = [];
      for (const [purse, coins] of purses)
        for (const [coin, amount] of coins) {
          sums.set(coin, (sums.get(coin) ?? 0n) + amount);
          if (amount < 0n && purse !== house) problems.push(`${purse} owes ${textOf(-amount)} ${coin}`);
        }
      for (const [coin, sum] of sums)
        if (sum !== 0n) problems.push(`${textOf(sum)} ${coin} came from nowhere`);
      return problems;
    },
  };
};

export type Ledger = ReturnType<typeof createLedger>;
