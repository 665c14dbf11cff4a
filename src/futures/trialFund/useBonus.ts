import { map } from 'rxjs';
import { usePullRefreshV2 } from '@/component/list/usePullRefreshV2';
import { useQuery } from '@/network/query/useQuery';
import { type Data, numberOf, recordsOf, textOf } from '@/trade_api/orders/fields';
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

export interface FuturesBonus {
  bonus_id: string;
  bonus_amount: string;
  bonus_coin: string;
  /** What it is for. */
  bonus_copywriting: string;
  status: string;
  /** In milliseconds. */
  expire_time: number;
}

const toBonus = (row: Data): FuturesBonus => ({
  bonus_id: String(row.bonus_id),
  bonus_amount: textOf(row.bonus_amount) ?? '0',
  bonus_coin: textOf(row.bonus_coin) ?? 'USDT',
  bonus_copywriting: textOf(row.bonus_copywriting) ?? '',
  status: String(row.status),
  expire_time: numberOf(row.expire_time),
});

export const bonusKey = ['futuresBonus'];
const bonuses = { key: bonusKey, ask: BonusAPI.getBonus };

/** The user's bonuses: `futures_lite_bonus_list` holds those for one-click futures. */
export const useBonus = (isActive: boolean) => {
  const { data, isLoading, error } = useQuery({ ...bonuses, enabled: isActive });
  return { data, loading: isLoading, error: error ?? undefined };
};

/** Those with which a one-click position can be opened; nothing while that isn't known. */
export const useOneClickBonuses = (isActive: boolean) => {
  const { data, error, refetch } = useQuery({ ...bonuses, enabled: isActive });
  return { bonuses: data && recordsOf(data.futures_lite_bonus_list).map(toBonus), error, refetch };
};

/** Bonuses that have been used, or were not in time. */
export const useBonusRecords = (use: BonusSupportType) =>
  usePullRefreshV2<FuturesBonus, string>({
    key: [...bonusKey, 'records', use],
    query: (page_token) =>
      BonusAPI.getRecords(use, page_token).pipe(
        map(({ results, next_page_token }) => ({
          data: recordsOf(results).map(toBonus),
          params: textOf(next_page_token),
        })),
      ),
  });
