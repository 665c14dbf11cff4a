import type { NextEvent } from '@/bot/card/BotPresentation';
import { isClosing, isPaused } from '@/bot/card/botState';
import { presentationOf } from '@/bot/card/presentations';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { minute } from '@/network/clock/spans';

/**
 * Next trade of a running bot with a schedule, or the release of its locked funds. Undefined for other bots, and for those that are
 * paused or being closed.
 */
export const nextEventOf = (bot: ExchangeOrder): NextEvent | undefined =>
  bot.isRunning && !isClosing(bot) && !isPaused(bot) ? presentationOf(bot)?.next?.(bot) : undefined;

/** Milliseconds after which a purchase that is due counts as missed, for example because the balance was too low. */
const maxDelay = minute;

/** Milliseconds since the current interval started. Negative if the first purchase is more than one interval away. */
const elapsedAt = ({ interval, start }: NextEvent, time: number): number => {
  const sinceStart = time - start;
  const hasMissedPurchase = sinceStart > interval + maxDelay;
  // `start` only moves on with a purchase. After a missed one, the next intervals follow without a gap: with an interval of 24
  // hours, 30 hours after `start` are 6 hours in the current one.
  return hasMissedPurchase ? sinceStart % interval : sinceStart;
};

/** Elapsed part of the current interval, from 0 to 1, and the remaining milliseconds until the event. */
export const progressAt = (event: NextEvent, time: number) => {
  const { interval } = event;
  const elapsed = elapsedAt(event, time);
  return {
    progress: interval ? Math.min(1, Math.max(0, elapsed / interval)) : 1,
    left: Math.max(0, interval - elapsed),
  };
};
