import { useEffect, useEffectEvent, useState } from 'react';
import { usePageActive } from '@/base/activity/usePageActive';
import type { Reminder } from '@/market/reminders/Reminder';
import { queryRemindList } from '@/market/reminders/remindRequests';

interface State {
  /** Nothing until the first answer. */
  list?: readonly Reminder[];
  isFailed: boolean;
}

const load = (update: (change: (last: State) => State) => void) => {
  const request = queryRemindList().subscribe({
    next: (list) => update(() => ({ list, isFailed: false })),
    error: () => update(({ list }) => ({ list, isFailed: true })),
  });
  return () => request.unsubscribe();
};

/** The user's reminders, read again when the page comes to the front and when `refreshKey` changes. */
export const useReminders = (refreshKey?: number) => {
  const isActive = usePageActive();
  const [{ list, isFailed }, update] = useState<State>({ isFailed: false });
  const [attempt, setAttempt] = useState(0);
  const start = useEffectEvent((_attempt: number, _refreshKey?: number) => load(update));
  useEffect(() => (isActive ? start(attempt, refreshKey) : undefined), [isActive, attempt, refreshKey]);
  return {
    list,
    isFailed,
    retry: () => {
      update((last) => ({ ...last, isFailed: false }));
      setAttempt(attempt + 1);
    },
    forget: (id: string) =>
      update((last) => ({ ...last, list: last.list?.filter((reminder) => reminder.id !== id) })),
  };
};
