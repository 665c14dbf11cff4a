import { useQuery } from '@/network/query/useQuery';
import type { Data } from '@/trade_api/orders/fields';
import { given, hosts, question } from '@/trade_api/requests';
import type { BonusSupportType } from '../terms/funds';

const url = (path = '') => `${hosts().tradingBotApiHost}/bonus/${path}`;

/** Money of the exchange with which some positions can be opened. */
export const BonusAPI = {
  getBonus: () => question<Data>(url()),
  getDetail: (id: string) => question<Data>(url(`${encodeURIComponent(id)}/`)),
  getRecords: (support_type: BonusSupportType, page_token?: string) =>
    question<Data>(url('records/'), given({ support_type, page_token })),
};

export const bonusKey = ['futuresBonus'];

/** The user's bonuses: `futures_lite_bonus_list` holds those for one-click futures. */
export const useBonus = (isActive: boolean) => {
  const { data, isLoading, error } = useQuery({
    key: bonusKey,
    ask: BonusAPI.getBonus,
    enabled: isActive,
  });
  return { data, loading: isLoading, error: error ?? undefined };
};
