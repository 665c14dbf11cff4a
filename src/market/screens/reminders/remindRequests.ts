import { map, type Observable } from 'rxjs';
import {
  decimalTextField,
  defineRecord,
  enumValue,
  flag,
  id,
  requireList,
  time,
} from '@/network/answer/fields';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { hosts } from '@/network/request/requests';
import { type NewReminder, type Reminder, reminderTypes, type RemindUserConf } from './Reminder';

const endpoint = (path: string) => ({
  url: `${hosts().reminderHost}${path}`,
  authType: AuthType.Access,
});

const readReminder = defineRecord({
  id: id(),
  base: id(),
  quote: id(),
  type: enumValue(reminderTypes),
  value: decimalTextField(),
  repeat: flag(),
  created_at: time(),
});
const readConf: (response: unknown) => RemindUserConf = defineRecord({ push: flag(), email: flag() });

/** Leaves out alerts of unknown types, which newer versions of the app may have created. */
const hasKnownType = (reminder: ReturnType<typeof readReminder>): reminder is Reminder =>
  reminder.type !== 'unknown';

export const queryRemindList = (): Observable<Reminder[]> =>
  Network.get(endpoint('/remind/list/')).pipe(
    map((response) => requireList(response).map(readReminder).filter(hasKnownType)),
  );

/** Creates an alert. `once` prevents a second one, whereas the other changes are harmless if repeated. */
export const createRemindRequest = (reminder: NewReminder) =>
  Network.post({ ...endpoint('/remind/'), data: { ...reminder }, once: true });

/** `reminder`: id of the alert. */
export const deleteRemindRequest = (reminder: string) =>
  Network.delete$(endpoint(`/remind/${encodeURIComponent(reminder)}/`));

export const queryRemindUserConf = () => Network.get(endpoint('/remind/user_conf/')).pipe(map(readConf));

/** Changes the given settings, and returns all. */
export const updateRemindUserConf = (conf: Partial<RemindUserConf>) =>
  Network.post({ ...endpoint('/remind/user_conf/'), data: { ...conf } }).pipe(map(readConf));
