import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { isFollow } from '@/trade_api/orders/follows';

/** How much of a profit reaches the user. That of a copy is an estimate: what its leader is owed moves with the price. */
export const arrivingText = (bot: ExchangeOrder, amount: string): string =>
  isFollow(bot) ? `≈ ${amount}` : amount;
