// Stores the open futures positions, and calculates their current value.

import type { Pair } from '../../market/pairs';
import type { ExchangeCore } from '../core';
import type { LedgerAccount } from '../ledger';
import { absolute, type Money, money, multiply, sumOf } from '../money';
import { marginAccountOf, type Position, profitAt } from './position';

export const createOpenPositions = ({ events, ledger, market }: ExchangeCore) => {
  const openPositions = new Map<string, Position>();
  const markOf = (pair: Pair): Money =>
    money(market.priceOn({ pair, kind: 'mark' }, events.now()).toFixed(pair.decimals));
  const unrealizedProfitOf = (position: Position): Money => profitAt(position, markOf(position.pair));
  const sharingMargin = (ledgerAccount: LedgerAccount, coin: string) =>
    [...openPositions.values()].filter(
      (position) => position.pair.quote === coin && marginAccountOf(position) === ledgerAccount,
    );
  // The margin can be negative while unrealized profit covers it.
  ledger.coverDebts((ledgerAccount, coin) => sumOf(sharingMargin(ledgerAccount, coin), unrealizedProfitOf));

  return {
    add: (position: Position) => openPositions.set(position.id, position),
    remove: ({ id }: Position) => openPositions.delete(id),
    has: ({ id }: Position) => openPositions.has(id),
    heldBy: (owner: LedgerAccount) =>
      [...openPositions.values()].filter((position) => position.owner === owner),
    /** Positions that share the margin in a ledger account. */
    sharingMargin,
    markOf,
    /** Value of a position at the mark price. */
    valueOf: ({ pair, size }: Position): Money => multiply(markOf(pair), absolute(size)),
    unrealizedProfitOf,
  };
};
export type OpenPositions = ReturnType<typeof createOpenPositions>;
