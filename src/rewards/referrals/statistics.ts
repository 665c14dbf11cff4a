import { map, type Observable } from 'rxjs';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { RebateLevel } from '@/account/manager/rebateLevel';
import { usePageActive } from '@/base/activity/usePageActive';
import { now } from '@/network/clock/now';
import { useQuery } from '@/network/query/useQuery';
import { type Fields, hosts, question, rawToken } from '@/trade_api/requests';

// Older than the rebate service, and kept by two others: the one takes the token bare, the other doesn't.

const askGrid = <Reply>(path: string, asked?: Fields): Observable<Reply> =>
  question(`${hosts().tradeServiceHost}/share_grid/${path}`, asked, rawToken);
const askCommission = <Reply>(path: string, asked?: Fields): Observable<Reply> =>
  question(`${hosts().brokerApiHost}/commission/${path}`, asked);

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
