import { firstValueFrom, map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { botData } from '@/bot/card/botState';
import type { BotTools } from '@/bot/change/changeBot';
import { readBot } from '@/bot/change/readBot';
import { getCopyBotOrderOperationList } from '@/bot/detail/records/recordRequests';
import type { StopName } from '@/bot/futuresGrid/stopEntry';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { createFollowUp, defineFollowUp } from '@/change/recovery/followUps';
import { dropFollowUps } from '@/change/recovery/runFollowUp';
import { pairText } from '@/market/pair/coinName';
import { toRecordList, toRecordOrEmpty, toTimestamp } from '@/network/answer/fields';
import { clearedStop } from './futuresGridStops';
import { hasStop } from './readBack';

// Before some changes of a futures grid, the app has to remove its take-profit or stop-loss. For example, the user wants to add
// funds when the price falls to 90, but a stop-loss at 95 would close the grid before. `sendWithoutStop` sends both requests. If
// the app is closed between them, `removedStopFollowUp` warns the user after a restart.

/** Changes for which a stop may have to be removed. `action`: their name in the bot's history. */
const changes = {
  add: { action: 'adjust_params', title: 'bot_money_add' },
  reduce: { action: 'reduce', title: 'bot_reduce' },
  reinvest: { action: 'adjust_params', title: 'running_reinvest_title' },
} as const;

interface RemovedStop {
  bot: { id: string; orderType: string };
  /** Displayed name of the bot. Missing in what earlier versions of the app have stored. */
  name?: string;
  stop: StopName;
  /** The change that follows. */
  next: keyof typeof changes;
}

/** Whether the bot's record has no price for the stop. Neutral grids have a second price for it, `stop_high_price`. */
const isStopRemoved = (bot: ExchangeOrder, stop: StopName) =>
  hasStop(botData(bot), stop, { value: '', stop_high_price: '' });

/**
 * Warns the user after a restart that a stop is gone, if the app was closed before it sent the change for which the stop was
 * removed. Stored on the device with the request that removes the stop.
 */
export const removedStopFollowUp = defineFollowUp({
  kind: 'bot.removedStop',
  // Searches for the result of the first request: emits true if the stop is gone or the bot has closed, otherwise undefined.
  find: ({ bot, stop }: RemovedStop) =>
    readBot(bot).pipe(map((latest) => !latest?.isRunning || isStopRemoved(latest, stop) || undefined)),
  nameOf: ({ name, next }) => [name, $st(changes[next].title)].filter(Boolean).join(' · '),
  // Returns "risky" if the user has to be warned: the change wasn't sent after the stop was removed (`since`), and the grid still
  // runs without the stop.
  remaining: async ({ bot, stop, next }, { since }) => {
    const { id: orderId, orderType } = bot;
    const history = await firstValueFrom(getCopyBotOrderOperationList({ orderId, orderType }));
    const wasSent = toRecordList(toRecordOrEmpty(history).results).some(
      (record) =>
        record.action === changes[next].action &&
        record.status !== 'error' &&
        toTimestamp(record.create_time) >= since,
    );
    const latest = await firstValueFrom(readBot(bot));
    // The user can have set another stop since.
    const isStillWithoutStop = latest?.isRunning === true && isStopRemoved(latest, stop);
    return !wasSent && isStillWithoutStop ? 'risky' : 'nothing';
  },
  // Text of the message. `isDue`: it is the warning, otherwise nothing is left to do.
  stateOf: ({ next }, _, isDue) => {
    if (!isDue) return $st('trade_changed_success');
    return next === 'reinvest'
      ? $st('reinvest_stop_loss_gone')
      : [$st('change_left'), $st('bot_trigger_stop_gone')].join('\n\n');
  },
  // Text of the warning's button, which opens the bot: the user can set another stop there.
  action: 'bot_started_open',
  run: async ({ bot: { id: orderId, orderType } }) => {
    // Loaded on demand, as the router needs the views.
    const { navigate } = await import('@/base/route/navigation');
    navigate('gridProDetail', { orderId, orderType });
    return true;
  },
});

/**
 * Sends a change of a futures grid. `stop` would prevent it or close the grid, and is removed first. If the app is closed in
 * between, the user is told after its next start.
 */
export const sendWithoutStop = async <Reply>(
  bot: ExchangeOrder,
  { stop, next }: { stop: StopName | undefined; next: RemovedStop['next'] },
  { isOnlySearching, send }: Pick<BotTools, 'isOnlySearching' | 'send'>,
  sendNext: () => Promise<Reply>,
): Promise<Reply> => {
  // After a failed check, the app only searches for an earlier request, so the stop can stay.
  if (!stop || isOnlySearching()) return sendNext();
  const { id, orderType } = bot;
  const name = bot.customize_name || pairText(bot.exchangeGridV4FuturesOrder?.symbolForUI ?? bot);
  const followUp = createFollowUp(removedStopFollowUp, { bot: { id, orderType }, name, stop, next });
  await send('trigger_price', { list: [clearedStop(bot, stop)] }, { followUp });
  try {
    return await sendNext();
  } finally {
    // The app is still open, so the form itself reports a failure. After a sign-out, the follow-up stays stored.
    await dropFollowUps(followUp);
  }
};
