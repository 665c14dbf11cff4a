import { usePageActive } from '@/base/activity/usePageActive';
import type { Reminder } from '@/market/reminders/Reminder';
import { queryRemindList } from '@/market/reminders/remindRequests';
import type { Question } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';

const reminders: Question<readonly Reminder[]> = { key: ['reminders'], ask: queryRemindList };

/** To be called once a reminder was set or deleted. */
export const refreshReminders = () => queries.refresh(reminders.key);

/** The user's reminders, read again when the page comes to the front. */
export const useReminders = () => {
  const { data: list, error, isFetching, refetch } = useQuery({ ...reminders, enabled: usePageActive() });
  return { list, isFailed: error !== null && !isFetching, retry: () => void refetch() };
};
