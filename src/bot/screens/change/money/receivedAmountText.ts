import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isFollow } from '@/bot/read/follows';

/** Marks the amount as an estimate for copies, as the leader's share depends on the price. */
export const receivedAmountText = (bot: ExchangeOrder, amount: string): string =>
  isFollow(bot) ? `≈ ${amount}` : amount;
