/*
 * Shows messages page by page and highlights the unread ones. Announcements have a request of
 * their own, and all other lists use the one for notifications. A row counts as read if the loaded
 * message says so or if it was opened here, which is kept in local state. Leaving a list of
 * announcements that has unread ones marks them all as read.
 */
import { useEffect, useState } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { Message, MessageSettingType } from '@/community/messages/message';
import { announcementListGet, notificationListGet } from '@/community/messages/messageRequests';
import { markAllRead, openMessage } from '@/community/messages/reading';
import { messagesKey } from '@/community/messages/useUnreadCount';
import { useAgeText } from '@/community/views/useAgeText';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { PagedList } from '@/component/list/PagedList';
import { usePagedList } from '@/component/list/usePagedList';
import { RedDot } from '@/component/row/SettingItem';
import { getSessionNumber } from '@/network/user/userChange';

const pageSize = 20;

interface RowProps {
  message: Message;
  isRead: boolean;
  onPress: () => void;
}

const MessageRow = ({ message: { title, content, time }, isRead, onPress }: RowProps) => {
  const st = useStr();
  const style = useStyle(styles);
  const ageText = useAgeText();
  return (
    <TouchableOpacity role="button" onPress={onPress} style={style.row}>
      <View style={style.head}>
        <Text numberOfLines={2} style={[style.title, !isRead && style.unread]}>
          {title}
        </Text>
        {!isRead && (
          <View role="img" aria-label={st('message_unread')} style={style.dot}>
            <RedDot />
          </View>
        )}
      </View>
      {content !== '' && (
        <Text numberOfLines={3} style={style.content}>
          {content}
        </Text>
      )}
      <Text style={style.time}>{ageText(time)}</Text>
    </TouchableOpacity>
  );
};

/** Marks all announcements as read when the user leaves their list. Until then, new ones stay highlighted. */
const useMarkReadOnLeave = (isOn: boolean) =>
  useEffect(() => {
    // The cleanup below runs when the view is unmounted, but also when isOn changes from true to
    // false, for instance after a reload that returns no unread announcements.
    if (!isOn) return undefined;
    // Read when the effect starts, so that the cleanup can compare: if it was 4 then and is 5 on
    // leaving, nothing is marked.
    const session = getSessionNumber();
    return () => {
      // Not if the user has signed out meanwhile.
      if (session === getSessionNumber()) markAllRead('announcement');
    };
  }, [isOn]);

/** Messages of one type, or of all types, the latest first. */
export const NotificationCenterDetailListView = ({ group }: { group?: MessageSettingType }) => {
  const st = useStr();
  const showsAnnouncements = group === 'announcement';
  // The group is part of the key, which keeps the lists of different types apart.
  const list = usePagedList<Message>({
    key: [...messagesKey, 'list', group],
    queryFn: (page_token) =>
      showsAnnouncements
        ? announcementListGet({ limit: pageSize, page_token })
        : notificationListGet({ group, limit: pageSize, page_token }),
  });
  /** Shown as read immediately, as the list still contains their old state. */
  const [openedIds, setOpenedIds] = useState<ReadonlySet<string>>(new Set());
  // Looks only at what has been loaded, and is false before the first page arrives. Announcements
  // opened here still count as unread, as only the loaded state is checked.
  useMarkReadOnLeave(showsAnnouncements && Boolean(list.listData?.some(({ isRead }) => !isRead)));
  return (
    <PagedList
      list={list}
      emptyState={st('message_none')}
      extraData={openedIds}
      keyExtractor={({ id }) => id}
      renderItem={({ item }) => (
        <MessageRow
          message={item}
          isRead={item.isRead || openedIds.has(item.id)}
          onPress={() => {
            // A new set is needed, since React ignores a state update with the same object, and
            // the list notices the change through extraData. With "a" opened before, opening "b"
            // gives a set of both.
            setOpenedIds(new Set(openedIds).add(item.id));
            openMessage(item);
          }}
        />
      )}
    />
  );
};

const styles = createStyles((t) => ({
  row: {
    marginHorizontal: 16,
    paddingVertical: 16,
    gap: 4,
    borderBottomWidth: 1,
    borderBottomColor: t.divider,
  },
  head: { flexDirection: 'row', gap: 12 },
  title: { flex: 1, ...font.large, color: t.accent },
  unread: { fontWeight: '600' },
  dot: { height: 22, justifyContent: 'center' },
  content: { ...font.body, color: t.secondary },
  time: { marginTop: 4, ...font.label, color: t.secondary },
}));
