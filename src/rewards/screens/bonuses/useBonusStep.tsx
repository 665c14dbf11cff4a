import type { ReactNode } from 'react';
import { isExempt } from '@/account/kyc/kycRules';
import { useKycData } from '@/account/kyc/kycSlice';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import type { ButtonAction } from '@/component/button/ButtonRow';
import { useTimeUpdatedAt } from '@/component/hooks/timing';
import { bonusButtons } from '@/rewards/bonuses/bonusButtons';
import { isBonusExpired, isBonusUsable } from '@/rewards/bonuses/bonuses';
import { familyOf } from '@/rewards/bonuses/families';
import { taskErrorText } from '@/rewards/bonuses/taskErrors';
import { BonusStatus, EBonusButtonType } from '@/rewards/bonuses/terms';
import { CollectingView } from './CollectingView';
import { Conditions } from './Conditions';
import { useBonusCollection } from './useBonusCollection';

/** State of a bonus, with its texts and the next action. */
interface BonusStep {
  title: string;
  text?: string;
  /** Content below the text, such as the required deposits. */
  extra?: ReactNode;
  /** The bonus was used or has expired. */
  isPast?: boolean;
  action?: ButtonAction;
}

interface Options {
  /** Opens the sheet for taking part in a task. */
  register: (taskId: string) => void;
  /** Called before another page is opened. */
  leave?: () => void;
}

/**
 * A bonus is money of the exchange for one bot or position. Users meet its conditions, collect it and then use it. Returns where
 * the user is in this process (`step`), with the button for the next action. `step` is undefined while loading.
 */
export const useBonusStep = (bonusId: string, { register, leave }: Options) => {
  const st = useStr();
  const num = useNum();
  const kycData = useKycData();
  const collection = useBonusCollection(bonusId);
  const { bonus, taskState, isLoading, error, retry } = collection;
  const taskEnd = taskState?.task?.end_time ?? Number.NaN;
  const time = useTimeUpdatedAt([bonus?.expire_time ?? Number.NaN, taskEnd]);
  if (!bonus) return { isLoading, error, retry };

  // `hm_order_id`: the bot or position for which the bonus was used.
  const { status, hm_order_id, kyc_level } = bonus;
  const amount = num(bonus.bonus_amount, { precision: 2, coin: bonus.bonus_coin });

  const openAction = (text: string, openPage: () => void): ButtonAction => ({
    text,
    onPress: () => {
      collection.clearRefusal();
      leave?.();
      openPage();
    },
  });
  const buttonFor = (type: EBonusButtonType, taskId?: string): ButtonAction =>
    openAction(bonusButtons[type].text(), () =>
      bonusButtons[type].go({
        family: familyOf(bonus),
        order_id: hm_order_id,
        register: () => taskId && register(taskId),
      }),
    );
  const collectAction = {
    text: st('bonus_collect', { amount }),
    onPress: collection.collect,
    loading: collection.isCollecting,
  };
  const expiredStep = { title: st('bonus_over_title'), isPast: true };

  /** What the user must do before collecting: verify their identity, take part in the task, and meet its conditions. */
  const uncollectedStep = (): BonusStep | undefined => {
    // While the user's level is loading, and for exempt users, the state from the server is enough.
    if (kycData && !isExempt(kycData) && kyc_level > Number(kycData.kycLevel))
      return {
        title: st('bonus_grid_identity'),
        text: st('gf_fortunes_collected_kyc_desc', {
          from: bonus.bonus_copywriting,
          value: amount,
          level: kyc_level,
        }),
        action: buttonFor(EBonusButtonType.gotoKycPage),
      };
    if (!taskState) return undefined;
    const { task_registered, conditions, task } = taskState;
    // Registration ends with the task.
    if (!task_registered && time >= taskEnd) return expiredStep;
    if (!task_registered)
      return {
        title: st('bonus_not_yet'),
        text: st('bonus_register_first'),
        action: task && buttonFor(EBonusButtonType.register, task.task_id),
      };
    if (collection.canCollect)
      return {
        title: st('gf_fortunes_un_collect_title'),
        text: st('gf_fortunes_un_collect_desc'),
        action: collectAction,
      };
    const { missingCondition } = collection;
    return {
      title: st('bonus_not_yet'),
      text: missingCondition && taskErrorText(missingCondition),
      extra: conditions.length > 0 && <Conditions conditions={conditions} />,
      action: buttonFor(missingCondition?.btnType ?? EBonusButtonType.support),
    };
  };

  const collectedStep = (): BonusStep => {
    const { useText, use } = familyOf(bonus);
    return {
      title: st('gf_fortunes_collected_title'),
      text: st('gf_fortunes_collected_desc'),
      action: isBonusUsable(bonus) ? openAction(st(useText), () => use(bonus)) : undefined,
    };
  };

  const currentStep = (): BonusStep | undefined => {
    if (status === BonusStatus.used || hm_order_id)
      return {
        title: st('bonus_used_title'),
        isPast: true,
        action: hm_order_id ? buttonFor(EBonusButtonType.gotoOrderDetails) : undefined,
      };
    if (isBonusExpired(bonus, time)) return expiredStep;
    // An unknown status means neither that the bonus can be used nor that it has expired.
    if (!Object.hasOwn(BonusStatus, status))
      return { title: st('bonus_not_yet'), action: buttonFor(EBonusButtonType.support) };
    const isCollected = status === BonusStatus.un_use;
    // Only the statuses of expired bonuses are left.
    if (!isCollected && status !== BonusStatus.un_collect) return expiredStep;
    if (collection.isCollecting)
      return { title: st('gf_fortunes_un_collect_title'), extra: <CollectingView />, action: collectAction };
    return isCollected ? collectedStep() : uncollectedStep();
  };

  return { bonus, step: currentStep(), isLoading, error, retry };
};
