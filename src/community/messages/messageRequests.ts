import { map, type Observable } from 'rxjs';
import type { ListPage } from '@/component/list/usePagedList';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { type Data, numberOf, recordsOf, textOf } from '@/trade_api/orders/fields';
import {
  announcementToMessage,
  isMessageKind,
  type Message,
  type MessageSettingType,
  toMessage,
} from './message';

interface PageQuery {
  limit?: number;
  /** The `next` of the page before. */
  page_token?: string;
}

const ask = (path: string, data: Data = {}) =>
  Network.get<Data>({ url: `${getHostConfig().kolTApi}/${path}`, data, authType: AuthType.Access });

/** Reading can be told again and again: it is not sent under an id. */
const tellRead = (path: string, data: Data) =>
  Network.post({ url: `${getHostConfig().kolTApi}/${path}`, data, authType: AuthType.Access });

export const notificationListGet = (
  query: PageQuery & { group?: MessageSettingType },
): Observable<ListPage<Message>> =>
  ask('notification_list', { ...query }).pipe(
    map(({ list, next_page_token }) => ({
      rows: recordsOf(list).map(toMessage),
      next: textOf(next_page_token),
    })),
  );

export const announcementListGet = (query: PageQuery): Observable<ListPage<Message>> =>
  ask('announcement_list', { ...query }).pipe(
    map(({ list, next_page_token, read_announcement_timestamp }) => ({
      rows: recordsOf(list).map(announcementToMessage(numberOf(read_announcement_timestamp))),
      next: textOf(next_page_token),
    })),
  );

export interface MessageGroup {
  group: MessageSettingType;
  unreadCount: number;
  latest?: Message;
}

export const notificationGroupGet = (): Observable<MessageGroup[]> =>
  ask('notification_group').pipe(
    map(({ list }) =>
      recordsOf(list).flatMap(({ group, unread_count, latest }) =>
        isMessageKind(group)
          ? { group, unreadCount: numberOf(unread_count), latest: recordsOf([latest]).map(toMessage)[0] }
          : [],
      ),
    ),
  );

export const notificationReadPost = (message_id: string) => tellRead('notification_read', { message_id });

/** Of one group, or of all. */
export const notificationAllReadPost = (group?: MessageSettingType) =>
  tellRead('notification_all_read', group ? { group } : {});
