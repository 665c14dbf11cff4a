/*
 * Sends the requests for a user's reminders, all with an access token through `place`. The list
 * and the settings pass through readers made by `defineRecord`, so callers get typed records
 * instead of raw replies.
 */
import { map, type Observable } from 'rxjs';
import { defineRecord, figureText, flag, id, requireList, time, word } from '@/network/answer/fields';
import { hosts } from '@/network/request/ask';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { type NewReminder, type Reminder, reminderTypes, type RemindUserConf } from './Reminder';

const place = (path: string) => ({
  url: `${hosts().reminderHost}${path}`,
  authType: AuthType.Access,
});

/**
 * A type outside `reminderTypes` is read as `unknown`, which `isKnown` needs to drop that reminder
 * without failing the whole list.
 */
const readReminder = defineRecord({
  id: id(),
  base: id(),
  quote: id(),
  type: word(reminderTypes),
  value: figureText(),
  repeat: flag(),
  created_at: time(),
});
const readConf: (reply: unknown) => RemindUserConf = defineRecord({ push: flag(), email: flag() });

/** A reminder of a kind that is newer than this version has no words here, and is left out. */
const isKnown = (reminder: ReturnType<typeof readReminder>): reminder is Reminder =>
  reminder.type !== 'unknown';

export const queryRemindList = (): Observable<Reminder[]> =>
  Network.get(place('/remind/list/')).pipe(
    map((reply) => requireList(reply).map(readReminder).filter(isKnown)),
  );

export const createRemindRequest = (reminder: NewReminder) =>
  Network.post({ ...place('/remind/'), data: { ...reminder }, once: true });

/**
 * The id becomes one segment of the path, so it's encoded: `a/b` is sent as `a%2Fb`.
 */
export const deleteRemindRequest = (reminder: string) =>
  Network.delete$(place(`/remind/${encodeURIComponent(reminder)}/`));

export const queryRemindUserConf = () => Network.get(place('/remind/user_conf/')).pipe(map(readConf));

/**
 * Takes just the choices that change, but the reply is read as complete settings.
 */
export const updateRemindUserConf = (conf: Partial<RemindUserConf>) =>
  Network.post({ ...place('/remind/user_conf/'), data: { ...conf } }).pipe(map(readConf));
