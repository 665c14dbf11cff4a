import { map } from 'rxjs';
import { RebateLevel } from '@/account/referral/rebateLevel';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { usePageActive } from '@/base/activity/usePageActive';
import { defineRecord, figure, figureText, id, recordsOf, toNumberOrNaN } from '@/network/answer/fields';
import { now } from '@/network/clock/now';
import { useQuery } from '@/network/query/useQuery';
import { type Fields, hosts, question, rawToken } from '@/network/request/ask';

// Older than the rebate service, and kept by two others: the one takes the token bare, the other doesn't.

const askGrid = (path: string, asked?: Fields) =>
  question(`${hosts().tradeServiceHost}/share_grid/${path}`, asked, rawToken);
const askCommission = (path: string, asked?: Fields) =>
  question(`${hosts().brokerApiHost}/commission/${path}`, asked);

const readMonth = defineRecord({
  /** "3/2023" */
  date_time: id(),
  invite_count: figure(),
  rebate_total: figureText(),
});
export type Month = ReturnType<typeof readMonth>;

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
    ask: () => askGrid('monthly_stats').pipe(map((answer) => byMonth(recordsOf(answer).map(readMonth)))),
    enabled,
  });

const readCounts = defineRecord({
  childNode: figure('child_node_count'),
  totalNode: figure('total_node_count'),
});

/** Whom the user has invited, and all whom these have brought in turn. */
export const useQueryMyInviteCount = () => {
  const { data, isFetching } = useQuery({
    key: ['referrals', 'counts'],
    ask: () => askCommission('statistics/users/').pipe(map(readCounts)),
  });
  return {
    loading: isFetching,
    counts: data,
  };
};

const nothing = { total: 0, time: 0 };

/** What rebates come to since a time, in USDT, and when that was asked. Who is known to have no rate has none. */
export const useQueryTotalRebate = (from: number | undefined, rebateLevel: string | undefined) => {
  const isActive = usePageActive();
  const userId = useAccountInfoUserId();
  const hasNone = rebateLevel === RebateLevel.rebate0;
  const { data } = useQuery({
    key: ['referrals', 'total', from],
    ask: () =>
      askCommission('', { from }).pipe(
        // Without a rebate there is no first one.
        map((answer) => {
          const [all] = recordsOf(answer);
          return { total: all ? toNumberOrNaN(all.value) : 0, time: now() };
        }),
      ),
    enabled: isActive && !hasNone && Boolean(userId),
  });
  return hasNone ? nothing : data;
};
