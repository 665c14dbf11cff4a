import { map, type Observable } from 'rxjs';
import {
  type Data,
  toNumberOrZero,
  toOptionalNumber,
  toPageCursor,
  toRecordList,
  toRecordOrEmpty,
  toTimestamp,
} from '@/network/answer/fields';
import { getHostConfig } from '@/network/host/HostConfigManager';
import type { ListPage } from '@/network/query/ListPage';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { announcementToMessage, isMessageType, type Message, MessageSettingType, toMessage } from './message';

interface PageQuery {
  limit?: number;
  /** `next` of the previous page. */
  page_token?: string;
}

const queryMessages = (path: string, data: Data = {}) =>
  Network.get({ url: `${getHostConfig().kolTApi}/${path}`, data, authType: AuthType.Access });

const nextOf = (response: unknown) => toPageCursor(toRecordOrEmpty(response).next_page_token);

/** Marks messages as read. Repeating the request does no harm, so it is sent without an id. */
const markRead = (path: string, data: Data) =>
  Network.post({ url: `${getHostConfig().kolTApi}/${path}`, data, authType: AuthType.Access });

/** Messages of one type, or of all types without `group`. Announcements have their own request. */
export const notificationListGet = (
  query: PageQuery & { group?: MessageSettingType },
): Observable<ListPage<Message>> =>
  queryMessages('notification_list', { ...query }).pipe(
    map((response) => ({
      rows: toRecordList(toRecordOrEmpty(response).list).map(toMessage),
      next: nextOf(response),
    })),
  );

export const announcementListGet = (query: PageQuery): Observable<ListPage<Message>> =>
  queryMessages('announcement_list', { ...query }).pipe(
    map((response) => ({
      rows: toRecordList(toRecordOrEmpty(response).list).map(
        // The time is missing if the user has never opened the list: everything is unread then.
        announcementToMessage(
          toNumberOrZero(toTimestamp(toRecordOrEmpty(response).read_announcement_timestamp)),
        ),
      ),
      next: nextOf(response),
    })),
  );

export interface MessageGroup {
  group: MessageSettingType;
  /** Undefined if the server omits it. */
  unreadCount?: number;
  latest?: Message;
}

const toMessageGroup = ({ group, unread_count, latest }: Data): MessageGroup | undefined => {
  if (!isMessageType(group)) return undefined;
  return {
    group,
    unreadCount: toOptionalNumber(unread_count),
    latest: toRecordList([latest]).map(toMessage)[0],
  };
};

export const notificationGroupGet = (): Observable<MessageGroup[]> =>
  queryMessages('notification_group').pipe(
    map((response): MessageGroup[] => {
      const { list } = toRecordOrEmpty(response);
      const groups = toRecordList(list).flatMap((record) => toMessageGroup(record) ?? []);
      const isListEmpty = Array.isArray(list) && !list.length;
      if (groups.length || isListEmpty) return groups;
      // Without readable groups, offer all types: their messages can still be requested.
      return Object.values(MessageSettingType).map((group) => ({ group }));
    }),
  );

export const notificationReadPost = (message_id: string) => markRead('notification_read', { message_id });

/** Marks all messages of a group as read, or all messages if no group is given. */
export const notificationAllReadPost = (group?: MessageSettingType) =>
  markRead('notification_all_read', group ? { group } : {});
