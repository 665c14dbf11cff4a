import { transferMargin } from '@/bot/change/money/margin';
import { changeStop } from '@/bot/change/stops/futuresGridStops';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { type Act, createBot, latest, noError, noop } from './botTrialForTests';

// Tools for trials with futures grids, and with hedges, which consist of a long and a short one.

export const futuresGridOf = ({ exchangeGridV4FuturesOrder: grid }: ExchangeOrder) => {
  if (!grid) throw new Error('This is no futures grid');
  return grid;
};
export const setStopLoss: Act = (bot) =>
  changeStop(bot, 'stop-loss', { stop_type: 'price', price: '15000' }, noError, noop);

// Users can add margin to these bots, and withdraw it again.

export const marginOf = (bot: ExchangeOrder) =>
  (bot.exchangeGridV4FuturesHedgeGridOrder ?? futuresGridOf(bot)).extra_margin;
export const createWithMargin = async (name: 'futuresGrid' | 'hedge') => {
  const bot = await createBot(name);
  await transferMargin(bot, { direction: 'in', amount: '100' }, undefined, noop);
  return latest(bot);
};
/** Withdraws the margin except for an amount. */
export const reduceMarginTo = (bot: ExchangeOrder, remaining: number) =>
  transferMargin(bot, { direction: 'out', amount: String(marginOf(bot) - remaining) }, undefined, noop);
export const withdrawSomeMargin: Act = (bot) => reduceMarginTo(bot, 50);
