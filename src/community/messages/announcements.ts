import { map } from 'rxjs';
import type { Question } from '@/network/query/cache';
import { copyFirst } from '@/network/store/copyFirst';
import type { Message } from './message';
import { announcementListGet } from './messageRequests';
import { messagesKey } from './useUnreadCount';

const maxCount = 5;

/** The latest announcements, for the home page. */
export const latestAnnouncements = (userId: string): Question<readonly Message[]> => ({
  key: [...messagesKey, 'announcements', 'latest'],
  ask: () =>
    copyFirst(
      `home_announcements_${userId}`,
      announcementListGet({ limit: maxCount }).pipe(map(({ rows }) => rows.slice(0, maxCount))),
    ),
});
