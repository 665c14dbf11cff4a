import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { usePageActive } from '@/base/activity/usePageActive';
import type { Question } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { type MessageGroup, notificationGroupGet } from './messageRequests';

/** All that is known of the user's messages begins with it. */
export const messagesKey = ['messages'];

/** What there is to read, by group. */
export const messageGroups: Question<MessageGroup[]> = {
  key: [...messagesKey, 'groups'],
  ask: notificationGroupGet,
};

/** How many messages the user has not read; nothing for guests, and until it is known. Asked each time the page comes up. */
export const useUnreadCount = (): number | undefined => {
  const enabled = useAccountInfoUserId() !== undefined;
  const isActive = usePageActive();
  const { data } = useQuery({ ...messageGroups, enabled: enabled && isActive });
  const count = data?.reduce((sum, { unreadCount }) => sum + (unreadCount ?? Number.NaN), 0);
  return Number.isNaN(count) ? undefined : count;
};
