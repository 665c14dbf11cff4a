// Simulates the history of a bot for dual investments.

import { day } from '../../../core/spans';
import type { ExchangeCore } from '../../../exchange/core';
import { formatMoney, type Money, multiply } from '../../../exchange/money';
import type { Pair } from '../../../market/pairs';
import type { DualCycle } from '../dualCycle';
import type { TransferType } from './transfer';

interface Entry {
  /** "redeem" is an early end by the user. */
  type: 'open' | 'close' | 'redeem' | TransferType;
  round: number;
  coin: string;
  /** Invested, paid out or transferred amount. */
  amount: Money;
  /** Part of `amount` that is interest. */
  income?: Money;
  time: number;
  client_order_id?: unknown;
}

/** History of a bot that makes one dual investment after the other. Each investment is a round. */
export const createRounds = (now: () => number) => {
  const entries: Entry[] = [];
  /** Interest of ended rounds by invested coin. */
  const earned = new Map<string, Money>();
  let round = 0;
  return {
    count: () => round,
    earned: (coin: string): Money => earned.get(coin) ?? 0n,
    open: (coin: string, amount: Money) => {
      round += 1;
      entries.push({ type: 'open', round, coin, amount, time: now() });
    },
    end: (type: 'close' | 'redeem', cycle: DualCycle) => {
      const payout = cycle.payout();
      if (payout) entries.push({ type, round, ...payout, time: now() });
      earned.set(cycle.coin, (earned.get(cycle.coin) ?? 0n) + cycle.interestInInvestedCoin());
    },
    transfer: (type: TransferType, coin: string, amount: Money, client_order_id: unknown) =>
      entries.push({ type, round, coin, amount, time: now(), client_order_id }),
    list: () => ({
      list: entries.toReversed().map(({ amount, income, ...details }) => ({
        ...details,
        amount: formatMoney(amount),
        ...(income !== undefined && { income: formatMoney(income) }),
      })),
    }),
    /** Value of the bot by day, in the quote coin. `until`: time of the last point, now or the bot's end. */
    worthLine: ({ priceOf }: Pick<ExchangeCore, 'priceOf'>, pair: Pair, until: number) => {
      // At the start and end of a round, the amount is the whole balance of the bot. That of a transfer isn't.
      const balanceEntries = entries.filter(({ type }) => !type.startsWith('transfer'));
      const startTime = balanceEntries[0]?.time ?? until;
      const days = Array.from(
        { length: Math.ceil((until - startTime) / day) },
        (_, index) => startTime + index * day,
      );
      return {
        list: [...days, until].map((timestamp) => {
          const { coin, amount } = balanceEntries.findLast(({ time }) => time <= timestamp) ?? {
            coin: '',
            amount: 0n,
          };
          const value = coin === pair.base ? multiply(amount, priceOf(pair, timestamp)) : amount;
          return { timestamp, amount: formatMoney(value) };
        }),
      };
    },
  };
};
