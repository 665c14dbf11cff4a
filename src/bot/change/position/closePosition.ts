import { type Bot, changeBot, type Tell } from '@/bot/change/changeBot';
import type { Round } from '@/bot/detail/records/rounds';
import type { Data } from '@/network/answer/fields';

/**
 * Closes the position that a signal has opened, at the market price. The bot goes on, and waits for its next signal. The
 * round tells which position its user has seen: a later one stays.
 */
export const closePosition = (bot: Bot, { round }: Pick<Round, 'round'>, tell?: Tell<Data>) =>
  changeBot(bot, 'close position', { round }, (chosen, { send }) => send('liquidate', chosen), tell);
