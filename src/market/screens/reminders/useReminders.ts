import { firstValueFrom, type Observable } from 'rxjs';
import { usePageActive } from '@/base/activity/usePageActive';
import type { NewReminder, Reminder } from '@/market/reminders/Reminder';
import { createRemindRequest, deleteRemindRequest, queryRemindList } from '@/market/reminders/remindRequests';
import type { Question } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';

const reminders: Question<readonly Reminder[]> = { key: ['reminders'], ask: queryRemindList };

/** Reads the list anew after a change. Where the answer was lost, the list tells whether the change took place. */
const thenRefresh = async (change: Observable<unknown>, isDone: (list: readonly Reminder[]) => boolean) => {
  const failure = await firstValueFrom(change).then(
    () => undefined,
    (error: unknown) => ({ error }),
  );
  await queries.refresh(reminders.key);
  const list = queries.read(reminders);
  if (failure && !(list && isDone(list))) throw failure.error;
};

export const setReminder = (asked: NewReminder) =>
  thenRefresh(createRemindRequest(asked), (list) =>
    list.some(
      ({ base, quote, type, value, repeat }) =>
        base === asked.base &&
        quote === asked.quote &&
        type === asked.type &&
        Number(value) === Number(asked.value) &&
        repeat === asked.repeat,
    ),
  );

export const deleteReminder = (id: string) =>
  thenRefresh(deleteRemindRequest(id), (list) => list.every((each) => each.id !== id));

/** The user's reminders, read again when the page comes to the front. */
export const useReminders = () => {
  const { data: list, error, isFetching, refetch } = useQuery({ ...reminders, enabled: usePageActive() });
  return { list, isFailed: error !== null && !isFetching, retry: () => void refetch() };
};
