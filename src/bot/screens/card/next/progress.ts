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

/** Elapsed part of the interval, from 0 to 1, and the remaining milliseconds. */
export const progressAt = ({ interval, start }: NextPurchase, time: number) => {
  // Negative if the first purchase is later than one interval from now.
  const sinceStart = time - start;
  const elapsed = sinceStart > interval + maxDelay ? sinceStart % interval : sinceStart;
  return {
    progress: interval ? Math.min(1, Math.max(0, elapsed / interval)) : 1,
    left: Math.max(0, interval - elapsed),
  };
};
