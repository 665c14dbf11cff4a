import { BonusStatus } from '@/futures/terms/funds';
import { BonusAPI, bonusKey } from '@/futures/trialFund/useBonus';
import { useQuery } from '@/network/query/useQuery';
import { type Data, numberOf, recordsOf, textOf } from '@/trade_api/orders/fields';

/** Money of the exchange with which a user can open one futures grid. */
export interface GridBonus {
  bonus_id: string;
  bonus_amount: string;
  /** Where it comes from. */
  bonus_copywriting: string;
  status: string;
  /** The identity level that it takes. */
  kyc_level: number;
}

const bonusFrom = (data: Data): GridBonus => ({
  bonus_id: textOf(data.bonus_id) ?? '',
  bonus_amount: textOf(data.bonus_amount) ?? '0',
  bonus_copywriting: textOf(data.bonus_copywriting) ?? '',
  status: textOf(data.status) ?? '',
  kyc_level: numberOf(data.kyc_level),
});

/** Those that wait for their use. */
export const useGridBonuses = (isActive: boolean) => {
  const { data, isLoading, error, refetch } = useQuery({
    key: bonusKey,
    ask: BonusAPI.getBonus,
    enabled: isActive,
  });
  const bonuses = recordsOf(data?.future_grid_bonus_list)
    .map(bonusFrom)
    .filter(({ status }) => status === BonusStatus.un_use);
  return { bonuses, isLoading, error, refetch };
};
