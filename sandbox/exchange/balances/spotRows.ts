import type { Ledger, LedgerAccount } from '../ledger';
import { formatMoney, type Money } from '../money';

/** Reasons for which spot coins are frozen, as parts of ledger accounts, with their field names in responses. */
const holds = {
  order: 'frozen_by_order',
  withdrawal: 'frozen_by_coinout',
  moving: 'frozen_by_moveout',
  frozen: 'frozen_by_risk',
} as const;
type Hold = keyof typeof holds;
const isHold = (kind: string): kind is Hold => kind in holds;
const kindOf = (ledgerAccount: LedgerAccount) => ledgerAccount.split('/')[1] ?? '';

/** Whether a ledger account is part of the spot account, including its frozen coins. */
export const isSpot = (ledgerAccount: LedgerAccount) =>
  kindOf(ledgerAccount) === 'spot' || isHold(kindOf(ledgerAccount));

interface Row extends Record<Hold, Money> {
  free: Money;
}

/** Balances of the spot account, with available and frozen amounts for each coin. */
export const spotRowsOf = (ledger: Ledger, userId: string) => {
  const rows = new Map<string, Row>();
  for (const { ledgerAccount, coin, amount } of ledger.holdingsOf(userId)) {
    const kind = kindOf(ledgerAccount);
    if (kind !== 'spot' && !isHold(kind)) continue;
    const row = rows.get(coin) ?? { free: 0n, order: 0n, withdrawal: 0n, moving: 0n, frozen: 0n };
    rows.set(coin, row);
    row[kind === 'spot' ? 'free' : kind] += amount;
  }
  return [...rows].map(([coin, { free, ...kept }]) => {
    const frozen = kept.order + kept.withdrawal + kept.moving + kept.frozen;
    return {
      coin,
      assets: formatMoney(free + frozen),
      debts: '0',
      free: formatMoney(free),
      frozen: formatMoney(frozen),
      frozen_by_order: formatMoney(kept.order),
      frozen_by_coinout: formatMoney(kept.withdrawal),
      frozen_by_moveout: formatMoney(kept.moving),
      frozen_by_risk: formatMoney(kept.frozen),
    };
  });
};
