// Closes simulated futures positions, and books their profits and costs.

import type { ExchangeCore } from '../core';
import { houseAccount } from '../ledger';
import { absolute, type Money, multiply } from '../money';
import type { MarginWatches } from './marginWatches';
import type { OpenPositions } from './openPositions';
import { marginAccountOf, type Position, profitAt } from './position';

/** Called with each fee, funding payment and loss of a position. */
export type CostListener = (position: Position, reason: string, cost: Money) => void;

export const createClosing = (
  { events, ledger }: ExchangeCore,
  openPositions: OpenPositions,
  marginWatches: MarginWatches,
) => {
  const costListeners = new Set<CostListener>();

  /** Books a profit, or a cost as a negative amount, to the margin of a position. */
  const book = (position: Position, amount: Money, reason: string) => {
    const [ledgerAccount, coin] = [marginAccountOf(position), position.pair.quote];
    position.netProfit += amount;
    if (amount >= 0n) return ledger.move(houseAccount, ledgerAccount, coin, amount, reason, position.id);
    ledger.charge(ledgerAccount, coin, -amount, reason, position.id);
    for (const listener of costListeners) listener(position, reason, -amount);
  };

  return {
    book,
    onCost: (listener: CostListener) => costListeners.add(listener),
    /** Closes a part of a position, and returns its profit before the fee. `size` is negative for a short position. */
    closePart: (position: Position, size: Money, price: Money): Money => {
      const { closed, entry } = position;
      const profit = profitAt({ size, entry }, price);
      book(position, profit, 'profit');
      position.grossProfit += profit;
      position.size -= size;
      closed.size += size;
      closed.value += multiply(price, absolute(size));
      return profit;
    },
    /** Ends a position whose size has become 0. TAKEOVER means that it was liquidated. The caller then reports the change. */
    end: (position: Position, flag: 'CLOSED' | 'TAKEOVER') => {
      const [ledgerAccount, coin] = [marginAccountOf(position), position.pair.quote];
      openPositions.remove(position);
      position.ended = { time: events.now(), flag };
      // The exchange bears losses that exceed the margin.
      const remainingBalance = ledger.balance(ledgerAccount, coin);
      if (remainingBalance < 0n && !openPositions.sharingMargin(ledgerAccount, coin).length) {
        book(position, -remainingBalance, 'profit');
        position.grossProfit -= remainingBalance;
      }
      if (position.isIsolated) ledger.empty(ledgerAccount, position.owner, 'margin', position.id);
      marginWatches.restart(ledgerAccount, coin);
    },
  };
};
export type Closing = ReturnType<typeof createClosing>;
