import { map } from 'rxjs';
import { usePageActive } from '@/base/activity/usePageActive';
import { $st } from '@/base/texts/translate';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import { reportOutcome } from '@/change/reportOutcome';
import type { ServerQuery } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import type { NewReminder, Reminder } from './Reminder';
import { createRemindRequest, deleteRemindRequest, queryRemindList } from './remindRequests';

const reminders: ServerQuery<readonly Reminder[]> = { key: ['reminders'], queryFn: queryRemindList };

/** Whether two price alerts have the same settings, to find a new one after a lost response. */
const isSameReminder = (a: NewReminder, b: NewReminder) =>
  a.base === b.base &&
  a.quote === b.quote &&
  a.type === b.type &&
  Number(a.value) === Number(b.value) &&
  a.repeat === b.repeat;

/** Creates a price alert. Returns whether it was successful. */
export const setReminder = async (reminder: NewReminder): Promise<boolean> => {
  const { status } = await change({
    lockKey: 'reminder/new',
    kind: 'market.remind',
    choice: reminder,
    precondition: noPrecondition('creates a price alert'),
    steps: (chosen, { send }) =>
      send<unknown>(
        () => createRemindRequest(chosen),
        // After a lost response: the new alert, if the server has created it.
        () => queryRemindList().pipe(map((list) => list.find((each) => isSameReminder(each, chosen)))),
      ),
    onOutcome: reportOutcome($st('reminder_created')),
  });
  await queries.refresh(reminders.key);
  return status === 'accepted';
};

/** Deletes a price alert. Shows only errors, as the alert disappears from the list. */
export const deleteReminder = async (id: string) => {
  await change({
    lockKey: `reminder/${id}`,
    kind: 'market.forget',
    choice: id,
    precondition: noPrecondition('deletes a price alert'),
    steps: (chosen, { send }) =>
      send<unknown>(
        () => deleteRemindRequest(chosen),
        // After a lost response: true if the alert is gone.
        () => queryRemindList().pipe(map((list) => list.every((each) => each.id !== chosen) || undefined)),
      ),
  });
  await queries.refresh(reminders.key);
};

/** The user's price alerts, reloaded when the page becomes visible. */
export const useReminders = () => {
  const { data: list, error, refetch } = useQuery({ ...reminders, enabled: usePageActive() });
  return { list, isFailed: error !== null, error, retry: refetch };
};
