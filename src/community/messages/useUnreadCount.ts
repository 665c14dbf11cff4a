import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { usePageActive } from '@/base/activity/usePageActive';
import type { ServerQuery } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { type MessageGroup, notificationGroupGet } from './messageRequests';

/** First part of the keys of all queries about messages. */
export const messagesKey = ['messages'];

/** Message groups with their unread counts. */
export const messageGroups: ServerQuery<MessageGroup[]> = {
  key: [...messagesKey, 'groups'],
  queryFn: notificationGroupGet,
};

/** Milliseconds. Browsers get no notifications, so the badge is how their users learn of a price alert. */
const pollInterval = 10_000;

/**
 * Number of unread messages. Undefined for guests, while loading, and if the server omits a count. Reloaded while the page is
 * shown.
 */
export const useUnreadCount = (): number | undefined => {
  const enabled = useAccountInfoUserId() !== undefined;
  const isActive = usePageActive();
  const { data } = useQuery({
    ...messageGroups,
    enabled: enabled && isActive,
    refetchInterval: pollInterval,
  });
  const count = data?.reduce((sum, { unreadCount }) => sum + (unreadCount ?? Number.NaN), 0);
  return Number.isNaN(count) ? undefined : count;
};
