import { $st } from '@/base/texts/translate';
import { OrderInnerStatus } from '@/base/trade/orderTypes';
import { setGridPause, setGridResume } from '@/bot/change/botActions';
import { changeSetting } from '@/bot/change/changeSetting';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';

/** Has a spot grid rest: it keeps its coins, and its orders are withdrawn. */
export const pauseSpotGrid = (bot: ExchangeOrder) =>
  changeSetting(bot, {
    what: 'pause',
    choice: 'pause',
    send: (_, once) => setGridPause(bot.id, bot.orderType, undefined, once),
    isSo: ({ innerStatus }) => innerStatus === OrderInnerStatus.paused,
    done: $st('grid_position_pause_succeeded'),
  });

/** Has it trade again. */
export const resumeSpotGrid = (bot: ExchangeOrder) =>
  changeSetting(bot, {
    // It goes by the name of a pause: so a pause after it counts as a new wish, and is not taken for the one before.
    what: 'pause',
    choice: 'resume',
    send: (_, once) => setGridResume(bot.id, bot.orderType, once),
    isSo: ({ innerStatus }) => innerStatus !== OrderInnerStatus.paused,
    done: $st('running_resume_done'),
  });
