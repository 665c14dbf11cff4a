// Describes the trades, transfers and profits of simulated bots.

import type { Pair } from '../../market/pairs';
import type { Money } from '../money';
import type { Deal } from '../spot/trade';

/** A filled order of a bot. */
export interface BotTrade extends Deal {
  id: string;
  time: number;
  pair: Pair;
  /** "open_position" and "close_position" for the first and last trades of a position. */
  tag?: string;
  /** Long or short, for bots that trade both. */
  trend?: string;
  /** The opening trade that this one closes. */
  closes?: BotTrade;
  /** Realized profit after all fees. Also set if the trade closes part of the initial position. */
  earned?: Money;
}

/** Whether a trade closes what the bot has opened before. Grids count only these trades: a purchase and its sale are one. */
export const isClosingTrade = ({ earned }: BotTrade) => earned !== undefined;

/** What users move into and out of running bots. */
export type TransferKind = 'profit' | 'investment' | 'margin';

export interface Transfer {
  transfer_id: string;
  type: string;
  direction: 'in' | 'out';
  coin: string;
  amount: string;
  status: 'pending' | 'success' | 'error';
  error?: string;
  create_time: number;
}

/** Events of a bot. Its charts are calculated from them and from the ledger. */
export interface BotHistory {
  trades: BotTrade[];
  transfers: Transfer[];
  /** Deposits into the bot, and withdrawals as negative amounts, in the quote coin. */
  invested: { time: number; amount: Money }[];
  /** Realized profit, in the quote coin. */
  earned: { time: number; amount: Money }[];
  /** Profit that has left the bot, in the quote coin. It still counts towards the total profit. */
  paidOut: { time: number; amount: Money }[];
}
