import { catchError, from, map, type Observable, of, switchMap, throwError } from 'rxjs';
import { toBoolean, toOptionalText, toRecordOrEmpty } from '@/network/answer/fields';
import { queries } from '@/network/query/queries';
import { sendChange } from '@/network/request/requests';
import { isRecord } from '@/network/values';
import { bonusUrl, isBonusExpired, ownBonuses } from './bonuses';
import { type BonusTaskResult, taskErrorOf, type TaskKind, withServerText } from './taskErrors';
import { BonusStatus, BotBonusFailReason, EBonusButtonType } from './terms';

export const bonusResultOf = (response: unknown, kind?: TaskKind): BonusTaskResult => {
  const { hm_order_id, user_bonus_id, register_success, collect_success, failed_info } =
    toRecordOrEmpty(response);
  const reasons = toRecordOrEmpty(failed_info);
  const failedInfo = [reasons.collect_fail_reason, reasons.register_fail_reason].flatMap(
    (reason) => toOptionalText(reason) ?? [],
  );
  const order_id = toOptionalText(hm_order_id);
  const bonus_id = toOptionalText(user_bonus_id);
  // With an order id, the bonus was already used.
  if (order_id)
    return {
      state: 'failed',
      text: 'bonus_funds_activity_error_created',
      failedInfo,
      btnType: EBonusButtonType.gotoOrderDetails,
      order_id,
      bonus_id,
    };
  if (toBoolean(register_success) && toBoolean(collect_success) && bonus_id)
    return { state: 'success', bonus_id };
  return taskErrorOf(failedInfo, kind);
};

/** The bonus that was already collected for a task. Undefined if there is none, or if the bonuses can't be loaded. */
const bonusOfTask = (taskId: string): Observable<BonusTaskResult | undefined> =>
  from(queries.refresh(ownBonuses.key)).pipe(
    switchMap(() => queries.fetch(ownBonuses)),
    map((bonuses): BonusTaskResult | undefined => {
      const found = Object.values(bonuses)
        .flat()
        .find(
          (bonus) =>
            bonus.task_id === taskId && bonus.status === BonusStatus.un_use && !isBonusExpired(bonus),
        );
      return found && { state: 'success', bonus_id: found.bonus_id };
    }),
    catchError(() => of(undefined)),
  );

/** Takes part in a task and collects its bonus. `kind` only selects the error texts. */
export const registerAndCollect = (taskId: string, kind?: TaskKind): Observable<BonusTaskResult> =>
  sendChange(bonusUrl(`task/${encodeURIComponent(taskId)}/`)).pipe(
    map((response) => bonusResultOf(response, kind)),
    // Rejected because the user has the bonus already, possibly from an earlier request whose response was lost.
    switchMap((result) =>
      result.state === 'failed' && result.failedInfo.includes(BotBonusFailReason.exist_not_used_bonus)
        ? bonusOfTask(taskId).pipe(map((found) => found ?? result))
        : of(result),
    ),
    // `isUnknown`: the response was lost, so the user may have the bonus.
    catchError((error: unknown) =>
      isRecord(error) && error.isUnknown
        ? bonusOfTask(taskId).pipe(switchMap((found) => (found ? of(found) : throwError(() => error))))
        : throwError(() => error),
    ),
    switchMap(withServerText),
  );

/** Takes part in a task of an activity, not a daily check-in. */
export const bonusTaskRegisterAndCollect = (taskId: string) => registerAndCollect(taskId);
