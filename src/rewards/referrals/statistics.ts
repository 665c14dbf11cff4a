import { map } from 'rxjs';
import { RebateLevel } from '@/account/referral/rebateLevel';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { usePageActive } from '@/base/activity/usePageActive';
import {
  decimalTextField,
  defineRecord,
  numberOrNaN,
  textWithDefault,
  toNumberOrNaN,
  toRecordList,
} from '@/network/answer/fields';
import { now } from '@/network/clock/now';
import { useQuery } from '@/network/query/useQuery';
import { type Fields, hosts, rawToken, sendQuery } from '@/network/request/requests';

// Statistics of two older services. `share_grid` expects the token without the prefix "Bearer".

const queryShareGrid = (path: string, query?: Fields) =>
  sendQuery(`${hosts().tradeServiceHost}/share_grid/${path}`, query, rawToken);
const queryCommission = (path: string, query?: Fields) =>
  sendQuery(`${hosts().brokerApiHost}/commission/${path}`, query);

const readMonth = defineRecord({
  /** Month and year, such as "3/2023". */
  date_time: textWithDefault(''),
  invite_count: numberOrNaN(),
  rebate_total: decimalTextField(),
});
export type Month = ReturnType<typeof readMonth>;

const monthsSinceZero = ({ date_time }: Pick<Month, 'date_time'>): number => {
  const [month = 0, year = 0] = date_time.split('/').map(Number);
  return year * 12 + month;
};

/** Sorts months, newest first. */
export const byMonth = <Entry extends Pick<Month, 'date_time'>>(months: readonly Entry[]): Entry[] =>
  months.toSorted((monthA, monthB) => monthsSinceZero(monthB) - monthsSinceZero(monthA));

/** Invited friends and rebates by month. */
export const useMonthlyStats = (enabled = true) =>
  useQuery({
    key: ['referrals', 'months'],
    queryFn: () =>
      queryShareGrid('monthly_stats').pipe(map((response) => byMonth(toRecordList(response).map(readMonth)))),
    enabled,
  });

const readCounts = defineRecord({
  /** Friends that the user has invited. */
  childNode: numberOrNaN('child_node_count'),
  /** Also includes the friends of these friends. */
  totalNode: numberOrNaN('total_node_count'),
});

/** Number of the user's friends, and of all users who were invited through them. */
export const useQueryMyInviteCount = () => {
  const { data, isFetching } = useQuery({
    key: ['referrals', 'counts'],
    queryFn: () => queryCommission('statistics/users/').pipe(map(readCounts)),
  });
  return {
    loading: isFetching,
    counts: data,
  };
};

const noRebates = { total: 0, time: 0 };

/**
 * Total of the user's rebates in USDT, and the `time` when it was loaded. `undefined` while loading. `from`: only counts rebates
 * since this time in milliseconds.
 */
export const useQueryTotalRebate = (from?: number, rebateLevel?: string) => {
  const isActive = usePageActive();
  const userId = useAccountInfoUserId();
  const hasNoRebate = rebateLevel === RebateLevel.rebate0;
  const { data } = useQuery({
    key: ['referrals', 'total', from],
    queryFn: () =>
      queryCommission('', { from }).pipe(
        // The list is empty without any rebates.
        map((response) => {
          const [totalRecord] = toRecordList(response);
          return { total: totalRecord ? toNumberOrNaN(totalRecord.value) : 0, time: now() };
        }),
      ),
    enabled: isActive && !hasNoRebate && Boolean(userId),
  });
  return hasNoRebate ? noRebates : data;
};
