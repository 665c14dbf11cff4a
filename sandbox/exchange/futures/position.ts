import type { Pair } from '../../market/pairs';
import type { LedgerAccount } from '../ledger';
import { type Money, money, textOf, times } from '../money';

export interface Position {
  id: string;
  /** Whose it is: a user's futures account, or a bot. */
  owner: LedgerAccount;
  pair: Pair;
  side: 'LONG' | 'SHORT';
  /** In the base coin; below 0 for a short position. */
  size: Money;
  entry: Money;
  leverage: number;
  /** Cross positions stand on all that their owner has, isolated ones on money of their own. */
  isIsolated: boolean;
  /** What its closed parts have gained. */
  realised: Money;
  /** All that it has gained and paid up to now, fees and funding included. */
  settled: Money;
  /** What it has been paid for being held, or below 0 what it has paid, and how often. */
  funding: Money;
  payments: number;
  time: number;
  /** What of it is closed, signed as it was held: how much, and at what value. */
  closed: { size: Money; value: Money };
  /** The part of that which the exchange has closed by itself, and for which fee. */
  liquidated: { size: Money; value: Money; fee: Money };
  /** How it has ended. */
  ended?: { time: number; flag: 'CLOSED' | 'TAKEOVER' };
}

/** Of the value. */
export const futuresFee = { maker: money('0.0002'), taker: money('0.0005') };

/** Money for practice: it lies on futures accounts alone. */
export const practiceCoin = 'VAVERU';

export const futuresLedgerAccount = (userId: string): LedgerAccount => `${userId}/trader`;
export const userOf = (ledgerAccount: LedgerAccount): string => ledgerAccount.split('/')[0] ?? '';
export const purseOf = ({ owner, id, isIsolated }: Position): LedgerAccount =>
  isIsolated ? `${userOf(owner)}/position/${id}` : owner;
export const gainAt = ({ size, entry }: Pick<Position, 'size' | 'entry'>, price: Money) =>
  times(price - entry, size);

/** What a position tells, whether it is open or has ended. */
export const positionToWire = (position: Position) => ({
  position_id: position.id,
  symbol: position.pair.symbol,
  position_side: position.side,
  isolated_mode: position.isIsolated ? 'ISOLATED' : 'CROSS',
  avg_price: textOf(position.entry),
  realized_pnl: textOf(position.realised),
  qty_liquidated: textOf(-position.liquidated.size),
  created_time: position.time,
});
