import { type Money, textOf } from './money';

/**
 * Who holds coins: `USER/spot`, `USER/trader`, `USER/order/ID`, `USER/holding/ID`, `USER/withdrawal/ID`, `packet/TOKEN`,
 * which is nobody's yet, and `house`, which is the other side of every trade, fee, interest and deposit.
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

/** What a purse has borrowed, below 0: the coins themselves lie with its own. */
export const debtsOf = (purse: Purse): Purse => `${purse}/debts`;
const areDebts = (purse: Purse) => purse.endsWith('/debts');

/** What stands behind a purse that owes. */
type Cover = (purse: Purse, coin: string) => Money;

export class NotEnough extends Error {
  constructor(
    readonly purse: Purse,
    readonly coin: string,
  ) {
    super(`${purse} has not enough ${coin}`);
  }
}

/** The one truth about money. Nothing but `move` and `charge` changes a balance. */
export const createLedger = (now: () => number) => {
  const purses = new Map<Purse, Map<string, Money>>();
  const journal: Entry[] = [];
  const listeners = new Set<(entry: Entry) => void>();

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

  const book = (from: Purse, to: Purse, coin: string, amount: Money, why: string, of?: string) => {
    if (amount < 0n) throw new Error(`${why}: ${textOf(amount)} ${coin} can't be moved`);
    if (amount === 0n || from === to) return;
    add(from, coin, -amount);
    add(to, coin, amount);
    const entry = { time: now(), from, to, coin, amount, why, of };
    journal.push(entry);
    for (const listener of listeners) listener(entry);
  };
  const move: typeof book = (from, to, coin, amount, ...about) => {
    if (from !== house && balance(from, coin) < amount) throw new NotEnough(from, coin);
    book(from, to, coin, amount, ...about);
  };
  let coverOf: Cover | undefined;

  return {
    balance,
    coinsOf,
    move,
    /** Lends coins to a purse. They are paid back by moving them to its debts. */
    lend: (purse: Purse, coin: string, amount: Money, of?: string) =>
      book(debtsOf(purse), purse, coin, amount, 'loan', of),
    /** Takes what a purse has lost, even where its gains are still open: until these are taken, it owes. */
    charge: (purse: Purse, coin: string, amount: Money, why: string, of?: string) =>
      book(purse, house, coin, amount, why, of),
    coverDebts: (cover: Cover) => {
      coverOf = cover;
    },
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
    onEntry: (listener: (entry: Entry) => void) => listeners.add(listener),
    /**
     * What is wrong with the books: each coin sums to nothing, and nobody owes more than open gains will pay. Loans stand
     * on other coins, whose prices the ledger doesn't know.
     */
    check: (): string[] => {
      const sums = new Map<string, Money>();
      const problems: string[] = [];
      for (const [purse, coins] of purses)
        for (const [coin, amount] of coins) {
          sums.set(coin, (sums.get(coin) ?? 0n) + amount);
          if (purse === house || areDebts(purse)) continue;
          if (amount < 0n && amount + (coverOf?.(purse, coin) ?? 0n) < 0n)
            problems.push(`${purse} owes ${textOf(-amount)} ${coin}`);
        }
      for (const [coin, sum] of sums)
        if (sum !== 0n) problems.push(`${textOf(sum)} ${coin} came from nowhere`);
      return problems;
    },
  };
};

export type Ledger = ReturnType<typeof createLedger>;
