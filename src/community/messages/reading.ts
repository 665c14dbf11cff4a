import type { Observable } from 'rxjs';
import { openFromOutside } from '@/base/route/outside';
import { queries } from '@/network/query/queries';
import { textOf } from '@/trade_api/orders/fields';
import type { Message, MessageSettingType } from './message';
import { notificationAllReadPost, notificationReadPost } from './messageRequests';
import { messagesKey } from './useUnreadCount';

/** What can't be told stays unread. */
const countAnew = (telling: Observable<unknown>) =>
  void telling.subscribe({ next: () => void queries.refresh(messagesKey), error: () => {} });

/** Who has opened what a message tells of has read it. */
export const markMessageRead = (id: string) => countAnew(notificationReadPost(id));

/** @public */
export const markAllRead = (group?: MessageSettingType) => countAnew(notificationAllReadPost(group));

/**
 * Opens the page that a message is about.
 *
 * @public
 */
export const openMessage = ({ id, uri }: Message) => {
  markMessageRead(id);
  const page = textOf(uri?.page);
  if (page) openFromOutside(page, uri);
};
