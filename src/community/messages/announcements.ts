import { map } from 'rxjs';
import type { ServerQuery } from '@/network/query/cache';
import { cachedThenFresh } from '@/network/store/cachedThenFresh';
import type { Message } from './message';
import { announcementListGet } from './messageRequests';
import { messagesKey } from './useUnreadCount';

const maxCount = 5;

/** The latest announcements, for the home page. */
export const latestAnnouncements = (userId: string): ServerQuery<readonly Message[]> => ({
  key: [...messagesKey, 'announcements', 'latest'],
  queryFn: () =>
    cachedThenFresh(
      // The stored response stays on the device after a sign-out, so its key contains the user's id.
      `home_announcements_${userId}`,
      announcementListGet({ limit: maxCount }).pipe(map(({ rows }) => rows.slice(0, maxCount))),
    ),
});
