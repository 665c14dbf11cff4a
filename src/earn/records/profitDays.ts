import { useEffect } from 'react';
import { map } from 'rxjs';
import { usePagedList } from '@/component/list/usePagedList';
import { refreshEarn } from '@/earn/money/changeEarn';
import { getUserStakingProfitHistoryByDay } from '@/earn/requests/records';
import type { StakingModuleTag } from '@/earn/terms';
import { callAt } from '@/network/clock/callAt';
import { now } from '@/network/clock/now';
import { startOfDay, zoneOffset } from '@/network/date/days';
import type { ServerQuery } from '@/network/query/cache';
import type { ProfitDay } from './earnRecord';
import { toUserDays } from './toUserDays';

/** UTC offset such as "+05:30", as days start at the user's midnight. */
const zoneName = (minutes: number): string => {
  const parts = [Math.floor(Math.abs(minutes) / 60), Math.abs(minutes) % 60];
  return `${minutes < 0 ? '-' : '+'}${parts.map((part) => String(part).padStart(2, '0')).join(':')}`;
};

interface ProfitSource {
  tag: StakingModuleTag;
  productId: string;
}

/** Loads a page with the last `count` days before `time`, which is now, or the start of a day. */
const daysBefore = ({ tag, productId }: ProfitSource, time: number, count: number) => {
  // The UTC offset of the last day. `time` is the midnight after it, when daylight saving time can already have changed.
  const offset = zoneOffset(time - 1);
  return getUserStakingProfitHistoryByDay(productId, time, zoneName(offset), count, tag).pipe(
    map((serverDays) => {
      const isLastPage = serverDays.length < count;
      // Without the earliest day of the response, if a part of it is missing.
      const completeDays = toUserDays(serverDays, offset, isLastPage);
      // The next page contains everything before the complete days.
      return { rows: completeDays, next: isLastPage ? undefined : completeDays.at(-1)?.time };
    }),
  );
};

const daysAtOnce = 10;

/** Poll interval for a profit that is due, but not paid yet. */
const retryInterval = 10_000;

/** Refetches all data once the next profit is due, until the records contain a later one. */
const useNextProfit = (days: readonly ProfitDay[] = []) => {
  const nextProfitTime = days
    .flatMap(({ records }) => records)
    .find(({ op_type, time }) => op_type === 'next_profit' && time)?.time;
  useEffect(() => {
    if (nextProfitTime === undefined) return undefined;
    let cancel: () => void;
    const schedule = () => {
      cancel = callAt(nextProfitTime > now() ? nextProfitTime : now() + retryInterval, () => {
        refreshEarn();
        schedule();
      });
    };
    schedule();
    return () => cancel();
  }, [nextProfitTime]);
};

/** Daily profit of a product, newest first. */
export const useProfitDays = (product: ProfitSource) => {
  const pages = usePagedList<ProfitDay, number>({
    key: ['earnRecords', product.tag, product.productId, 'days'],
    queryFn: (before = now()) => daysBefore(product, before, daysAtOnce),
  });
  useNextProfit(pages.listData);
  return pages;
};

/** The day that contains `time`. Undefined if it has no profit. */
export const profitDay = (product: ProfitSource, time: number): ServerQuery<ProfitDay | undefined> => {
  const start = startOfDay(time);
  const end = startOfDay(time, 1);
  return {
    key: ['earnRecords', product.tag, product.productId, 'day', start],
    // Loads two of the server's days, which always have 24 hours: the user's day has 25 when daylight saving time ends.
    queryFn: () =>
      daysBefore(product, end, 2).pipe(map(({ rows }) => rows.find((day) => day.time === start))),
  };
};
