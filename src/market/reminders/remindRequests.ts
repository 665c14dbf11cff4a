import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { NetworkUtils } from '@/network/request/NetworkUtils';
import type { NewReminder, Reminder, RemindUserConf } from './Reminder';

const place = (path: string) => ({
  url: `${getTradeDependencyInstance().getRunTimeHost().reminderHost}${path}`,
  authorize: true,
  withBearer: true,
});

export const queryRemindList = () => NetworkUtils.get<Reminder[]>(place('/remind/list/'));

export const createRemindRequest = (reminder: NewReminder) =>
  NetworkUtils.post<Reminder>({ ...place('/remind/'), data: { ...reminder } });

export const deleteRemindRequest = (id: string) =>
  NetworkUtils.delete<unknown>(place(`/remind/${encodeURIComponent(id)}/`));

export const queryRemindUserConf = () => NetworkUtils.get<RemindUserConf>(place('/remind/user_conf/'));

export const updateRemindUserConf = (conf: Partial<RemindUserConf>) =>
  NetworkUtils.post<RemindUserConf>({ ...place('/remind/user_conf/'), data: { ...conf } });
