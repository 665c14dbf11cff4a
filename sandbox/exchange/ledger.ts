import { type Money, textOf } from './money';

/**
 * Who holds coins: `USER/spot`, `USER/trader`, `USER/order/ID`, `USER/holding/ID`, `USER/withdrawal/ID`, `packet/TOKEN`,
 * which is nobody's yet, and `house`, which is the other side of every trade, fee, interest and deposit.
 */
export type LedgerAccount = string;

export interface Entry {
  time: number;
  from: LedgerAccount;
  to: LedgerAccount;
  coin: string;
  amount: Money;
  why: string;
  /** What it belongs to: an order, a bot, a transfer. */
  of?: string;
}

export const house: LedgerAccount = 'house';

/** What a purse has borrowed, below 0: the coins themselves lie with its own. */
export const debtsOf = (ledgerAccount: LedgerAccount): LedgerAccount => `${ledgerAccount}/debts`;
const areDebts = (ledgerAccount: LedgerAccount) => ledgerAccount.endsWith('/debts');

/** What stands behind a purse that owes. */
type Cover = (ledgerAccount: LedgerAccount, coin: string) => Money;

export class InsufficientFundsError extends Error {
  constructor(
    readonly ledgerAccount: LedgerAccount,
    readonly coin: string,
  ) {
    super(`${ledgerAccount} has not enough ${coin}`);
  }
}

/** The one truth about money. Nothing but `move` and `charge` changes a balance. */
export const createLedger = (now: () => number) => {
  const purses = new Map<LedgerAccount, Map<string, Money>>();
  const journal: Entry[] = [];
  const listeners = new Set<(entry: Entry) => void>();

  const balance = (ledgerAccount: LedgerAccount, coin: string): Money =>
    purses.get(ledgerAccount)?.get(coin) ?? 0n;
  const add = (ledgerAccount: LedgerAccount, coin: string, amount: Money) => {
    const coins = purses.get(ledgerAccount) ?? new Map<string, Money>();
    purses.set(ledgerAccount, coins);
    const left = balance(ledgerAccount, coin) + amount;
    if (left === 0n) coins.delete(coin);
    else coins.set(coin, left);
    if (coins.size === 0) purses.delete(ledgerAccount);
  };
  const coinsOf = (ledgerAccount: LedgerAccount): [coin: string, amount: Money][] => [
    ...(purses.get(ledgerAccount) ?? []),
  ];

  const book = (
    from: LedgerAccount,
    to: LedgerAccount,
    coin: string,
    amount: Money,
    why: string,
    of?: string,
  ) => {
    if (amount < 0n) throw new Error(`${why}: ${textOf(amount)} ${coin} can't be moved`);
    if (amount === 0n || from === to) return;
    add(from, coin, -amount);
    add(to, coin, amount);
    const entry = { time: now(), from, to, coin, amount, why, of };
    journal.push(entry);
    for (const listener of listeners) listener(entry);
  };
  const move: typeof book = (from, to, coin, amount, ...about) => {
    if (from !== house && balance(from, coin) < amount) throw new InsufficientFundsError(from, coin);
    book(from, to, coin, amount, ...about);
  };
  let coverOf: Cover | undefined;

  return {
    balance,
    coinsOf,
    move,
    /** Lends coins to a purse. They are paid back by moving them to its debts. */
    lend: (ledgerAccount: LedgerAccount, coin: string, amount: Money, of?: string) =>
      book(debtsOf(ledgerAccount), ledgerAccount, coin, amount, 'loan', of),
    /** Takes what a purse has lost, even where its gains are still open: until these are taken, it owes. */
    charge: (ledgerAccount: LedgerAccount, coin: string, amount: Money, why: string, of?: string) =>
      book(ledgerAccount, house, coin, amount, why, of),
    coverDebts: (cover: Cover) => {
      coverOf = cover;
    },
    /** Empties a purse into another one. */
    empty: (from: LedgerAccount, to: LedgerAccount, why: string, of?: string) => {
      for (const [coin, amount] of coinsOf(from)) move(from, to, coin, amount, why, of);
    },
    /** All that a user holds, in whichever purse. */
    holdingsOf: (userId: string) =>
      [...purses]
        .filter(([ledgerAccount]) => ledgerAccount.startsWith(`${userId}/`))
        .flatMap(([ledgerAccount, coins]) =>
          [...coins].map(([coin, amount]) => ({ ledgerAccount, coin, amount })),
        ),
    journal: journal as readonly Entry[],
    onEntry: (listener: (entry: Entry) => void) => listeners.add(listener),
    /**
     * What is wrong with the books: each coin sums to nothing, and nobody owes more than open gains will pay. Loans stand
     * on other coins, whose prices the ledger doesn't know.
     */
    check: (): string[] => {
      const sums = new Map<string, Money>();
      const problems: string[] = [];
      for (const [ledgerAccount, coins] of purses)
        for (const [coin, amount] of coins) {
          sums.set(coin, (sums.get(coin) ?? 0n) + amount);
          if (ledgerAccount === house || areDebts(ledgerAccount)) continue;
          if (amount < 0n && amount + (coverOf?.(ledgerAccount, coin) ?? 0n) < 0n)
            problems.push(`${ledgerAccount} owes ${textOf(-amount)} ${coin}`);
        }
      for (const [coin, sum] of sums)
        if (sum !== 0n) problems.push(`${textOf(sum)} ${coin} came from nowhere`);
      return problems;
    },
  };
};

export type Ledger = ReturnType<typeof createLedger>;
