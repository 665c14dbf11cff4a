/*
 * Gives tests a running round to spread from and filled orders that pass through the real
 * `toTrade`, without any server response.
 */
import type { Round } from './rounds';
import { toTrade } from './trades';

/** A running round without trades. */
export const emptyRound: Round = {
  round: '1',
  base: 'BTC',
  quote: 'USDT',
  time: 1,
  startTime: 1,
  isFinished: false,
  trades: [],
};

export const filledTrade = (side: 'buy' | 'sell', price: number, amount: number) =>
  toTrade({ side, average: price, filled: amount, cost: price * amount, fee: 0, status: 'closed' });
