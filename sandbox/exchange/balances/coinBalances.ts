// Sums simulated balances by coin.

import type { Holding } from '../bots/bot';
import type { ExchangeCore } from '../core';
import { marginAccountOf, profitAt } from '../futures/position';
import type { Positions } from '../futures/positions';
import { debtAccountOf, type LedgerAccount } from '../ledger';
import type { Money } from '../money';

interface Books extends Pick<ExchangeCore, 'ledger'> {
  positions: Positions;
}

/** Balance of a coin. `gain` is the unrealized profit of open positions in this coin, which `amount` doesn't contain. */
export interface CoinBalance {
  coin: string;
  amount: Money;
  gain: Money;
}

/** Sums the balances of each coin. */
export const mergeByCoin = (held: readonly CoinBalance[]): CoinBalance[] => {
  const coins = new Map<string, CoinBalance>();
  for (const { coin, amount, gain } of held) {
    const previous = coins.get(coin);
    coins.set(coin, { coin, amount: (previous?.amount ?? 0n) + amount, gain: (previous?.gain ?? 0n) + gain });
  }
  return [...coins.values()];
};

/** Balances of a ledger account with its debts (negative), isolated margins and the unrealized profit of its positions. */
export const coinBalancesOf = (
  { ledger, positions }: Books,
  owner: LedgerAccount,
  priceOf = positions.markOf,
): CoinBalance[] => {
  const openPositions = positions.heldBy(owner);
  // Positions with cross margin have no account of their own, so the owner's one would occur several times in a list.
  const ledgerAccounts = new Set([owner, debtAccountOf(owner), ...openPositions.map(marginAccountOf)]);
  return mergeByCoin([
    ...[...ledgerAccounts].flatMap((ledgerAccount) =>
      ledger.coinsOf(ledgerAccount).map(([coin, amount]) => ({ coin, amount, gain: 0n })),
    ),
    ...openPositions.map((position) => ({
      coin: position.pair.quote,
      amount: 0n,
      gain: profitAt(position, priceOf(position.pair)),
    })),
  ]);
};

/** Balances of a bot and its parts. Their positions are valued at the latest price instead of the mark price. */
export const botBalancesOf = (
  sources: Books & Pick<ExchangeCore, 'priceOf'>,
  { ledgerAccount, parts }: Pick<Holding, 'ledgerAccount' | 'parts'>,
): CoinBalance[] =>
  mergeByCoin([
    ...coinBalancesOf(sources, ledgerAccount, sources.priceOf),
    ...parts.flatMap((part) => botBalancesOf(sources, part)),
  ]);
