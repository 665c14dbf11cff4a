import { OrderUtils } from '@/bot/read/botSymbols';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';

/**
 * A bot whose like is wanted. What it had is what the new one begins with, whichever page leads to the form; what it was paid
 * with belongs to the balance of that day.
 */
export interface BotSeed {
  order: ExchangeOrder;
  /** How it is copied ("copy_again", "reverse", …), and from which bot. Another pair makes it a bot of the user's own. */
  copyType?: string;
  copyFrom?: string;
  /** What its user had typed already, before the form opened. */
  invest?: { amount: string; coin: string };
}

/** A copy of a signal may name the coin alone, though it trades its perpetual: the new one begins with what is traded. */
const asTraded = (bot: ExchangeOrder): ExchangeOrder => {
  const perpetual = OrderUtils.getOrderSymbols(bot).find(({ base }) => base === `${bot.base}.PERP`);
  return perpetual ? { ...bot, base: perpetual.base, symbol: `${perpetual.base}/${bot.quote}` } : bot;
};

/** What the page of a new bot is opened with, for it to begin as another one is. */
export const beginAs = ({ order, ...about }: BotSeed) => ({
  type: 'createOrder',
  value: { order: asTraded(order), ...about },
});

/** What was typed for a new bot before its form opened, where that pays with the same coin. */
export const typedBefore = (seed: BotSeed | undefined, coin: string): string =>
  seed?.invest?.coin === coin ? seed.invest.amount : '';
