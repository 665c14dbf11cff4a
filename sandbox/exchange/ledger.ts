// Simulates the exchange's ledger.

import { formatMoney, type Money } from './money';

/**
 * Account that holds coins:
 *
 * - `USER/spot`, and `USER/trader` for futures
 * - `USER/order/ID`, `USER/withdrawal/ID`, and `USER/holding/ID` for bots and loans
 * - `packet/TOKEN` for unclaimed red packets
 * - `houseAccount`
 */
export type LedgerAccount = string;

export interface Entry {
  time: number;
  from: LedgerAccount;
  to: LedgerAccount;
  coin: string;
  amount: Money;
  /** Type of the entry, such as "trade", "fee" or "deposit". `wallet/assets/journal.ts` has the names that users see. */
  why: string;
  /** Id of the order, bot or transfer that the entry belongs to. */
  of?: string;
}

/** Counterparty of every trade, fee, interest and deposit. */
export const houseAccount: LedgerAccount = 'house';

/** Account with what another account has borrowed, as negative amounts. The borrowed coins are in the account itself. */
export const debtAccountOf = (ledgerAccount: LedgerAccount): LedgerAccount => `${ledgerAccount}/debts`;
const isDebtAccount = (ledgerAccount: LedgerAccount) => ledgerAccount.endsWith('/debts');

/** Returns the unrealized profit that covers an account's negative balance. */
type CoverageOf = (ledgerAccount: LedgerAccount, coin: string) => Money;

export class InsufficientFundsError extends Error {
  constructor(
    readonly ledgerAccount: LedgerAccount,
    readonly coin: string,
  ) {
    super(`${ledgerAccount} has not enough ${coin}`);
  }
}

/** Balances of all users. They only change through journal entries. */
export const createLedger = (now: () => number) => {
  const accounts = new Map<LedgerAccount, Map<string, Money>>();
  const journal: Entry[] = [];
  const listeners = new Set<(entry: Entry) => void>();

  const balance = (ledgerAccount: LedgerAccount, coin: string): Money =>
    accounts.get(ledgerAccount)?.get(coin) ?? 0n;
  const add = (ledgerAccount: LedgerAccount, coin: string, amount: Money) => {
    const coins = accounts.get(ledgerAccount) ?? new Map<string, Money>();
    accounts.set(ledgerAccount, coins);
    const newBalance = balance(ledgerAccount, coin) + amount;
    if (newBalance === 0n) coins.delete(coin);
    else coins.set(coin, newBalance);
    if (coins.size === 0) accounts.delete(ledgerAccount);
  };
  const coinsOf = (ledgerAccount: LedgerAccount): [coin: string, amount: Money][] => [
    ...(accounts.get(ledgerAccount) ?? []),
  ];

  const addEntry = (
    from: LedgerAccount,
    to: LedgerAccount,
    coin: string,
    amount: Money,
    why: string,
    of?: string,
  ) => {
    if (amount < 0n) throw new Error(`${why}: ${formatMoney(amount)} ${coin} can't be moved`);
    if (amount === 0n || from === to) return;
    add(from, coin, -amount);
    add(to, coin, amount);
    const entry = { time: now(), from, to, coin, amount, why, of };
    journal.push(entry);
    for (const listener of listeners) listener(entry);
  };
  const move: typeof addEntry = (from, to, coin, amount, ...details) => {
    if (from !== houseAccount && balance(from, coin) < amount) throw new InsufficientFundsError(from, coin);
    addEntry(from, to, coin, amount, ...details);
  };
  let coverageOf: CoverageOf | undefined;

  return {
    balance,
    coinsOf,
    move,
    /** Lends coins to an account. They are repaid by moving coins to `debtAccountOf(account)`. */
    lend: (ledgerAccount: LedgerAccount, coin: string, amount: Money, of?: string) =>
      addEntry(debtAccountOf(ledgerAccount), ledgerAccount, coin, amount, 'loan', of),
    /** Takes a loss from an account. Its balance can become negative while unrealized profit covers it. */
    charge: (ledgerAccount: LedgerAccount, coin: string, amount: Money, why: string, of?: string) =>
      addEntry(ledgerAccount, houseAccount, coin, amount, why, of),
    /** Sets the function that returns the unrealized profit on an account. `check` accepts negative balances up to it. */
    coverDebts: (newCoverageOf: CoverageOf) => {
      coverageOf = newCoverageOf;
    },
    /** Moves all coins of an account to another one. */
    empty: (from: LedgerAccount, to: LedgerAccount, why: string, of?: string) => {
      for (const [coin, amount] of coinsOf(from)) move(from, to, coin, amount, why, of);
    },
    /** Coins in all accounts of a user. */
    holdingsOf: (userId: string) =>
      [...accounts]
        .filter(([ledgerAccount]) => ledgerAccount.startsWith(`${userId}/`))
        .flatMap(([ledgerAccount, coins]) =>
          [...coins].map(([coin, amount]) => ({ ledgerAccount, coin, amount })),
        ),
    journal: journal as readonly Entry[],
    onEntry: (listener: (entry: Entry) => void) => listeners.add(listener),
    /**
     * Returns problems of the ledger: all balances of a coin must sum to zero, and a negative balance must be covered by
     * unrealized profit. Loans are not checked, as their collateral depends on prices.
     */
    check: (): string[] => {
      const totals = new Map<string, Money>();
      const problems: string[] = [];
      for (const [ledgerAccount, coins] of accounts)
        for (const [coin, amount] of coins) {
          totals.set(coin, (totals.get(coin) ?? 0n) + amount);
          if (ledgerAccount === houseAccount || isDebtAccount(ledgerAccount)) continue;
          if (amount < 0n && amount + (coverageOf?.(ledgerAccount, coin) ?? 0n) < 0n)
            problems.push(`${ledgerAccount} owes ${formatMoney(-amount)} ${coin}`);
        }
      for (const [coin, total] of totals)
        if (total !== 0n) problems.push(`${formatMoney(total)} ${coin} came from nowhere`);
      return problems;
    },
  };
};

export type Ledger = ReturnType<typeof createLedger>;
