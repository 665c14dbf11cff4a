import { catchError, from, map, type Observable, of, switchMap, throwError } from 'rxjs';
import { localeData } from '@/base/texts/localeData';
import { $st, type PlainMessageId } from '@/base/texts/translate';
import { toBoolean, toOptionalText, toRecordOrEmpty } from '@/network/answer/fields';
import type { ServerQuery } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { Network } from '@/network/request/Network';
import { hosts, sendChange } from '@/network/request/requests';
import { isRecord } from '@/network/values';
import { bonusUrl, isBonusExpired, ownBonuses } from './bonuses';
import { BonusRegisterFailedReason, BonusStatus, BotBonusFailReason, EBonusButtonType } from './terms';

/** Tasks of an activity, or daily check-ins. */
type TaskKind = 'activity' | 'checkIn';

export type BonusTaskResult =
  | { state: 'success'; bonus_id: string }
  | {
      state: 'failed';
      text: PlainMessageId;
      /** The server's text for a failure reason that this version has no text for. */
      serverText?: string;
      /** The server's reasons, such as "1006_error_region". */
      failedInfo: string[];
      /** Whether the error code is shown, too, as support needs it. */
      needsCode?: boolean;
      /** Button with the next step for the user. */
      btnType?: EBonusButtonType;
      order_id?: string;
      bonus_id?: string;
    };
export type FailedTask = Extract<BonusTaskResult, { state: 'failed' }>;

interface TaskError {
  text: PlainMessageId;
  /** Text for check-in tasks, if it differs. `false` if the reason doesn't apply to them. */
  checkIn?: PlainMessageId | false;
  btnType?: EBonusButtonType;
  needsCode?: true;
}

const { bonusDetail, gotoKycPage, gotoOrderDetails, goToDeposit } = EBonusButtonType;

/** Errors by the start of the server's reason. The first match applies. */
const taskErrors: readonly (readonly [reason: string, taskError: TaskError])[] = [
  ['1006_error_region', { text: 'bonus_funds_activity_error_region_failed', needsCode: true }],
  [
    '1007_not_enough',
    { text: 'bonus_funds_activity_error_deposit_not_enough', btnType: goToDeposit, needsCode: true },
  ],
  [
    BotBonusFailReason.exist_not_used_bonus,
    {
      text: 'bonus_funds_activity_error_bonus_exit',
      checkIn: 'bonus_funds_activity_check_in_error_bonus_exit',
      btnType: bonusDetail,
    },
  ],
  [
    BotBonusFailReason.exist_not_collect_bonus,
    { text: 'bonus_claim_error_bonus_un_collect_content', checkIn: false },
  ],
  [
    BotBonusFailReason.need_kyc,
    {
      text: 'bonus_funds_activity_error_need_kyc',
      checkIn: 'bonus_funds_activity_check_in_error_need_kyc',
      btnType: gotoKycPage,
    },
  ],
  [
    BotBonusFailReason.need_deposit,
    {
      text: 'bonus_funds_activity_error_deposit',
      checkIn: 'bonus_funds_activity_check_in_error_deposit',
      btnType: goToDeposit,
    },
  ],
  // Without a button for deposits, as further ones don't count.
  [BotBonusFailReason.first_deposit_not_enough, { text: 'bonus_first_deposit_small' }],
  [
    BotBonusFailReason.cumulative_deposit_not_enough,
    { text: 'bonus_funds_activity_error_deposit_not_enough', btnType: goToDeposit },
  ],
  [BotBonusFailReason.in_black_regions, { text: 'bonus_funds_activity_error_account' }],
  [BotBonusFailReason.only_invited, { text: 'bonus_funds_activity_error_only_invited' }],
  [BonusRegisterFailedReason.only_newly_user, { text: 'bonus_funds_activity_error_only_newly_user' }],
];

const unknownError = { text: 'bonus_funds_check_in_activity_error', needsCode: true } satisfies TaskError;

/** The first error in `taskErrors` that matches one of the reasons, or a general one. */
export const taskErrorOf = (failedInfo: string[], kind: TaskKind = 'activity'): FailedTask => {
  const found = taskErrors.find(
    ([prefix, { checkIn }]) =>
      !(kind === 'checkIn' && checkIn === false) && failedInfo.some((reason) => reason.startsWith(prefix)),
  )?.[1];
  const { text, checkIn, btnType, needsCode }: TaskError = found ?? unknownError;
  return { state: 'failed', text: (kind === 'checkIn' && checkIn) || text, failedInfo, btnType, needsCode };
};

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
      btnType: gotoOrderDetails,
      order_id,
      bonus_id,
    };
  if (toBoolean(register_success) && toBoolean(collect_success) && bonus_id)
    return { state: 'success', bonus_id };
  return taskErrorOf(failedInfo, kind);
};

/** Texts for reasons that this version doesn't know, by reason and language. */
const reasonTexts: ServerQuery<unknown> = {
  key: ['bonusReasonTexts'],
  queryFn: () => Network.getCDN(`${hosts().configHost}/bonus_reason_texts.json`),
};

/** The server's text for the first reason that has one. */
const findServerText = (reasons: readonly string[]): Observable<string | undefined> =>
  from(queries.fetch(reasonTexts)).pipe(
    map((texts) => {
      const [textsByLanguage] = reasons.flatMap((reason) => {
        const languages = isRecord(texts) && Object.hasOwn(texts, reason) ? texts[reason] : undefined;
        return isRecord(languages) ? [languages] : [];
      });
      return (
        textsByLanguage &&
        (toOptionalText(textsByLanguage[localeData.read().locale]) ?? toOptionalText(textsByLanguage.en))
      );
    }),
    catchError(() => of(undefined)),
  );

/** Adds the server's text if the app has none for the reason. */
export const withRemoteText = <Result extends BonusTaskResult>(result: Result): Observable<Result> =>
  result.state === 'failed' && result.text === unknownError.text && result.failedInfo.length
    ? findServerText(result.failedInfo).pipe(map((serverText) => ({ ...result, serverText })))
    : of(result);

/** Error text for the user, with the error code if support needs it. */
export const taskErrorText = ({ text, serverText, needsCode, failedInfo }: FailedTask): string => {
  if (serverText) return serverText;
  return $st(text) + (needsCode && failedInfo.length ? `\nError Code: ${failedInfo.join(',')}` : '');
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
    switchMap(withRemoteText),
  );

/** Takes part in a task of an activity, not a daily check-in. */
export const bonusTaskRegisterAndCollect = (taskId: string) => registerAndCollect(taskId);
