import type { Translate } from '@/base/texts/translate';
import { now } from '@/network/clock/now';
import { DateUtils } from '@/network/date/DateUtils';
import type { BonusTaskRegisterResult } from './tasks';
import { BonusRegisterFailedReason, EBonusButtonType } from './terms';

// What a sheet about a bonus task says: in the app, and on the web pages of campaigns.

/** Web pages introduce the bonus, where the app has shown it already. */
export enum BonusPlatformType {
  APP = 'APP',
  H5 = 'H5',
}

interface Tips {
  title: string;
  /** Line by line. */
  textDesc: string[];
  /** Smaller, under the lines. */
  tips: string;
  btnType: EBonusButtonType[];
}

interface Asked {
  data?: BonusTaskRegisterResult;
  $st: Translate;
  platformType?: BonusPlatformType;
}

const dateOf = (time: number) => DateUtils.dateFormatter(time, 'YEAR_SECOND');

/** Outside a task's time: what that is called, and until or since when. Nothing inside. */
const outsideTime = ({ bonus, task }: BonusTaskRegisterResult, st: Translate) => {
  if (!bonus || !task) return undefined;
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
const lines = {
  [only_invited]: 'bonus_task_register_failed_only_invited',
  [only_newly_user]: 'bonus_task_register_failed_only_newly_user',
  [only_no_future_traded]: 'bonus_task_register_failed_only_future_traded',
} as const;
const isKnown = (reason = ''): reason is keyof typeof lines => Object.hasOwn(lines, reason);

/** After a registration that was refused. */
export const getBonusRegisterFailedTipsConfig = ({ data, $st: st }: Asked): Omit<Tips, 'tips'> => {
  if (!data?.bonus || !data.task)
    return {
      title: st('bonus_task_register_failed_error'),
      textDesc: [st('bonus_task_register_failed_error_content')],
      btnType: [EBonusButtonType.cancel, EBonusButtonType.support],
    };
  const { failed_reason, bonus } = data;
  const outside = failed_reason === task_time_invalid ? outsideTime(data, st) : undefined;
  const line = isKnown(failed_reason) ? lines[failed_reason] : 'bonus_task_register_failed_default';
  return {
    title: outside?.heading ?? st('bonus_task_register_failed_title'),
    textDesc: [outside?.line ?? st(line, { bonusDesc: bonus.bonus_copywriting })],
    btnType: [EBonusButtonType.gotIt],
  };
};

/** After a registration, while the bonus waits to be collected: how long that can still be done, where that is known. */
export const getBonusClaimSuccessTipsConfig = ({
  data: { bonus, task },
  $st: st,
  platformType,
}: Asked & { data: BonusTaskRegisterResult }): Tips => {
  const left = (task?.end_time ?? Number.NaN) - now();
  const tips = Number.isNaN(left)
    ? ''
    : st('bonus_task_claim_success_tips_h5', DateUtils.getFormatTimeLasting(left));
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
    btnType: [EBonusButtonType.goForBill],
  };
};

/** For somebody who isn't signed in. */
export const getBonusUnloginTipsConfig = ({ data, $st: st, platformType }: Asked): Tips => {
  const begin = { title: st('bonus_task_register_login_title_h5'), textDesc: [], tips: '', btnType: [] };
  if (!data?.bonus || !data.task)
    return {
      ...begin,
      title: st('bonus_task_register_failed_error'),
      tips: st('bonus_task_register_failed_error_content'),
    };
  const outside = outsideTime(data, st);
  if (outside) return { ...begin, textDesc: [outside.heading], tips: outside.line };
  if (platformType !== BonusPlatformType.H5) return begin;
  const { bonus_amount, bonus_copywriting } = data.bonus;
  return {
    ...begin,
    textDesc: [st('bonus_task_register_login_bonus_amount_h5', { bonusAmount: bonus_amount })],
    tips: bonus_copywriting,
  };
};
