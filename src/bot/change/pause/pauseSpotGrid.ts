import { $st } from '@/base/texts/translate';
import { OrderInnerStatus } from '@/base/trade/orderTypes';
import { setGridPause, setGridResume } from '@/bot/change/botActions';
import { withoutPrecondition } from '@/bot/change/changeBot';
import { changeSetting } from '@/bot/change/changeSetting';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';

/** Pauses a spot grid: it cancels its orders and keeps its coins. */
export const pauseSpotGrid = (bot: ExchangeOrder) =>
  changeSetting(withoutPrecondition(bot, 'a grid can be paused and resumed at any time'), {
    kind: 'pause',
    choice: 'pause',
    // Without trigger prices, the bot pauses immediately.
    send: (_, requestId) => setGridPause(bot.id, bot.orderType, undefined, requestId),
    isAlreadyApplied: ({ innerStatus }) => innerStatus === OrderInnerStatus.paused,
    done: $st('grid_position_pause_succeeded'),
  });

/** Resumes a spot grid. */
export const resumeSpotGrid = (bot: ExchangeOrder) =>
  changeSetting(withoutPrecondition(bot, 'a grid can be paused and resumed at any time'), {
    // Pausing and resuming have the same kind, so this change replaces an earlier pause. If the response to that one was lost, the
    // next pause would otherwise be sent as its retry, with the same id, which the server ignores.
    kind: 'pause',
    choice: 'resume',
    send: (_, requestId) => setGridResume(bot.id, bot.orderType, requestId),
    isAlreadyApplied: ({ innerStatus }) => innerStatus !== OrderInnerStatus.paused,
    done: $st('running_resume_done'),
  });
