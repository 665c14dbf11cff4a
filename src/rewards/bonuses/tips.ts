import type { Translate } from '@/base/texts/translate';
import { now } from '@/network/clock/now';
import { DateUtils } from '@/network/date/DateUtils';
import type { BonusTaskRegisterResult } from './tasks';
import { BonusRegisterFailedReason, BonusStatus, EBonusButtonType } from './terms';

// Texts for the sheets of bonus tasks, in the app and on web pages of campaigns (H5). The app shows some texts with `_h5`, too.

/** Where the texts are shown. On web pages they also describe the bonus, while the app shows it beside them. */
export enum BonusPlatformType {
  APP = 'APP',
  H5 = 'H5',
}

interface Tips {
  title: string;
  /** Lines of text. */
  textDesc: string[];
  /** Smaller text below the lines. */
  tips: string;
  btnType: EBonusButtonType[];
}

interface TipsInput {
  data?: BonusTaskRegisterResult;
  $st: Translate;
  platformType?: BonusPlatformType;
}

const dateOf = (time: number) => DateUtils.dateFormatter(time, 'YEAR_SECOND');

/** Texts for a task that hasn't started or has ended. Undefined in between. */
const inactiveTaskTexts = ({ bonus, task }: BonusTaskRegisterResult, st: Translate) => {
  if (!bonus || !task) return undefined;
  // The server's description of the bonus.
  const bonusDesc = bonus.bonus_copywriting;
  const time = now();
  if (time < task.start_time)
    return {
      heading: st('bonus_task_register_failed_title_start'),
      line: st('bonus_task_register_failed_not_start', { bonusDesc, start: dateOf(task.start_time) }),
    };
  if (time > task.end_time)
    return {
      heading: st('bonus_task_register_failed_title_end'),
      line: st('bonus_task_register_failed_after_end', { bonusDesc, end: dateOf(task.end_time) }),
    };
  return undefined;
};

const { only_invited, only_newly_user, only_no_future_traded, task_time_invalid } = BonusRegisterFailedReason;
const rejectionTexts = {
  [only_invited]: 'bonus_task_register_failed_only_invited',
  [only_newly_user]: 'bonus_task_register_failed_only_newly_user',
  // Despite its name, the text says that only users without futures trades can take part.
  [only_no_future_traded]: 'bonus_task_register_failed_only_future_traded',
} as const;
const hasOwnText = (reason = ''): reason is keyof typeof rejectionTexts =>
  Object.hasOwn(rejectionTexts, reason);

/** Texts after a rejected registration. */
export const getBonusRegisterFailedTipsConfig = ({ data, $st: st }: TipsInput): Omit<Tips, 'tips'> => {
  if (!data?.bonus || !data.task)
    return {
      title: st('bonus_task_register_failed_error'),
      textDesc: [st('bonus_task_register_failed_error_content')],
      btnType: [EBonusButtonType.cancel, EBonusButtonType.support],
    };
  const { failed_reason, bonus } = data;
  const inactiveTexts = failed_reason === task_time_invalid ? inactiveTaskTexts(data, st) : undefined;
  const line = hasOwnText(failed_reason)
    ? rejectionTexts[failed_reason]
    : 'bonus_task_register_failed_default';
  return {
    title: inactiveTexts?.heading ?? st('bonus_task_register_failed_title'),
    textDesc: [inactiveTexts?.line ?? st(line, { bonusDesc: bonus.bonus_copywriting })],
    btnType: [EBonusButtonType.gotIt],
  };
};

/**
 * Texts after the user has registered for a task. Despite the function's name, the bonus may not be claimed yet: `tips` then contains
 * the remaining time for that, if known.
 */
export const getBonusClaimSuccessTipsConfig = ({
  data: { bonus, task },
  $st: st,
  platformType,
}: TipsInput & { data: BonusTaskRegisterResult }): Tips => {
  const endTime = task?.end_time ?? Number.NaN;
  const expireTime = bonus?.expire_time ?? Number.NaN;
  // The bonus can expire before its task ends.
  const lastTime = expireTime > 0 && expireTime < endTime ? expireTime : endTime;
  const remaining = lastTime - now();
  const isCollected = bonus?.status === BonusStatus.un_use || bonus?.status === BonusStatus.used;
  const tips =
    isCollected || Number.isNaN(remaining)
      ? ''
      : st('bonus_task_claim_success_tips_h5', DateUtils.getFormatTimeLasting(remaining));
  if (platformType !== BonusPlatformType.H5)
    return {
      title: st('bonus_task_register_success_title'),
      textDesc: [],
      tips,
      btnType: [EBonusButtonType.gotIt],
    };
  return {
    title: st('bonus_task_claim_success_title_h5'),
    textDesc: [
      st('bonus_task_claim_success_content1_h5', {
        info: bonus?.bonus_copywriting ?? '',
        bonusAmount: bonus?.bonus_amount ?? '',
      }),
      st('bonus_task_claim_success_content2_h5'),
    ],
    tips,
    // Opens the page where the bonus can be used.
    btnType: [EBonusButtonType.goForBill],
  };
};

/**
 * Texts for guests. `title` asks them to sign in. The other texts depend on the task:
 *
 * - It hasn't started, or has ended: `textDesc` is a heading that says so, and `tips` explains it. Show this heading instead of
 *   `title`, as signing in doesn't help.
 * - It is running: on web pages, `textDesc` is the amount of the bonus, and `tips` its description. In the app, both are empty.
 */
export const getBonusUnloginTipsConfig = ({ data, $st: st, platformType }: TipsInput): Tips => {
  if (!data?.bonus || !data.task)
    return {
      title: st('bonus_task_register_failed_error'),
      textDesc: [],
      tips: st('bonus_task_register_failed_error_content'),
      btnType: [],
    };
  const title = st('bonus_task_register_login_title_h5');
  const inactiveTexts = inactiveTaskTexts(data, st);
  if (inactiveTexts)
    return { title, textDesc: [inactiveTexts.heading], tips: inactiveTexts.line, btnType: [] };
  if (platformType !== BonusPlatformType.H5) return { title, textDesc: [], tips: '', btnType: [] };
  const { bonus_amount: bonusAmount, bonus_copywriting: description } = data.bonus;
  const amountText = st('bonus_task_register_login_bonus_amount_h5', { bonusAmount });
  return { title, textDesc: [amountText], tips: description, btnType: [] };
};
