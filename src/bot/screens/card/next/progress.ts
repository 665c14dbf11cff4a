import type { NextPurchase } from '@/bot/card/BotFace';
import { faceOf } from '@/bot/card/faces';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';

/** Nothing for bots that go by the price, and for those that have ended. */
export const nextPurchaseOf = (bot: ExchangeOrder): NextPurchase | undefined =>
  bot.isRunning ? faceOf(bot)?.next?.(bot) : undefined;

/** How far its interval has run, as a fraction, and how long it still takes. */
export const progressAt = ({ interval, start }: NextPurchase, time: number) => {
  const passed = start === undefined ? 0 : Math.max(0, time - start);
  return {
    progress: interval ? Math.min(1, passed / interval) : 1,
    left: Math.max(0, interval - passed),
  };
};
