import { useState } from 'react';
import { useBusy } from '@/change/busy';
import { reportOutcome } from '@/change/reportOutcome';
import { useQuery } from '@/network/query/useQuery';
import type { FailedTask } from '@/rewards/bonuses/taskErrors';
import { bonusLockKey, bonusTaskState, collectBonus, oneBonus } from '@/rewards/bonuses/tasks';
import { BonusStatus } from '@/rewards/bonuses/terms';

/**
 * Milliseconds between updates of an uncollected bonus: its conditions are met on other pages and devices, such as by a deposit.
 */
const pollInterval = 10_000;

/** Loads a bonus and the state of its task, and collects the bonus once its conditions are met. */
export const useBonusCollection = (bonusId: string) => {
  const isCollecting = useBusy(bonusLockKey(bonusId));
  /**
   * Why the server refused to collect the bonus, although `sendable` had allowed it. Prevents further attempts until the state of the
   * task contains the missing condition, too.
   */
  const [refusal, setRefusal] = useState<FailedTask>();
  const bonusQuery = useQuery({
    ...oneBonus(bonusId),
    refetchInterval: (last) => (last?.status === BonusStatus.un_collect ? pollInterval : undefined),
  });
  const bonus = bonusQuery.data;
  const taskStateQuery = useQuery({
    ...bonusTaskState(bonusId),
    enabled: bonus?.status === BonusStatus.un_collect,
    refetchInterval: pollInterval,
  });
  const taskState = taskStateQuery.data;
  const { sendable = false, taskError } = taskState ?? {};

  const isStateUpdated = !sendable && taskError !== undefined;
  if (refusal && isStateUpdated) setRefusal(undefined);
  const canCollect = sendable && !refusal;

  return {
    bonus,
    taskState,
    canCollect,
    /** Why the bonus can't be collected. */
    missingCondition: canCollect ? undefined : (taskError ?? refusal),
    isCollecting,
    collect: () =>
      void collectBonus(bonusId, (outcome) => {
        // The server accepts the request even if a condition is missing, and returns that as `taskError`.
        if (outcome.status === 'accepted') setRefusal(outcome.reply.taskError);
        else reportOutcome()(outcome);
      }),
    /** Call this when the user leaves to meet the condition, so that they can try again. */
    clearRefusal: () => setRefusal(undefined),
    isLoading: bonusQuery.isLoading || taskStateQuery.isLoading,
    error: bonusQuery.error ?? taskStateQuery.error,
    retry: () => void (bonus ? taskStateQuery : bonusQuery).refetch(),
  };
};
