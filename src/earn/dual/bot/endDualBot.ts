import { firstValueFrom, map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { botOrders } from '@/bot/live/botOrders';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import { reportOutcome } from '@/change/reportOutcome';
import { refreshDual } from '@/earn/dual/refreshDual';
import { reportNewTerm } from '@/earn/staking/reportNewTerm';
import { cancelPending } from '@/order/submit/cancelPending';
import { DCAutoApi } from './autoRequests';
import { botLockKey, checkOrderCloseable, isCloseRequested } from './autoState';
import type { DualAutoBotOrder } from './autoTerms';
import { changeBot } from './changeDualBot';
import { confirmClose } from './confirmClose';
import { latestRoundEnd } from './roundEnd';

// Closes a dual bot at the end of its current investment, or resumes it before. As one reverses the other, both changes have the same
// kind, `earn.endDualBot`.

/**
 * Fetches the latest record of a bot, and also updates its state in the lists of bots. This service pushes no updates, so the lists
 * would otherwise offer outdated actions until they are fetched again.
 */
const fetchAndUpdateLists = async (id: string): Promise<DualAutoBotOrder> => {
  const latest = await firstValueFrom(DCAutoApi.order(id));
  const { strategy_state, true_strategy_state, sub_state, prepare_state } = latest;
  const state = { strategy_state, true_strategy_state, sub_state, prepare_state };
  const cachedOrder = botOrders.get(id);
  // `apply` merges these fields into the stored record, which keeps its others.
  if (cachedOrder) botOrders.apply({ ...cachedOrder, originOrderData: { hm_order_data: state } });
  return latest;
};

/**
 * Closes a bot at the end of its current investment. The user confirms the date of the payout, and confirms again if the next
 * investment has started meanwhile. If it starts while the request is sent, the new date is reported afterwards.
 */
export const closeDualBot = (bot: DualAutoBotOrder) => {
  const { hm_order_id, hm_order_type, copy_from, share_ratio } = bot;
  // An unknown share can be above 0.
  const mayPayLeader = Boolean(copy_from) && Number(share_ratio) !== 0;
  const fetchRoundEnd = async () => latestRoundEnd(await fetchAndUpdateLists(hm_order_id));
  return change<string, number | undefined>({
    lockKey: botLockKey(hm_order_id),
    kind: 'earn.endDualBot',
    choice: 'close',
    precondition: noPrecondition('asks again if the current investment has changed'),
    steps: async (_, { askUser, send }) => {
      let confirmedEnd: number | undefined;
      let currentEnd = latestRoundEnd(bot);
      // The next round can start while the user reads the date. The bot then closes later, which the user has to confirm, too.
      // `Object.is`, as an unknown end is `NaN`, which `===` would always treat as changed.
      do {
        confirmedEnd = currentEnd;
        await askUser(confirmClose(confirmedEnd, mayPayLeader));
        currentEnd = await fetchRoundEnd();
      } while (!Object.is(currentEnd, confirmedEnd));
      await send<unknown>(
        (requestId) => DCAutoApi.close(hm_order_id, hm_order_type, requestId),
        // After a lost response: a bot that can't be closed (again) is closing already.
        () =>
          DCAutoApi.order(hm_order_id).pipe(
            map((latest) => (checkOrderCloseable(latest) ? undefined : latest)),
          ),
      );
      const finalEnd = await fetchRoundEnd().catch(() => confirmedEnd);
      // Undefined unless the next investment has started since the confirmation.
      return finalEnd === confirmedEnd ? undefined : finalEnd;
    },
    onOutcome: (outcome) => {
      refreshDual();
      const newEnd = outcome.status === 'accepted' && outcome.reply;
      if (newEnd) reportNewTerm(newEnd);
      else reportOutcome($st('dual_bot_ending'))(outcome);
    },
  });
};

/** Cancels a pending close. */
export const resumeDualBot = (bot: DualAutoBotOrder) =>
  changeBot(
    bot,
    {
      kind: 'earn.endDualBot',
      choice: 'resume',
      precondition: noPrecondition('keeps the bot running as it is'),
      successText: $st('dual_bot_resumed'),
    },
    async (tools) => {
      await cancelPending(tools, {
        request: (requestId) => DCAutoApi.cancelClose(bot.hm_order_id, bot.hm_order_type, requestId),
        // True if the close was cancelled, false if it is too late, `undefined` while it is still pending.
        wasCancelled: () =>
          DCAutoApi.order(bot.hm_order_id).pipe(
            map((latest) => (isCloseRequested(latest) ? undefined : checkOrderCloseable(latest))),
          ),
        tooLate: () => $st('bot_order_cancel_fail_by_order_canceled_already'),
      });
      await fetchAndUpdateLists(bot.hm_order_id).catch(() => undefined);
    },
  );
