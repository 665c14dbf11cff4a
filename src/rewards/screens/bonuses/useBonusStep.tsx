import { type ReactNode, useState } from 'react';
import { isExempt } from '@/account/kyc/kycRules';
import { useKycData } from '@/account/kyc/kycSlice';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { useBusy } from '@/change/busy';
import { reportOutcome } from '@/change/reportOutcome';
import type { ButtonAction } from '@/component/button/ButtonRow';
import { useTimeUpdatedAt } from '@/component/hooks/timing';
import { useQuery } from '@/network/query/useQuery';
import { bonusButtons } from '@/rewards/bonuses/bonusButtons';
import { type Bonus, isBonusExpired, isBonusUsable } from '@/rewards/bonuses/bonuses';
import { familyOf } from '@/rewards/bonuses/families';
import { type FailedTask, taskErrorText } from '@/rewards/bonuses/taskErrors';
import { bonusLockKey, bonusTaskState, collectBonus, oneBonus } from '@/rewards/bonuses/tasks';
import { BonusStatus, EBonusButtonType } from '@/rewards/bonuses/terms';
import { CollectingView } from './CollectingView';
import { Conditions } from './Conditions';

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
 * Milliseconds between updates of an uncollected bonus: its conditions are met on other pages and devices, such as by a deposit.
 */
const pollInterval = 10_000;

/**
 * A bonus is money of the exchange for one bot or position. Users meet its conditions, collect it and then use it. Returns where
 * the user is in this process (`step`), with the button for the next action. `step` is undefined while loading.
 */
export const useBonusStep = (bonusId: string, { register, leave }: Options) => {
  const st = useStr();
  const num = useNum();
  const kycData = useKycData();
  const isCollecting = useBusy(bonusLockKey(bonusId));
  /** Why the last attempt to collect the bonus failed, although the server had reported that it can be collected (`sendable`). */
  const [collectError, setCollectError] = useState<FailedTask>();
  const bonusQuery = useQuery({
    ...oneBonus(bonusId),
    refetchInterval: (last) => (last?.status === BonusStatus.un_collect ? pollInterval : undefined),
  });
  const bonus = bonusQuery.data;
  const isUncollected = bonus?.status === BonusStatus.un_collect;
  const taskStateQuery = useQuery({
    ...bonusTaskState(bonusId),
    enabled: isUncollected,
    refetchInterval: pollInterval,
  });
  const taskState = taskStateQuery.data;
  const taskEnd = taskState?.task?.end_time ?? Number.NaN;
  const time = useTimeUpdatedAt([bonus?.expire_time ?? Number.NaN, taskEnd]);

  // Once the state of the task contains the missing condition itself, `collectError` is outdated. Unlike the state, it would stay
  // after the user has met the condition.
  const hasStateError = taskState?.taskError && !taskState.sendable;
  if (collectError && hasStateError) setCollectError(undefined);

  const openAction = (text: string, openPage: () => void): ButtonAction => ({
    text,
    onPress: () => {
      // The user may fulfil the condition on the next page, so the last error is removed.
      setCollectError(undefined);
      leave?.();
      openPage();
    },
  });
  const buttonFor = (type: EBonusButtonType, selectedBonus: Bonus, taskId?: string): ButtonAction =>
    openAction(bonusButtons[type].text(), () =>
      bonusButtons[type].go({
        family: familyOf(selectedBonus),
        order_id: selectedBonus.hm_order_id,
        register: () => taskId && register(taskId),
      }),
    );
  const collect = () =>
    void collectBonus(bonusId, (outcome) => {
      // The server accepts the request even if a condition is missing, and returns that as `taskError`.
      if (outcome.status === 'accepted') setCollectError(outcome.reply.taskError);
      else reportOutcome()(outcome);
    });

  const expiredStep = { title: st('bonus_over_title'), isPast: true };

  /** What the user must do before collecting: verify their identity, take part in the task, and meet its conditions. */
  const uncollectedStepOf = (
    currentBonus: Bonus,
    amount: string,
    collectAction: ButtonAction,
  ): BonusStep | undefined => {
    const { kyc_level } = currentBonus;
    // While the user's level is loading, and for exempt users, the state from the server is enough.
    if (kycData && !isExempt(kycData) && kyc_level > Number(kycData.kycLevel))
      return {
        title: st('bonus_grid_identity'),
        text: st('gf_fortunes_collected_kyc_desc', {
          from: currentBonus.bonus_copywriting,
          value: amount,
          level: kyc_level,
        }),
        action: buttonFor(EBonusButtonType.gotoKycPage, currentBonus),
      };
    if (!taskState) return undefined;
    const { task_registered, sendable, conditions, task } = taskState;
    // Registration ends with the task.
    if (!task_registered && time >= taskEnd) return expiredStep;
    if (!task_registered)
      return {
        title: st('bonus_not_yet'),
        text: st('bonus_register_first'),
        action: task && buttonFor(EBonusButtonType.register, currentBonus, task.task_id),
      };
    if (sendable && !collectError)
      return {
        title: st('gf_fortunes_un_collect_title'),
        text: st('gf_fortunes_un_collect_desc'),
        action: collectAction,
      };
    // The error of the last attempt is only shown if the state contains none.
    const shownError = taskState.taskError ?? collectError;
    return {
      title: st('bonus_not_yet'),
      text: shownError && taskErrorText(shownError),
      extra: conditions.length > 0 && <Conditions conditions={conditions} />,
      action: buttonFor(shownError?.btnType ?? EBonusButtonType.support, currentBonus),
    };
  };

  const stepOf = (currentBonus: Bonus): BonusStep | undefined => {
    // `hm_order_id`: the bot or position for which the bonus was used.
    const { status, hm_order_id, bonus_amount, bonus_coin } = currentBonus;
    const amount = num(bonus_amount, { precision: 2, coin: bonus_coin });
    if (status === BonusStatus.used || hm_order_id)
      return {
        title: st('bonus_used_title'),
        isPast: true,
        action: hm_order_id ? buttonFor(EBonusButtonType.gotoOrderDetails, currentBonus) : undefined,
      };
    if (isBonusExpired(currentBonus, time)) return expiredStep;
    // An unknown status means neither that the bonus can be used nor that it has expired.
    if (!Object.hasOwn(BonusStatus, status))
      return { title: st('bonus_not_yet'), action: buttonFor(EBonusButtonType.support, currentBonus) };
    const isCollected = status === BonusStatus.un_use;
    // Only the statuses of expired bonuses are left.
    if (!isCollected && !isUncollected) return expiredStep;
    const collectAction = { text: st('bonus_collect', { amount }), onPress: collect, loading: isCollecting };
    if (isCollecting)
      return { title: st('gf_fortunes_un_collect_title'), extra: <CollectingView />, action: collectAction };
    if (isCollected) {
      const { useText, use } = familyOf(currentBonus);
      return {
        title: st('gf_fortunes_collected_title'),
        text: st('gf_fortunes_collected_desc'),
        action: isBonusUsable(currentBonus) ? openAction(st(useText), () => use(currentBonus)) : undefined,
      };
    }
    return uncollectedStepOf(currentBonus, amount, collectAction);
  };

  return {
    bonus,
    step: bonus && stepOf(bonus),
    isLoading: bonusQuery.isLoading || taskStateQuery.isLoading,
    error: bonusQuery.error ?? taskStateQuery.error,
    retry: () => void (bonus ? taskStateQuery : bonusQuery).refetch(),
  };
};
