import { sharesProfit } from '@/bot/profit/leaderShare';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';

/** Marks the amount as an estimate for copies, as the leader's share depends on the price. */
export const receivedAmountText = (bot: ExchangeOrder, amount: string): string =>
  sharesProfit(bot) ? `≈ ${amount}` : amount;
