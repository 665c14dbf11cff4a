import { map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { cancelOrderObservable } from '@/bot/change/botActions';
import { changeSetting } from '@/bot/change/changeSetting';
import { defineBotChange } from '@/bot/change/defineBotChange';
import { readBot } from '@/bot/change/readBot';
import { recoverGridOrder } from '@/bot/create/createOrder';
import { canRecover } from '@/bot/detail/endReason';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { expectUnchanged } from '@/change/precondition';

/** Restarts a bot that was stopped by an error. */
export const recoverBot = defineBotChange({
  // Nothing is sent if this has changed. If another device has restarted the bot and then paused it, the request would resume it,
  // although the user wants it to be paused.
  ifUnchanged: ({ isRunning, innerStatus }) => ({ status: [isRunning, innerStatus] }),
  run: (bot) =>
    changeSetting(bot, {
      kind: 'recover',
      choice: {},
      send: (_, requestId) =>
        recoverGridOrder(bot.id, requestId).pipe(
          map((isDone) => {
            if (!isDone) throw new Error($st('bot_recover_failed'));
            return isDone;
          }),
        ),
      isAlreadyApplied: ({ isRunning }) => isRunning,
      done: $st('bot_recovered'),
    }),
});

/** Closes a bot that was stopped by an error, and releases its funds. It can't be restarted any more. */
export const abandonBot = (bot: ExchangeOrder) => {
  const { id, orderType } = bot;
  // Nothing is sent if another device has restarted the bot, as the request would close it. The expected value is always `false`:
  // `bot` can be newer than the menu in which the user chose this, so it may show the restarted bot already.
  const precondition = expectUnchanged({
    displayed: false,
    load: () => readBot(bot).pipe(map((latest) => latest?.isRunning)),
  });
  return changeSetting(
    { id, orderType, precondition },
    {
      kind: 'giveUp',
      choice: {},
      send: (_, requestId) => cancelOrderObservable(bot, {}, requestId),
      isAlreadyApplied: (latest) => !latest.isRunning && !canRecover(latest),
      // This change closes the bot, so `isAlreadyApplied` must also be checked for closed bots. By default, it isn't.
      checksClosedBots: true,
      done: $st('bot_given_up'),
    },
  );
};
