import { useEffect } from 'react';
import { map } from 'rxjs';
import { usePagedList } from '@/component/list/usePagedList';
import { refreshEarn } from '@/earn/money/changeEarn';
import { getUserStakingProfitHistoryByDay } from '@/earn/requests/records';
import type { ProfitDay, StakingModuleTag } from '@/earn/terms';
import { callAt } from '@/network/clock/callAt';
import { now } from '@/network/clock/now';
import { startOfDay, zoneOffset } from '@/network/date/days';
import type { Question } from '@/network/query/cache';
import { ownDays } from './ownDays';

/** As "+05:30": days begin at the user's midnight. */
const zoneName = (minutes: number): string => {
  const parts = [Math.floor(Math.abs(minutes) / 60), Math.abs(minutes) % 60];
  return `${minutes < 0 ? '-' : '+'}${parts.map((part) => String(part).padStart(2, '0')).join(':')}`;
};

interface Subject {
  tag: StakingModuleTag;
  productId: string;
}

/** `time`: now, or when a day begins. */
const daysBefore = ({ tag, productId }: Subject, time: number, count: number) => {
  const offset = zoneOffset(time - 1);
  return getUserStakingProfitHistoryByDay(productId, time, zoneName(offset), count, tag).pipe(
    map((told) => {
      // Fewer days than asked for are the last ones.
      const isAll = told.length < count;
      const rows = ownDays(told, offset, isAll);
      return { rows, next: isAll ? undefined : rows.at(-1)?.time };
    }),
  );
};

const daysAtOnce = 10;

/** Milliseconds between two looks for a profit that is due, but not paid yet. */
const pause = 10_000;

/** Once the next profit is due, all that it changes is read anew, until its record tells of a later one. */
const useNextProfit = (days: readonly ProfitDay[] = []) => {
  const next = days
    .flatMap(({ records }) => records)
    .find(({ op_type, time }) => op_type === 'next_profit' && time)?.time;
  useEffect(() => {
    if (next === undefined) return undefined;
    let stop: () => void;
    const wait = () => {
      stop = callAt(next > now() ? next : now() + pause, () => {
        refreshEarn();
        wait();
      });
    };
    wait();
    return () => stop();
  }, [next]);
};

/** What a product has paid the user day by day, the latest first. */
export const useProfitDays = (subject: Subject) => {
  const pages = usePagedList<ProfitDay, number>({
    key: ['earnRecords', subject.tag, subject.productId, 'days'],
    ask: (before = now()) => daysBefore(subject, before, daysAtOnce),
  });
  useNextProfit(pages.listData);
  return pages;
};

/** One of these days, by any time in it; nothing where nothing was paid. */
export const profitDay = (subject: Subject, time: number): Question<ProfitDay | undefined> => {
  const start = startOfDay(time);
  return {
    key: ['earnRecords', subject.tag, subject.productId, 'day', start],
    // One with 25 hours is told as parts of two.
    ask: () =>
      daysBefore(subject, startOfDay(time, 1), 2).pipe(
        map(({ rows }) => rows.find((day) => day.time === start)),
      ),
  };
};
