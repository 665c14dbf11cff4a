import { map, type Observable } from 'rxjs';
import type { ListPage } from '@/component/list/usePagedList';
import { countOf, cursorOf, type Data, dataOf, numberOf, recordsOf, timeOf } from '@/network/answer/fields';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { announcementToMessage, isMessageKind, type Message, MessageSettingType, toMessage } from './message';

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
        announcementToMessage(numberOf(timeOf(dataOf(answer).read_announcement_timestamp))),
      ),
      next: nextOf(answer),
    })),
  );

export interface MessageGroup {
  group: MessageSettingType;
  /** Nothing where nobody says so. */
  unreadCount?: number;
  latest?: Message;
}

export const notificationGroupGet = (): Observable<MessageGroup[]> =>
  ask('notification_group').pipe(
    map((answer): MessageGroup[] => {
      const { list } = dataOf(answer);
      const groups = recordsOf(list).flatMap(({ group, unread_count, latest }) =>
        isMessageKind(group)
          ? [{ group, unreadCount: countOf(unread_count), latest: recordsOf([latest]).map(toMessage)[0] }]
          : [],
      );
      const isNone = Array.isArray(list) && !list.length;
      // Messages of each kind can be asked for all the same.
      return groups.length || isNone ? groups : Object.values(MessageSettingType).map((group) => ({ group }));
    }),
  );

export const notificationReadPost = (message_id: string) => tellRead('notification_read', { message_id });

/** Of one group, or of all. */
export const notificationAllReadPost = (group?: MessageSettingType) =>
  tellRead('notification_all_read', group ? { group } : {});
