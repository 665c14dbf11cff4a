import { View } from 'react-native';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import type { MessageSettingType } from '@/community/messages/message';
import { markAllRead } from '@/community/messages/reading';
import { messageGroups } from '@/community/messages/useUnreadCount';
import { ClearMessageIcon } from '@/component/icon/messageIcons';
import { useQuery } from '@/network/query/useQuery';

/** Marks all messages of a group as read, or of all groups. Hidden if there are no unread ones. */
export const ReadAllButton = ({ group }: { group?: MessageSettingType }) => {
  const { data } = useQuery({ ...messageGroups, enabled: useAccountInfoUserId() !== undefined });
  const groups = group ? data?.filter((entry) => entry.group === group) : data;
  // Groups without a count may also have unread messages.
  const hasUnread = groups?.some(({ unreadCount }) => unreadCount !== 0);
  return hasUnread ? (
    <View style={{ padding: 14 }}>
      <ClearMessageIcon onClearPress={() => markAllRead(group)} />
    </View>
  ) : null;
};
