import type { Observable } from 'rxjs';
import { openDeepLink, whenDeepLinksEnabled } from '@/base/route/deepLinks';
import { openActivity } from '@/component/link/openActivity';
import { openLazySheet } from '@/component/sheet/openLazySheet';
import { toOptionalText } from '@/network/answer/fields';
import { queries } from '@/network/query/queries';
import type { Message, MessageSettingType } from './message';
import { notificationAllReadPost, notificationReadPost } from './messageRequests';
import { messagesKey } from './useUnreadCount';

/** Sends that messages were read, then reloads the unread counts. After an error they stay unread. */
const sendAndRefreshCounts = (request: Observable<unknown>) =>
  void request.subscribe({ next: () => void queries.refresh(messagesKey), error: () => {} });

/** Call this when the user opens a message, or the page that it is about. */
export const markMessageRead = (id: string) => sendAndRefreshCounts(notificationReadPost(id));

/** Marks the messages of a group as read, or all messages without a `group`. */
export const markAllRead = (group?: MessageSettingType) =>
  sendAndRefreshCounts(notificationAllReadPost(group));

/** Opens the page of a message, or its full text if there is none. `placement`: where the message was shown, for analytics. */
export const openMessage = (message: Message, placement = 'word_messages') => {
  const { id, location, uri } = message;
  markMessageRead(id);
  // Announcements have a `location`, other messages a `uri`.
  if (location) {
    openActivity({ url: location, activityId: id, placement });
    return;
  }
  const page = toOptionalText(uri?.page);
  whenDeepLinksEnabled((pages) => {
    if (page && pages.has(page)) openDeepLink(page, uri);
    else openLazySheet(() => import('@/community/screens/messages/MessageSheet'), { message });
  });
};
