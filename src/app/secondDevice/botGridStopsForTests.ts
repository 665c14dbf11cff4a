import { isPaused } from '@/bot/card/botState';
import type { BotChangeKind } from '@/bot/change/botChangeKinds';
import { cancelPause, pauseGrid } from '@/bot/change/pause/pauseFuturesGrid';
import { changeTriggerPrice, startNow } from '@/bot/change/start/startFuturesGrid';
import { changeStop } from '@/bot/change/stops/futuresGridStops';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { futuresGridOf, setStopLoss } from './botFuturesGridForTests';
import { createBot, latest, noError, noop, trial, type TrialsOf } from './botTrialForTests';

// Trials for the prices at which futures grids start, pause and stop.
//
// In each trial, a user opens a form on one device, another device changes the same bot, and then the user confirms the form:
// - `values`: what is compared before and after this.
// - `confirm`: sends the form. `chosen`: what the user has changed in it, as it appears in `values`.
// - `outdatedBy`: changes by the other device of values on which the user relied. Nothing may be sent, so the user opens the form
//   again, and confirms the same choice.
// - `keeps`: other changes by the other device. The form is sent at once, and must not overwrite them.

/** `trailing` is the take-profit. */
const stopsOf = (bot: ExchangeOrder) => {
  const { stop, stopHigh, loss_stop_type, trailing, condition } = futuresGridOf(bot);
  return { stop, stopHigh, loss_stop_type, trailing, condition };
};

/** A price as its field in the form displays it. The server stores a missing price as 0. */
const fieldText = (price: number | undefined) => (price ? String(price) : '');

const pauseOf = (bot: ExchangeOrder) => ({
  up: futuresGridOf(bot).trigger_pause_price_up,
  down: futuresGridOf(bot).trigger_pause_price_down,
  isPaused: isPaused(bot),
});
const createWithPausePrices = async () => {
  const bot = await createBot('futuresGrid');
  await pauseGrid(bot, { up: '900000', down: '20000' }, noop);
  return latest(bot);
};

/** Neutral grids can have a stop-loss below the range and one above it. An empty price removes one. */
const setStopLosses = (bot: ExchangeOrder, lower: string, upper: string) =>
  changeStop(bot, 'stop-loss', { stop_type: 'price', price: lower, stopLossHigh: upper }, noError, noop);

export const gridStops = {
  condition: trial({
    bot: () => createBot('futuresGrid', { condition: '20000' }),
    values: stopsOf,
    confirm: (bot) => changeTriggerPrice(bot, '21000', noop),
    chosen: { condition: 21_000 },
    outdatedBy: { 'the trigger price': (bot) => changeTriggerPrice(bot, '22000', noop) },
  }),
  pause: trial({
    bot: () => createBot('futuresGrid'),
    values: pauseOf,
    confirm: (bot) => pauseGrid(bot, { up: '900000', down: fieldText(pauseOf(bot).down) }, noop),
    chosen: { up: 900_000 },
    outdatedBy: {
      'the upper price': (bot) => pauseGrid(bot, { up: '800000' }, noop),
      'the lower price': (bot) => pauseGrid(bot, { down: '20000' }, noop),
    },
  }),
  'pause/without the upper price': trial({
    bot: createWithPausePrices,
    values: pauseOf,
    confirm: (bot) => pauseGrid(bot, { down: '20000' }, noop),
    chosen: { up: 0, down: 20_000 },
    // The user removes the upper price, and the other device the lower one. Without any price, the grid would pause immediately.
    outdatedBy: { 'the lower price': (bot) => pauseGrid(bot, { up: '900000' }, noop) },
  }),
  'pause/cancelled': trial({
    bot: createWithPausePrices,
    values: pauseOf,
    confirm: (bot) => cancelPause(bot, noop),
    chosen: { up: 0, down: 0 },
    outdatedBy: { 'the upper price': (bot) => pauseGrid(bot, { up: '800000', down: '20000' }, noop) },
  }),
  start: trial({
    bot: () => createBot('futuresGrid', { condition: '20000' }),
    values: stopsOf,
    // `[]`: no stops have to be removed for the start.
    confirm: (bot) => startNow(bot, [], noop),
    // 0 means no trigger price.
    chosen: { condition: 0 },
    outdatedBy: { 'the stop-loss': setStopLoss },
  }),
  'stop-loss': trial({
    bot: () => createBot('futuresGrid', { trend: 'no_trend' }),
    values: stopsOf,
    confirm: (bot) => setStopLosses(bot, fieldText(futuresGridOf(bot).stop), '900000'),
    chosen: { stopHigh: 900_000, loss_stop_type: 'price' },
    outdatedBy: {
      'the upper price': (bot) => setStopLosses(bot, '', '800000'),
      'the lower price': (bot) => setStopLosses(bot, '20000', ''),
    },
    keeps: {
      'the take-profit': (bot) =>
        changeStop(bot, 'stop-profit', { stop_type: 'profit_amount', price: '9000' }, noError, noop),
    },
  }),
  'stop-loss/without the lower price': trial({
    bot: async () => {
      const bot = await createBot('futuresGrid', { trend: 'no_trend' });
      await setStopLosses(bot, '20000', '900000');
      return latest(bot);
    },
    values: stopsOf,
    confirm: (bot) => setStopLosses(bot, '', '900000'),
    chosen: { stop: 0, stopHigh: 900_000 },
    // The user removes the lower price, and the other device the upper one. Together, they would remove the whole stop-loss.
    outdatedBy: { 'the upper price': (bot) => setStopLosses(bot, '20000', '') },
  }),
  'stop-loss/only the upper price': trial({
    bot: () => createBot('futuresGrid', { trend: 'no_trend' }),
    values: stopsOf,
    confirm: (bot) => setStopLosses(bot, '', '900000'),
    chosen: { stop: 0, stopHigh: 900_000, loss_stop_type: 'price' },
    outdatedBy: {
      'the unit': (bot) =>
        changeStop(bot, 'stop-loss', { stop_type: 'profit_ratio', price: '-0.5' }, noError, noop),
    },
  }),
} satisfies Partial<TrialsOf<BotChangeKind>>;
