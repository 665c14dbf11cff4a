// Describes the rounds of simulated martingale bots.

import type { BotTrade } from '../../bots/history';
import { tradeToWire } from '../../bots/tradeRecords';
import { sumOf } from '../../money';
import { pageOf } from '../../pages';

export interface Round {
  round: number;
  base: string;
  start: number;
  /** 0 while the round is running. */
  finish: number;
  trades: BotTrade[];
}

/** Response list of a bot's rounds, the latest first. */
export const roundsToWire = (rounds: readonly Round[], quote: string, query: Record<string, string>) =>
  pageOf(
    rounds
      .filter(({ base }) => !query.base || query.base === base)
      .toReversed()
      .map(({ round, base, start, finish, trades }) => ({
        round,
        base,
        quote,
        status: finish ? 'finished' : 'running',
        start_time: start,
        finish_time: finish,
        exchange_orders: trades.map(tradeToWire),
      })),
    query,
  );

/** Total result of trades after fees, when everything bought has been sold. */
export const resultOf = (trades: readonly BotTrade[]) =>
  sumOf(trades, ({ side, value, fee }) => (side === 'sell' ? value : -value) - fee);
