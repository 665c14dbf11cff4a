import { map, type Observable } from 'rxjs';
import type { ListPage } from '@/component/list/usePagedList';
import { cursorOf, type Data, dataOf, figureOf, recordsOf, timeOf } from '@/network/answer/fields';
import { knownEntries } from '@/network/answer/knownEntries';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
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
  Network.get({ url: `${getHostConfig().kolTApi}/${path}`, data, authType: AuthType.Access });

const nextOf = (answer: unknown) => cursorOf(dataOf(answer).next_page_token);

/** Reading can be told again and again: it is not sent under an id. */
const tellRead = (path: string, data: Data) =>
  Network.post({ url: `${getHostConfig().kolTApi}/${path}`, data, authType: AuthType.Access });

export const notificationListGet = (
  query: PageQuery & { group?: MessageSettingType },
): Observable<ListPage<Message>> =>
  ask('notification_list', { ...query }).pipe(
    map((answer) => ({
      rows: recordsOf(dataOf(answer).list).map(toMessage),
      next: nextOf(answer),
    })),
  );

export const announcementListGet = (query: PageQuery): Observable<ListPage<Message>> =>
  ask('announcement_list', { ...query }).pipe(
    map((answer) => ({
      rows: recordsOf(dataOf(answer).list).map(
        // Who has never looked has read none.
        announcementToMessage(timeOf(dataOf(answer).read_announcement_timestamp) || 0),
      ),
      next: nextOf(answer),
    })),
  );

export interface MessageGroup {
  group: MessageSettingType;
  unreadCount: number;
  latest?: Message;
}

export const notificationGroupGet = (): Observable<MessageGroup[]> =>
  ask('notification_group').pipe(
    map((answer) =>
      knownEntries(recordsOf(dataOf(answer).list), ({ group, unread_count, latest }) =>
        isMessageKind(group)
          ? { group, unreadCount: figureOf(unread_count), latest: recordsOf([latest]).map(toMessage)[0] }
          : undefined,
      ),
    ),
  );

export const notificationReadPost = (message_id: string) => tellRead('notification_read', { message_id });

/** Of one group, or of all. */
export const notificationAllReadPost = (group?: MessageSettingType) =>
  tellRead('notification_all_read', group ? { group } : {});
