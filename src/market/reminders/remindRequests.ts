import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import type { NewReminder, Reminder, RemindUserConf } from './Reminder';

const place = (path: string) => ({
  url: `${getTradeDependencyInstance().getRunTimeHost().reminderHost}${path}`,
  authType: AuthType.Access,
});

export const queryRemindList = () => Network.get<Reminder[]>(place('/remind/list/'));

export const createRemindRequest = (reminder: NewReminder) =>
  Network.post<Reminder>({ ...place('/remind/'), data: { ...reminder }, once: true });

export const deleteRemindRequest = (id: string) =>
  Network.delete$<unknown>(place(`/remind/${encodeURIComponent(id)}/`));

export const queryRemindUserConf = () => Network.get<RemindUserConf>(place('/remind/user_conf/'));

export const updateRemindUserConf = (conf: Partial<RemindUserConf>) =>
  Network.post<RemindUserConf>({ ...place('/remind/user_conf/'), data: { ...conf } });
