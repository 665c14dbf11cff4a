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
import { stopEquals } from './readBack';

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

/** Whether the stop's price in the bot's record is empty. Neutral grids have a second price for it, `stop_high_price`. */
const isStopRemoved = (bot: ExchangeOrder, stop: StopName) =>
  stopEquals(botData(bot), stop, { value: '', stop_high_price: '' });

/** Whether the bot's history contains the change that follows the removal of the stop. `since`: time of the removal. */
const wasNextChangeSent = async ({ bot, next }: RemovedStop, since: number): Promise<boolean> => {
  const { id: orderId, orderType } = bot;
  const history = await firstValueFrom(getCopyBotOrderOperationList({ orderId, orderType }));
  return toRecordList(toRecordOrEmpty(history).results).some(
    (record) =>
      record.action === changes[next].action &&
      record.status !== 'error' &&
      toTimestamp(record.create_time) >= since,
  );
};

/**
 * Warns the user that a stop is gone, if the app was closed before it sent the change for which the stop was removed. Stored on the
 * device with the request that removes the stop. After a restart, the app calls these functions from top to bottom.
 */
export const removedStopFollowUp = defineFollowUp({
  kind: 'bot.removedStop',
  // Step 1, only if the response was lost: was the stop removed?
  find: ({ bot, stop }: RemovedStop) =>
    readBot(bot).pipe(
      map((latest) => {
        const needsNoStop = !latest?.isRunning;
        // `undefined`: the app searches again later.
        return needsNoStop || isStopRemoved(latest, stop) || undefined;
      }),
    ),
  // Step 2: does the user have to be warned? "askUser" means yes.
  remaining: async (removedStop, { since }) => {
    const wasSent = await wasNextChangeSent(removedStop, since);
    const latest = await firstValueFrom(readBot(removedStop.bot));
    // The user can have set another stop since.
    const isStillWithoutStop = latest?.isRunning === true && isStopRemoved(latest, removedStop.stop);
    return !wasSent && isStillWithoutStop ? 'askUser' : 'nothing';
  },
  // Step 3: shows a notice with this title and text. `needsWarning` is the result of step 2.
  noticeTitle: ({ name, next }) => [name, $st(changes[next].title)].filter(Boolean).join(' · '),
  noticeText: ({ next }, { isDue: needsWarning }) => {
    if (!needsWarning) return $st('trade_changed_success');
    return next === 'reinvest'
      ? $st('reinvest_stop_loss_gone')
      : [$st('change_left'), $st('bot_trigger_stop_gone')].join('\n\n');
  },
  // Step 4: a warning has a button with the text `noticeButton`. It calls `run`, which opens the bot: the user can set another stop
  // there.
  noticeButton: 'bot_started_open',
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
  if (!stop) return sendNext();
  // No new request will be sent: `sendNext` only looks up the result of an earlier attempt. So the stop can stay.
  if (isOnlySearching()) return sendNext();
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
