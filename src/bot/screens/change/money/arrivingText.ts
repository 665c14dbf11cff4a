import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isFollow } from '@/bot/read/follows';

/** How much of a profit reaches the user. That of a copy is an estimate: what its leader is owed moves with the price. */
export const arrivingText = (bot: ExchangeOrder, amount: string): string =>
  isFollow(bot) ? `≈ ${amount}` : amount;
