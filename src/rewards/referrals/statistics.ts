import { map, type Observable } from 'rxjs';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { RebateLevel } from '@/account/manager/rebateLevel';
import { usePageActive } from '@/base/activity/usePageActive';
import { usePagedList } from '@/component/list/usePagedList';
import { now } from '@/network/clock/now';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { useQuery } from '@/network/query/useQuery';
import { type Fields, hosts, question, rawToken } from '@/trade_api/requests';
import type { RebateType } from './products';

// Older than the rebate service, and kept by two others: the one takes the token bare, the other doesn't.

const askGrid = <Reply>(path: string, asked?: Fields): Observable<Reply> =>
  question(`${hosts().tradeServiceHost}/share_grid/${path}`, asked, rawToken);
const askCommission = <Reply>(path: string, asked?: Fields): Observable<Reply> =>
  question(`${hosts().brokerApiHost}/commission/${path}`, asked);

interface Summary {
  referral_code: string;
  invite_count: number;
  trade_count: number;
  rebate_total: string;
}

/** @public */
export const useInviteInfo = () =>
  useQuery({ key: ['referrals', 'summary'], ask: () => askGrid<Summary>('my_referrals') }).data;

interface Referral {
  id: string | number;
  nickname: string;
  register_time: number;
  rebate_total: string;
}

/**
 * Whom the user has invited, the latest first.
 *
 * @public
 */
export const useInviteList = () =>
  usePagedList<Referral>({
    key: ['referrals', 'history'],
    ask: (last_id) =>
      askGrid<{ data?: Referral[]; has_more?: boolean }>('referral_history', { limit: 20, last_id }).pipe(
        map(({ data = [], has_more = false }) => ({
          rows: data,
          next: has_more ? String(data.at(-1)?.id ?? '') : null,
        })),
      ),
  });

export interface Month {
  /** "3/2023" */
  date_time: string;
  invite_count: number;
  rebate_total: string;
}

const monthsSinceZero = ({ date_time }: Pick<Month, 'date_time'>): number => {
  const [month = 0, year = 0] = date_time.split('/').map(Number);
  return year * 12 + month;
};

/** The latest first. */
export const byMonth = <Entry extends Pick<Month, 'date_time'>>(months: readonly Entry[]): Entry[] =>
  months.toSorted((one, other) => monthsSinceZero(other) - monthsSinceZero(one));

/** How many came in each month, and what they have brought. */
export const useMonthlyStats = (enabled = true) =>
  useQuery({
    key: ['referrals', 'months'],
    ask: () => askGrid<Month[]>('monthly_stats').pipe(map(byMonth)),
    enabled,
  });

/** Whom the user has invited, and all whom these have brought in turn. */
export const useQueryMyInviteCount = () => {
  const { data, isFetching } = useQuery({
    key: ['referrals', 'counts'],
    ask: () => askCommission<{ child_node_count?: string; total_node_count?: string }>('statistics/users/'),
  });
  return {
    loading: isFetching,
    counts: data && { childNode: data.child_node_count ?? '0', totalNode: data.total_node_count ?? '0' },
  };
};

interface Rebate {
  coin: string;
  timestamp: number;
  value: string;
  rebate_type: RebateType;
}

/**
 * The latest 500 rebates.
 *
 * @public
 */
export const useQueryMyRebateList = () =>
  useQuery({
    key: ['referrals', 'rebates'],
    ask: () =>
      askCommission<Rebate[]>('rebates/', { limit: 500 }).pipe(
        map((rebates) =>
          rebates.map(({ coin, timestamp, value, rebate_type }) => ({
            coin,
            timestamp,
            value: NumberCommonUtils.toFix(value, 4),
            key: rebate_type,
          })),
        ),
      ),
  });

/** What rebates come to since a time, in USDT, and when that was asked. Nobody is asked for users without a rate. */
export const useQueryTotalRebate = (from: number | undefined, rebateLevel: string) => {
  const isActive = usePageActive();
  const userId = useAccountInfoUserId();
  return useQuery({
    key: ['referrals', 'total', from],
    ask: () =>
      askCommission<{ value?: unknown }[] | undefined>('', { from }).pipe(
        map((values) => ({ total: Number(values?.[0]?.value) || 0, time: now() })),
      ),
    enabled: isActive && rebateLevel !== RebateLevel.rebate0 && Boolean(userId),
  }).data;
};
