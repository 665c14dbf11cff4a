/*
 * Narrows the bonuses for futures grids to the unused ones, with an empty list instead of
 * undefined while none are loaded.
 */
import { BonusStatus } from '@/futures/terms/funds';
import { useBonusesFor } from '@/futures/trialFund/bonuses';

/** Those that wait for their use. */
export const useGridBonuses = (isActive: boolean) => {
  const { bonuses = [], isLoading, error, refetch } = useBonusesFor('future_grid', isActive);
  const waiting = bonuses.filter(({ status }) => status === BonusStatus.un_use);
  return { bonuses: waiting, isLoading, error, refetch };
};
