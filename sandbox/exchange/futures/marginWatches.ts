// Watches the margin of simulated futures positions.

import type { ExchangeCore } from '../core';
import type { LedgerAccount } from '../ledger';
import { absolute, money, multiply } from '../money';
import type { OpenPositions } from './openPositions';
import { marginAccountOf, profitAt } from './position';
import { maintenanceOf } from './tiers';

/** Calls `liquidate` when the margin that positions share in a ledger account falls below the minimum. */
export const createMarginWatches = (
  { events, ledger }: ExchangeCore,
  openPositions: OpenPositions,
  liquidate: (ledgerAccount: LedgerAccount, coin: string) => void,
) => {
  /** Functions that stop the watches, by ledger account and coin. */
  const stopFunctions = new Map<string, () => void>();

  const restart = (ledgerAccount: LedgerAccount, coin: string) => {
    const key = `${ledgerAccount} ${coin}`;
    stopFunctions.get(key)?.();
    stopFunctions.delete(key);
    const positions = openPositions.sharingMargin(ledgerAccount, coin);
    if (!positions.length) return;
    const balance = ledger.balance(ledgerAccount, coin);
    /** `lows` and `highs`: the extreme prices of each position's pair within a time span. */
    const canBeLiquidated = (lows: number[], highs: number[]) => {
      let remainingMargin = balance;
      for (const [i, position] of positions.entries()) {
        const { pair, size } = position;
        const worstPrice = money(((size > 0n ? lows[i] : highs[i]) ?? 0).toFixed(pair.decimals));
        const maintenanceMargin = maintenanceOf(pair, multiply(worstPrice, absolute(size)));
        remainingMargin += profitAt(position, worstPrice) - maintenanceMargin;
      }
      return remainingMargin <= 0n;
    };
    const stop = events.when({
      lines: positions.map(({ pair }) => ({ pair, kind: 'mark' })),
      canBeTrue: canBeLiquidated,
      act: () => liquidate(ledgerAccount, coin),
      // `restart` replaces the watch after each change of the balance or the sizes.
      isPriceOnly: true,
    });
    stopFunctions.set(key, stop);
  };

  return {
    restart,
    /** Call this after each change of an owner's balance or positions. */
    restartAllOf: (owner: LedgerAccount) => {
      const marginAccounts = new Map(
        openPositions.heldBy(owner).map((position) => {
          const [ledgerAccount, coin] = [marginAccountOf(position), position.pair.quote];
          return [`${ledgerAccount} ${coin}`, [ledgerAccount, coin] as const];
        }),
      );
      for (const [ledgerAccount, coin] of marginAccounts.values()) restart(ledgerAccount, coin);
    },
  };
};
export type MarginWatches = ReturnType<typeof createMarginWatches>;
