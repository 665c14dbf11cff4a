import CheckCheck from 'lucide-react-native/icons/check-check';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { PagedList } from '@/component/list/PagedList';
import { usePagedList } from '@/component/list/usePagedList';
import { PageHeader } from '@/component/view/PageHeader';
import { useDateFormatter } from '@/network/date/DateFormatter';
import type { Message } from '../../messages/message';
import { notificationListGet } from '../../messages/messageRequests';
import { markAllRead, openMessage } from '../../messages/reading';
import { messagesKey, useUnreadCount } from '../../messages/useUnreadCount';

const pageSize = 20;

const MessageRow = ({ message }: { message: Message }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { month_minute } = useDateFormatter();
  const { title, content, time, isRead } = message;
  return (
    <TouchableOpacity onPress={() => openMessage(message)} style={style.row}>
      <View style={style.head}>
        {!isRead && <View role="img" aria-label={st('messages_unread')} style={style.dot} />}
        <Text numberOfLines={2} style={[style.title, isRead && style.read]}>
          {title}
        </Text>
        <Text style={style.time}>{month_minute(time)}</Text>
      </View>
      {content !== '' && (
        <Text numberOfLines={3} style={style.content}>
          {content}
        </Text>
      )}
    </TouchableOpacity>
  );
};

/** What the exchange has told the user, the latest first. */
export default function NotificationCenterDetailListPage() {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  const hasUnread = Boolean(useUnreadCount());
  const list = usePagedList<Message>({
    key: [...messagesKey, 'list'],
    ask: (page_token) => notificationListGet({ limit: pageSize, page_token }),
  });
  const readAll = (
    <TouchableOpacity aria-label={st('messages_read_all')} onPress={() => markAllRead()} style={style.tool}>
      <CheckCheck size={24} color={accent} />
    </TouchableOpacity>
  );
  return (
    <View style={style.page}>
      <PageHeader title={st('messages_title')} end={hasUnread ? readAll : undefined} />
      <PagedList
        list={list}
        none={st('messages_none')}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => <MessageRow message={item} />}
      />
    </View>
  );
}

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  tool: { width: 48, height: 48, alignItems: 'center', justifyContent: 'center' },
  row: {
    paddingVertical: 16,
    marginHorizontal: 16,
    gap: 4,
    borderBottomWidth: 1,
    borderBottomColor: t.divider,
  },
  head: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  dot: { width: 8, height: 8, borderRadius: 4, backgroundColor: t.error },
  title: { flex: 1, fontSize: 16, lineHeight: 22, fontWeight: '600', color: t.accent },
  read: { fontWeight: '400' },
  time: { fontSize: 12, lineHeight: 16, color: t.secondary },
  content: { fontSize: 14, lineHeight: 20, color: t.secondary },
}));
