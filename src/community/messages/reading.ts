import type { Observable } from 'rxjs';
import { openDeepLink, whenDeepLinksEnabled } from '@/base/route/outside';
import { openActivity } from '@/component/link/openActivity';
import { openLazySheet } from '@/component/sheet/openLazySheet';
import { textOf } from '@/network/answer/fields';
import { queries } from '@/network/query/queries';
import type { Message, MessageSettingType } from './message';
import { notificationAllReadPost, notificationReadPost } from './messageRequests';
import { messagesKey } from './useUnreadCount';

/** Tells the servers what was read, and counts the unread messages anew. After a failure they stay unread. */
const countAnew = (telling: Observable<unknown>) =>
  void telling.subscribe({ next: () => void queries.refresh(messagesKey), error: () => {} });

/** Called once the user has opened a message, or the page that it is about. */
export const markMessageRead = (id: string) => countAnew(notificationReadPost(id));

export const markAllRead = (group?: MessageSettingType) => countAnew(notificationAllReadPost(group));

/** Opens what a message is about: one that leads nowhere is shown in full. `placement` tells the reports where it stood. */
export const openMessage = (message: Message, placement = 'word_messages') => {
  const { id, location, uri } = message;
  markMessageRead(id);
  if (location) {
    openActivity({ url: location, activityId: id, placement });
    return;
  }
  const page = textOf(uri?.page);
  whenDeepLinksEnabled((pages) => {
    if (page && pages.has(page)) openDeepLink(page, uri);
    else openLazySheet(() => import('@/community/screens/messages/MessageSheet'), { message }, 320);
  });
};
