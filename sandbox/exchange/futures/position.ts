// Describes simulated futures positions.

import type { Pair } from '../../market/pairs';
import type { LedgerAccount } from '../ledger';
import { formatMoney, type Money, money, multiply } from '../money';

export interface Position {
  id: string;
  /** Ledger account of the user or bot that owns the position. */
  owner: LedgerAccount;
  pair: Pair;
  side: 'LONG' | 'SHORT';
  /** Quantity in the base coin; negative for a short position. */
  size: Money;
  /** Average price at which the position was opened. */
  entry: Money;
  leverage: number;
  /** Isolated positions have a margin of their own. Cross positions share the owner's balance. */
  isIsolated: boolean;
  /** Realized profit: that of all closed parts. */
  grossProfit: Money;
  /** Realized profit minus all fees and funding paid so far. */
  netProfit: Money;
  /** Received funding; negative if more was paid. `payments` is the number of funding payments. */
  funding: Money;
  payments: number;
  /** When the position was opened. */
  time: number;
  /** The closed part: its size, negative for a short position, and its value at the closing prices. */
  closed: { size: Money; value: Money };
  /** The part of `closed` that was liquidated. */
  liquidated: { size: Money; value: Money; fee: Money };
  /** Undefined while the position is open. TAKEOVER means liquidation. */
  ended?: { time: number; flag: 'CLOSED' | 'TAKEOVER' };
}

/** Fee rates of the position value. */
export const futuresFee = { maker: money('0.0002'), taker: money('0.0005') };

/** Demo money, which only exists in futures accounts. */
export const demoCoin = 'VAVERU';

export const futuresLedgerAccount = (userId: string): LedgerAccount => `${userId}/trader`;
/** Id of the user, with which the names of all ledger accounts start. */
export const userOf = (ledgerAccount: LedgerAccount): string => ledgerAccount.split('/')[0] ?? '';
/** Whether the position belongs to a user's futures account. Bots have ledger accounts of their own. */
export const isManual = ({ owner }: Position): boolean => owner === futuresLedgerAccount(userOf(owner));
export const marginAccountOf = ({ owner, id, isIsolated }: Position): LedgerAccount =>
  isIsolated ? `${userOf(owner)}/position/${id}` : owner;
export const profitAt = ({ size, entry }: Pick<Position, 'size' | 'entry'>, price: Money) =>
  multiply(price - entry, size);

/** Fields of a position's record, whether it is open or closed. */
export const positionToWire = (position: Position) => ({
  position_id: position.id,
  symbol: position.pair.symbol,
  position_side: position.side,
  isolated_mode: position.isIsolated ? 'ISOLATED' : 'CROSS',
  avg_price: formatMoney(position.entry),
  realized_pnl: formatMoney(position.grossProfit),
  // The quantity of the liquidating trade: negative for a long position.
  qty_liquidated: formatMoney(-position.liquidated.size),
  created_time: position.time,
});
