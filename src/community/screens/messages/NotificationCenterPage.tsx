/*
 * Lists the groups of messages, each with its latest message and unread count, and opens a group's
 * own list when its row is pressed. Groups runs the query while the page is active, newestFirst
 * filters and sorts the result, and GroupRow draws each entry. The tools in the header need a
 * signed-in user.
 */
import { Text, View } from 'react-native';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { SignedInPage } from '@/account/views/SignedInPage';
import { usePageActive } from '@/base/activity/usePageActive';
import { navigate } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { MessageGroup } from '@/community/messages/messageRequests';
import { messageGroups } from '@/community/messages/useUnreadCount';
import { useAgeText } from '@/community/views/useAgeText';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { SettingMessageIcon } from '@/component/icon/messageIcons';
import { PagedList } from '@/component/list/PagedList';
import { useQuery } from '@/network/query/useQuery';
import { MessageTypeIcon } from './MessageTypeIcon';
import { NotificationTip } from './NotificationTip';
import { ReadAllButton } from './ReadAllButton';

/**
 * Both the latest message and the unread count can be missing. Without a message, the age is left
 * out but the empty title still takes up the space that keeps the count at the end of its line. An
 * unknown count shows no badge, just like 0; 99 is shown as a number and 100 as "99+".
 */
const GroupRow = ({ group, unreadCount, latest }: MessageGroup) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const ageText = useAgeText();
  return (
    <TouchableOpacity
      role="button"
      onPress={() => navigate('NotificationCenterDetailListPage', { group })}
      style={style.row}
    >
      <MessageTypeIcon group={group} size={40} iconSize={20} />
      <View style={style.words}>
        <View style={style.line}>
          <Text numberOfLines={2} style={style.title}>
            {st(`message_center_title_${group}`)}
          </Text>
          {latest && <Text style={style.time}>{ageText(latest.time)}</Text>}
        </View>
        <View style={style.line}>
          <Text numberOfLines={1} style={style.latest}>
            {latest?.title}
          </Text>
          {unreadCount !== undefined && unreadCount > 0 && (
            <Text aria-label={st('message_unread_count', { count: unreadCount })} style={style.count}>
              {unreadCount > 99 ? '99+' : num(unreadCount)}
            </Text>
          )}
        </View>
      </View>
    </TouchableOpacity>
  );
};

/** Groups that have messages, or may have some as their unread count is unknown. The latest comes first. */
const newestFirst = (groups: readonly MessageGroup[]) =>
  groups
    .filter(({ latest, unreadCount }) => latest || unreadCount !== 0)
    .toSorted((a, b) => (b.latest?.time ?? 0) - (a.latest?.time ?? 0));

const Groups = () => {
  const st = useStr();
  const { data, error, isFetching, refetch } = useQuery({ ...messageGroups, enabled: usePageActive() });
  // Of four groups, with messages at times 100 and 200, with no message but an unknown count, and
  // with no message and a count of 0, the list shows 200, then 100, then the unknown one, which
  // sorts as time 0. The last group is dropped.
  return (
    <PagedList
      list={{
        listData: data && newestFirst(data),
        error: error ?? undefined,
        refreshing: isFetching,
        // The wrapper keeps any argument that the list might pass from reaching refetch.
        refresh: () => refetch(),
      }}
      header={<NotificationTip />}
      emptyState={st('message_none')}
      keyExtractor={({ group }) => group}
      renderItem={({ item }) => <GroupRow {...item} />}
    />
  );
};

/** The user's messages, grouped by type. */
export default function NotificationCenterPage() {
  const st = useStr();
  const style = useStyle(styles);
  // Guests have no user id, so they see neither the read-all button nor the way to the settings.
  const isSignedIn = useAccountInfoUserId() !== undefined;
  return (
    <SignedInPage
      title={st('word_messages')}
      right={
        isSignedIn && (
          <View style={style.tools}>
            <ReadAllButton />
            <View style={style.settings}>
              <SettingMessageIcon onPress={() => navigate('NotificationCenterSettingPage')} />
            </View>
          </View>
        )
      }
    >
      <Groups />
    </SignedInPage>
  );
}

/**
 * The minimum height of a line keeps rows without a latest message as tall as the others: at least
 * 12 + 22 + 2 + 22 + 12 = 70. The count's radius is half its minimum width, which gives it round
 * ends, and hiding the overflow clips the background to them on iOS.
 */
const styles = createStyles((t) => ({
  tools: { flexDirection: 'row' },
  settings: { padding: 14 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16, paddingVertical: 12 },
  words: { flex: 1, gap: 2 },
  line: { minHeight: 22, flexDirection: 'row', alignItems: 'center', gap: 12 },
  title: { flex: 1, ...font.large, fontWeight: '600', color: t.accent },
  time: { ...font.label, color: t.secondary },
  latest: { flex: 1, ...font.body, color: t.secondary },
  count: {
    minWidth: 20,
    paddingHorizontal: 6,
    borderRadius: 10,
    overflow: 'hidden',
    ...font.label,
    fontWeight: '600',
    textAlign: 'center',
    fontVariant: ['tabular-nums'],
    color: t.bg,
    backgroundColor: t.accent,
  },
}));
