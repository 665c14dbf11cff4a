import { map } from 'rxjs';
import type { Question } from '@/network/query/cache';
import { copyFirst } from '@/network/store/copyFirst';
import type { Message } from './message';
import { announcementListGet } from './messageRequests';
import { messagesKey } from './useUnreadCount';

const most = 5;

/** The latest news of the exchange. */
export const latestAnnouncements = (userId: string): Question<readonly Message[]> => ({
  key: [...messagesKey, 'announcements', 'latest'],
  ask: () =>
    copyFirst(
      `home_announcements_${userId}`,
      announcementListGet({ limit: most }).pipe(map(({ rows }) => rows.slice(0, most))),
    ),
});
