import type { Holding } from '../bots/bot';
import type { Core } from '../core';
import { gainAt, purseOf } from '../futures/position';
import type { Positions } from '../futures/positions';
import { debtsOf, type LedgerAccount } from '../ledger';
import type { Money } from '../money';

interface Books extends Pick<Core, 'ledger'> {
  positions: Positions;
}

/** How much of a coin somebody holds somewhere, and what open positions would add to it. */
export interface Held {
  coin: string;
  amount: Money;
  gain: Money;
}

/** One entry a coin. */
export const joined = (held: readonly Held[]): Held[] => {
  const coins = new Map<string, Held>();
  for (const { coin, amount, gain } of held) {
    const known = coins.get(coin);
    coins.set(coin, { coin, amount: (known?.amount ?? 0n) + amount, gain: (known?.gain ?? 0n) + gain });
  }
  return [...coins.values()];
};

/** All that an owner of positions has: its purse, without what it owes, and what lies under single positions. */
export const heldBy = (
  { ledger, positions }: Books,
  owner: LedgerAccount,
  priceOf = positions.markOf,
): Held[] => {
  const open = positions.heldBy(owner);
  const purses = new Set([owner, debtsOf(owner), ...open.map(purseOf)]);
  return joined([
    ...[...purses].flatMap((ledgerAccount) =>
      ledger.coinsOf(ledgerAccount).map(([coin, amount]) => ({ coin, amount, gain: 0n })),
    ),
    ...open.map((position) => ({
      coin: position.pair.quote,
      amount: 0n,
      gain: gainAt(position, priceOf(position.pair)),
    })),
  ]);
};

/** Bots count their positions by the latest price, in their own records as well. */
export const heldByBot = (
  books: Books & Pick<Core, 'priceOf'>,
  { ledgerAccount, parts }: Pick<Holding, 'ledgerAccount' | 'parts'>,
): Held[] =>
  joined([
    ...heldBy(books, ledgerAccount, books.priceOf),
    ...parts.flatMap((part) => heldByBot(books, part)),
  ]);
