import { map } from 'rxjs';
import { usePagedList } from '@/component/list/usePagedList';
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

export interface Bonus {
  bonus_id: string;
  bonus_amount: string;
  bonus_coin: string;
  /** What it is for. */
  bonus_copywriting: string;
  status: string;
  /** The identity level that it takes. */
  kyc_level: number;
  /** In milliseconds. */
  expire_time: number;
}

const toBonus = (row: Data): Bonus => ({
  bonus_id: String(row.bonus_id),
  bonus_amount: textOf(row.bonus_amount) ?? '0',
  bonus_coin: textOf(row.bonus_coin) ?? 'USDT',
  bonus_copywriting: textOf(row.bonus_copywriting) ?? '',
  status: String(row.status),
  kyc_level: numberOf(row.kyc_level),
  expire_time: numberOf(row.expire_time),
});

export const bonusKey = ['futuresBonus'];
const bonuses = { key: bonusKey, ask: BonusAPI.getBonus };

/** Those with which one kind of position can be opened; nothing while that isn't known. */
export const useBonusesFor = (use: 'futures_lite' | 'future_grid', isActive: boolean) => {
  const { data, isLoading, error, refetch } = useQuery({ ...bonuses, enabled: isActive });
  return { bonuses: data && recordsOf(data[`${use}_bonus_list`]).map(toBonus), isLoading, error, refetch };
};

/** Bonuses that have been used, or were not in time. */
export const useBonusRecords = (use: BonusSupportType) =>
  usePagedList({
    key: [...bonusKey, 'records', use],
    ask: (page_token) =>
      BonusAPI.getRecords(use, page_token).pipe(
        map(({ results, next_page_token }) => ({
          rows: recordsOf(results).map(toBonus),
          next: textOf(next_page_token),
        })),
      ),
  });
