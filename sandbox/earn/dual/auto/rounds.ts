import { day } from '../../../core/spans';
import type { Core } from '../../../exchange/core';
import { type Money, textOf, times } from '../../../exchange/money';
import type { Pair } from '../../../market/pairs';
import type { DualCycle } from '../dualCycle';
import type { TransferType } from './transfer';

interface Entry {
  type: 'open' | 'close' | 'redeem' | TransferType;
  round: number;
  coin: string;
  amount: Money;
  /** How much of it is interest. */
  income?: Money;
  time: number;
  client_order_id?: unknown;
}

/** What a bot has done, round by round. */
export const createRounds = (now: () => number) => {
  const entries: Entry[] = [];
  /** The interest of all rounds that have ended, each in the coin that was put into it. */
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
      const payment = cycle.payment();
      if (payment) entries.push({ type, round, ...payment, time: now() });
      earned.set(cycle.coin, (earned.get(cycle.coin) ?? 0n) + cycle.interest());
    },
    transfer: (type: TransferType, coin: string, amount: Money, client_order_id: unknown) =>
      entries.push({ type, round, coin, amount, time: now(), client_order_id }),
    list: () => ({
      list: entries.toReversed().map(({ amount, income, ...about }) => ({
        ...about,
        amount: textOf(amount),
        ...(income !== undefined && { income: textOf(income) }),
      })),
    }),
    /** What the bot was worth from day to day, in the coin of its prices. */
    worthLine: ({ priceOf }: Pick<Core, 'priceOf'>, pair: Pair, until: number) => {
      const held = entries.filter(({ type }) => !type.startsWith('transfer'));
      const began = held[0]?.time ?? until;
      const days = Array.from(
        { length: Math.ceil((until - began) / day) },
        (_, place) => began + place * day,
      );
      return {
        list: [...days, until].map((timestamp) => {
          const { coin, amount } = held.findLast(({ time }) => time <= timestamp) ?? { coin: '', amount: 0n };
          const worth = coin === pair.base ? times(amount, priceOf(pair, timestamp)) : amount;
          return { timestamp, amount: textOf(worth) };
        }),
      };
    },
  };
};
