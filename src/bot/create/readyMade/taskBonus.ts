/*
 * Claims the bonus of a task with a single request and turns the reply into a bonus id or a
 * refusal with a text to show. `bonusResultOf` does the reading and looks up texts in `refusals`;
 * whatever isn't clearly a success counts as failed. Errors of the request itself pass through to
 * the subscriber.
 */
import { map, type Observable } from 'rxjs';
import type { PlainMessageId } from '@/base/texts/translate';
import { BonusRegisterFailedReason, BotBonusFailReason } from '@/market/ticker/trade/botTerms';
import { isRecord } from '@/network/values';
import { textOf } from '@/trade_api/orders/fields';
import { type Fields, hosts, sendChange } from '@/trade_api/requests';

/** Where the user can do something about a refusal. */
export type WayOn = 'order' | 'bonus' | 'identity' | 'deposit';

export type BonusTaskResult =
  | { state: 'success'; bonus_id: string }
  | {
      state: 'failed';
      text: PlainMessageId;
      /** What support wants to know, where the text can't tell. */
      failedInfo: string[];
      way?: WayOn;
      /**
       * Only set together with the way "order".
       */
      order_id?: string;
    };

/** By reason, the first that fits. Some reasons begin with a number of the server's. */
const refusals: readonly (readonly [reason: string, text: PlainMessageId, way?: WayOn])[] = [
  ['1006_error_region', 'bonus_funds_activity_error_region_failed'],
  ['1007_not_enough', 'bonus_funds_activity_error_deposit_not_enough', 'deposit'],
  [BotBonusFailReason.exist_not_used_bonus, 'bonus_funds_activity_error_bonus_exit', 'bonus'],
  [BotBonusFailReason.exist_not_collect_bonus, 'bonus_claim_error_bonus_un_collect_content'],
  [BotBonusFailReason.need_kyc, 'bonus_funds_activity_error_need_kyc', 'identity'],
  [BotBonusFailReason.need_deposit, 'bonus_funds_activity_error_deposit', 'deposit'],
  [BotBonusFailReason.in_black_regions, 'bonus_funds_activity_error_account'],
  [BotBonusFailReason.only_invited, 'bonus_funds_activity_error_only_invited'],
  [BonusRegisterFailedReason.only_newly_user, 'bonus_funds_activity_error_only_newly_user'],
];

export const bonusResultOf = (reply: Fields): BonusTaskResult => {
  const { hm_order_id, user_bonus_id, register_success, collect_success, failed_info } = reply;
  const reasons = isRecord(failed_info) ? failed_info : {};
  // Missing reasons are dropped, so this has zero to two entries.
  const failedInfo = [reasons.collect_fail_reason, reasons.register_fail_reason].flatMap(
    (reason) => textOf(reason) ?? [],
  );
  const order_id = textOf(hm_order_id);
  const bonus_id = textOf(user_bonus_id);
  // Comes before the test for success: a reply that names an order is a failure even if both flags
  // are true.
  if (order_id)
    return {
      state: 'failed',
      text: 'bonus_funds_activity_error_created',
      failedInfo,
      way: 'order',
      order_id,
    };
  // Both flags must be exactly `true`, and without an id there is no success either.
  if (register_success === true && collect_success === true && bonus_id)
    return { state: 'success', bonus_id };
  // The order of the table decides, not that of the reasons: if collecting fails with
  // "1007_not_enough" and registering with "1006_error_region", the text is the one for the
  // region. Reasons are compared by their beginning, so an entry also fits longer ones. If nothing
  // fits, a general text without a way is used.
  const [, text, way] = refusals.find(([known]) => failedInfo.some((reason) => reason.startsWith(known))) ?? [
    '',
    'bonus_funds_check_in_activity_error' as const,
  ];
  return { state: 'failed', text, failedInfo, way };
};

/** Registers the user for the task of an activity, and collects the bonus that it gives. */
export const bonusTaskRegisterAndCollect = (taskId: string): Observable<BonusTaskResult> =>
  sendChange<Fields>(`${hosts().tradingBotApiHost}/bonus/task/${encodeURIComponent(taskId)}/`).pipe(
    map(bonusResultOf),
  );
