import { catchError, from, map, type Observable, of } from 'rxjs';
import { localeData } from '@/base/texts/localeData';
import { $st, type PlainMessageId } from '@/base/texts/translate';
import { toOptionalText } from '@/network/answer/fields';
import type { ServerQuery } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { Network } from '@/network/request/Network';
import { hosts } from '@/network/request/requests';
import { isRecord } from '@/network/values';
import { BonusRegisterFailedReason, BotBonusFailReason, EBonusButtonType } from './terms';

/** Tasks of an activity, or daily check-ins. */
export type TaskKind = 'activity' | 'checkIn';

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
  /** Text for check-in tasks, if it differs. */
  checkInText?: PlainMessageId;
  /** The reason doesn't apply to check-in tasks. */
  isForActivitiesOnly?: true;
  btnType?: EBonusButtonType;
  needsCode?: true;
}

const { bonusDetail, gotoKycPage, goToDeposit } = EBonusButtonType;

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
      checkInText: 'bonus_funds_activity_check_in_error_bonus_exit',
      btnType: bonusDetail,
    },
  ],
  [
    BotBonusFailReason.exist_not_collect_bonus,
    { text: 'bonus_claim_error_bonus_un_collect_content', isForActivitiesOnly: true },
  ],
  [
    BotBonusFailReason.need_kyc,
    {
      text: 'bonus_funds_activity_error_need_kyc',
      checkInText: 'bonus_funds_activity_check_in_error_need_kyc',
      btnType: gotoKycPage,
    },
  ],
  [
    BotBonusFailReason.need_deposit,
    {
      text: 'bonus_funds_activity_error_deposit',
      checkInText: 'bonus_funds_activity_check_in_error_deposit',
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
  const isCheckIn = kind === 'checkIn';
  const found = taskErrors.find(([prefix, { isForActivitiesOnly }]) => {
    if (isCheckIn && isForActivitiesOnly) return false;
    return failedInfo.some((reason) => reason.startsWith(prefix));
  })?.[1];
  const { text, checkInText = text, btnType, needsCode }: TaskError = found ?? unknownError;
  return { state: 'failed', text: isCheckIn ? checkInText : text, failedInfo, btnType, needsCode };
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
export const withServerText = <Result extends BonusTaskResult>(result: Result): Observable<Result> => {
  if (result.state !== 'failed' || !result.failedInfo.length) return of(result);
  const isReasonKnown = result.text !== unknownError.text;
  if (isReasonKnown) return of(result);
  return findServerText(result.failedInfo).pipe(map((serverText) => ({ ...result, serverText })));
};

/** Error text for the user, with the error code if support needs it. */
export const taskErrorText = ({ text, serverText, needsCode, failedInfo }: FailedTask): string => {
  if (serverText) return serverText;
  if (!needsCode || !failedInfo.length) return $st(text);
  return `${$st(text)}\nError Code: ${failedInfo.join(',')}`;
};
