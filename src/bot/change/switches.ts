import { map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { ExchangeOrderStatus, OrderInnerStatus } from '@/base/trade/orderTypes';
import { changeBot, postChange } from './changeBot';
import { tellEnd } from '@/component/change/tellEnd';
import { setGridPause } from '@/trade_api/bots/botActions';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { recoverGridOrder } from '@/trade_api/bots/createOrder';
import { changeSetting } from './changeSetting';

/** Has a spot grid rest: it keeps its coins, and its orders are withdrawn. */
export const pauseSpotGrid = (bot: ExchangeOrder) =>
  changeSetting(bot, {
    what: 'pause',
    choice: {},
    send: (_, once) => setGridPause(bot.id, bot.orderType, undefined, once),
    isSo: ({ innerStatus }) => innerStatus === OrderInnerStatus.paused,
    done: $st('grid_position_pause_succeeded'),
  });

/** Begins the next round of a futures martingale that waits for its user. */
export const openRound = (bot: ExchangeOrder) =>
  changeBot(
    bot,
    'openRound',
    {},
    (_, { send }) => send((once) => postChange(bot, 'open_round', {}, once)),
    tellEnd($st('bot_round_opened')),
  );

/** The oldest kinds can be stopped by an error, and go on. */
export const canRecover = (bot: ExchangeOrder): boolean =>
  bot.state === ExchangeOrderStatus.canceled &&
  [bot.exchangeGridOrder, bot.exchangeIGOrder, bot.exchangeAIPOrder, bot.exchangeTWAPOrder].some(
    (record) => record?.canRetry,
  );

export const recoverBot = (bot: ExchangeOrder) =>
  changeSetting(bot, {
    what: 'recover',
    choice: {},
    send: (_, once) =>
      recoverGridOrder(bot.id, once).pipe(
        map((isDone) => {
          if (!isDone) throw new Error($st('bot_recover_failed'));
          return isDone;
        }),
      ),
    isSo: ({ isRunning }) => isRunning,
    done: $st('bot_recovered'),
  });
