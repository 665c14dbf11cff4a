import { OrderUtils } from '@/bot/read/botSymbols';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';

/** A bot whose settings are used for a new one. The payment isn't copied, as it depends on the current balance. */
export interface BotSeed {
  order: ExchangeOrder;
  /** Type of copy ("copy_again", "reverse", …) and id of the original. Choosing another pair removes both. */
  copyType?: string;
  copyFrom?: string;
  /** Amount that was entered before the form opened. */
  invest?: { amount: string; coin: string };
}

/** Copied signals can name the spot coin although they trade its perpetual. Returns the bot with the traded pair. */
const withTradedPair = (bot: ExchangeOrder): ExchangeOrder => {
  const perpetual = OrderUtils.getOrderSymbols(bot).find(({ base }) => base === `${bot.base}.PERP`);
  return perpetual ? { ...bot, base: perpetual.base, symbol: `${perpetual.base}/${bot.quote}` } : bot;
};

/** Page parameters for a new bot with the settings of another one. */
export const createFromSeed = ({ order, ...copyTerms }: BotSeed) => ({
  type: 'createOrder',
  value: { order: withTradedPair(order), ...copyTerms },
});

/** Amount that was entered before the form opened. Empty if there is none, or if it is in another coin. */
export const enteredAmountOf = (seed: BotSeed | undefined, coin: string): string =>
  seed?.invest?.coin === coin ? seed.invest.amount : '';
