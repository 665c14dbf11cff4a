import { catchError, from, map, type Observable, of, switchMap, throwError } from 'rxjs';
import { localeData } from '@/base/texts/localeData';
import { $st, type PlainMessageId } from '@/base/texts/translate';
import { dataOf, flagOf, textOf } from '@/network/answer/fields';
import type { Question } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { hosts, sendChange } from '@/network/request/ask';
import { Network } from '@/network/request/Network';
import { isRecord } from '@/network/values';
import { bonusUrl, isOver, ownBonuses } from './bonuses';
import { BonusRegisterFailedReason, BonusStatus, BotBonusFailReason, EBonusButtonType } from './terms';

/** The task of an activity, or of days on which one checks in. */
type TaskKind = 'activity' | 'checkIn';

export type BonusTaskResult =
  | { state: 'success'; bonus_id: string }
  | {
      state: 'failed';
      text: PlainMessageId;
      /** What the servers say of a reason that the app doesn't know. */
      told?: string;
      failedInfo: string[];
      /** The text can't tell all that support wants to know. */
      needsCode?: boolean;
      /** What the user can do about it. */
      btnType?: EBonusButtonType;
      order_id?: string;
      bonus_id?: string;
    };
export type FailedTask = Extract<BonusTaskResult, { state: 'failed' }>;

interface Refusal {
  text: PlainMessageId;
  /** The text where a check-in words it otherwise; false where it has none of its own. */
  checkIn?: PlainMessageId | false;
  btnType?: EBonusButtonType;
  needsCode?: true;
}

const { bonusDetail, gotoKycPage, gotoOrderDetails, goToDeposit } = EBonusButtonType;

/** By reason, the first that fits. Some reasons begin with a number of the server's. */
const refusals: readonly (readonly [reason: string, refusal: Refusal])[] = [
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
  [
    BotBonusFailReason.first_deposit_not_enough,
    { text: 'bonus_funds_activity_error_deposit_not_enough', btnType: goToDeposit },
  ],
  [
    BotBonusFailReason.cumulative_deposit_not_enough,
    { text: 'bonus_funds_activity_error_deposit_not_enough', btnType: goToDeposit },
  ],
  [BotBonusFailReason.in_black_regions, { text: 'bonus_funds_activity_error_account' }],
  [BotBonusFailReason.only_invited, { text: 'bonus_funds_activity_error_only_invited' }],
  [BonusRegisterFailedReason.only_newly_user, { text: 'bonus_funds_activity_error_only_newly_user' }],
];

const unknown = { text: 'bonus_funds_check_in_activity_error', needsCode: true } satisfies Refusal;

/** What reasons mean to the user: the first that is known, or that the bonus could not be collected. */
export const refusalOf = (failedInfo: string[], kind: TaskKind = 'activity'): FailedTask => {
  const found = refusals.find(
    ([begin, { checkIn }]) =>
      !(kind === 'checkIn' && checkIn === false) && failedInfo.some((reason) => reason.startsWith(begin)),
  )?.[1];
  const { text, checkIn, btnType, needsCode }: Refusal = found ?? unknown;
  return { state: 'failed', text: (kind === 'checkIn' && checkIn) || text, failedInfo, btnType, needsCode };
};

export const bonusResultOf = (reply: unknown, kind?: TaskKind): BonusTaskResult => {
  const { hm_order_id, user_bonus_id, register_success, collect_success, failed_info } = dataOf(reply);
  const reasons = dataOf(failed_info);
  const failedInfo = [reasons.collect_fail_reason, reasons.register_fail_reason].flatMap(
    (reason) => textOf(reason) ?? [],
  );
  const order_id = textOf(hm_order_id);
  const bonus_id = textOf(user_bonus_id);
  if (order_id)
    return {
      state: 'failed',
      text: 'bonus_funds_activity_error_created',
      failedInfo,
      btnType: gotoOrderDetails,
      order_id,
      bonus_id,
    };
  if (flagOf(register_success) && flagOf(collect_success) && bonus_id) return { state: 'success', bonus_id };
  return refusalOf(failedInfo, kind);
};

/** Texts for reasons that are newer than the app: by reason, then by language. */
const reasonTexts: Question<unknown> = {
  key: ['bonusReasonTexts'],
  ask: () => Network.getCDN(`${hosts().configHost}/bonus_reason_texts.json`),
};

/** What the servers say of reasons; nothing where they have no words for them either. */
const formatterErrorRemoteTranslation = (reasons: readonly string[]): Observable<string | undefined> =>
  from(queries.fetch(reasonTexts)).pipe(
    map((texts) => {
      const [known] = reasons.flatMap((reason) => {
        const languages = isRecord(texts) && Object.hasOwn(texts, reason) ? texts[reason] : undefined;
        return isRecord(languages) ? [languages] : [];
      });
      return known && (textOf(known[localeData.read().locale]) ?? textOf(known.en));
    }),
    catchError(() => of(undefined)),
  );

/** The same refusal, in the servers' words where the app has none. */
export const withRemoteText = <Result extends BonusTaskResult>(result: Result): Observable<Result> =>
  result.state === 'failed' && result.text === unknown.text && result.failedInfo.length
    ? formatterErrorRemoteTranslation(result.failedInfo).pipe(map((told) => ({ ...result, told })))
    : of(result);

/** Why there is no bonus, with what support asks for where the text can't tell it. */
export const textOfRefusal = ({ text, told, needsCode, failedInfo }: FailedTask): string => {
  if (told) return told;
  return $st(text) + (needsCode && failedInfo.length ? `\nError Code: ${failedInfo.join(',')}` : '');
};

/** The bonus that a task has given already; nothing where there is none, or nobody can tell. */
const bonusOfTask = (taskId: string): Observable<BonusTaskResult | undefined> =>
  from(queries.refresh(ownBonuses.key)).pipe(
    switchMap(() => queries.fetch(ownBonuses)),
    map((bonuses): BonusTaskResult | undefined => {
      const found = Object.values(bonuses)
        .flat()
        .find((bonus) => bonus.task_id === taskId && bonus.status === BonusStatus.un_use && !isOver(bonus));
      return found && { state: 'success', bonus_id: found.bonus_id };
    }),
    catchError(() => of(undefined)),
  );

export const registerAndCollect = (taskId: string, kind?: TaskKind): Observable<BonusTaskResult> =>
  sendChange(bonusUrl(`task/${encodeURIComponent(taskId)}/`)).pipe(
    map((reply) => bonusResultOf(reply, kind)),
    // An earlier try can have brought the bonus without a word: that is why this one is refused.
    switchMap((result) =>
      result.state === 'failed' && result.failedInfo.includes(BotBonusFailReason.exist_not_used_bonus)
        ? bonusOfTask(taskId).pipe(map((found) => found ?? result))
        : of(result),
    ),
    catchError((error: unknown) =>
      isRecord(error) && error.isUnknown
        ? bonusOfTask(taskId).pipe(switchMap((found) => (found ? of(found) : throwError(() => error))))
        : throwError(() => error),
    ),
    switchMap(withRemoteText),
  );

/** Registers the user for the task of an activity, and collects the bonus that it gives. */
export const bonusTaskRegisterAndCollect = (taskId: string) => registerAndCollect(taskId);
