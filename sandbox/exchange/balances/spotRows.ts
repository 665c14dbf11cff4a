// Simulates the balances of the spot account.

import type { Ledger, LedgerAccount } from '../ledger';
import { formatMoney, type Money } from '../money';

/**
 * Frozen parts of the spot account by the name in their ledger accounts (`USER/order/ID`), with their fields in responses. Add
 * new parts to the sum and the response of `spotRowsOf`, too.
 */
const frozenFields = {
  order: 'frozen_by_order',
  withdrawal: 'frozen_by_coinout',
  /** On the way to an earn product. */
  moving: 'frozen_by_moveout',
  /** Held back while they are checked. */
  frozen: 'frozen_by_risk',
} as const;
type FreezeReason = keyof typeof frozenFields;
const isFreezeReason = (kind: string): kind is FreezeReason => kind in frozenFields;
const kindOf = (ledgerAccount: LedgerAccount) => ledgerAccount.split('/')[1] ?? '';

/** Whether a ledger account is part of the spot account, including its frozen coins. */
export const isSpot = (ledgerAccount: LedgerAccount) =>
  kindOf(ledgerAccount) === 'spot' || isFreezeReason(kindOf(ledgerAccount));

interface Row extends Record<FreezeReason, Money> {
  free: Money;
}

/** Balances of the spot account, with available and frozen amounts for each coin. */
export const spotRowsOf = (ledger: Ledger, userId: string) => {
  const rows = new Map<string, Row>();
  for (const { ledgerAccount, coin, amount } of ledger.holdingsOf(userId)) {
    const kind = kindOf(ledgerAccount);
    if (kind !== 'spot' && !isFreezeReason(kind)) continue;
    const row = rows.get(coin) ?? { free: 0n, order: 0n, withdrawal: 0n, moving: 0n, frozen: 0n };
    rows.set(coin, row);
    row[kind === 'spot' ? 'free' : kind] += amount;
  }
  return [...rows].map(([coin, { free, ...frozenAmounts }]) => {
    const frozen =
      frozenAmounts.order + frozenAmounts.withdrawal + frozenAmounts.moving + frozenAmounts.frozen;
    return {
      coin,
      assets: formatMoney(free + frozen),
      debts: '0',
      free: formatMoney(free),
      frozen: formatMoney(frozen),
      frozen_by_order: formatMoney(frozenAmounts.order),
      frozen_by_coinout: formatMoney(frozenAmounts.withdrawal),
      frozen_by_moveout: formatMoney(frozenAmounts.moving),
      frozen_by_risk: formatMoney(frozenAmounts.frozen),
    };
  });
};
