import type { NextPurchase } from '@/bot/card/BotPresentation';
import { isClosing, isPaused } from '@/bot/card/botState';
import { presentationOf } from '@/bot/card/presentations';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { minute } from '@/network/clock/spans';

/** Next purchase of a running bot with a schedule. Undefined for other bots, and for those that are paused or being closed. */
export const nextPurchaseOf = (bot: ExchangeOrder): NextPurchase | undefined =>
  bot.isRunning && !isClosing(bot) && !isPaused(bot) ? presentationOf(bot)?.next?.(bot) : undefined;

/** Time after which a purchase that is due counts as left out, such as for lack of money. */
const maxDelay = minute;

/** Milliseconds since the current interval started. Negative if the first purchase is more than one interval away. */
const elapsedAt = ({ interval, start }: NextPurchase, time: number): number => {
  const sinceStart = time - start;
  const isLeftOut = sinceStart > interval + maxDelay;
  // `start` is that of an earlier interval then. Each one begins when the last has ended.
  return isLeftOut ? sinceStart % interval : sinceStart;
};

/** Elapsed part of the current interval, from 0 to 1, and the remaining milliseconds until the purchase. */
export const progressAt = (purchase: NextPurchase, time: number) => {
  const { interval } = purchase;
  const elapsed = elapsedAt(purchase, time);
  return {
    progress: interval ? Math.min(1, Math.max(0, elapsed / interval)) : 1,
    left: Math.max(0, interval - elapsed),
  };
};
