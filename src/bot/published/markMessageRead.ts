import { AuthType } from '@/network/request/AuthType';
import { askWithBody, hosts } from '@/trade_api/requests';

/** Who has opened what a message tells of has read it, however often that is said. If it can't be said, it stays unread. */
export const markMessageRead = (message_id: string) =>
  void askWithBody(
    `${hosts().kolTApi}/notification_read`,
    { message_id },
    { authType: AuthType.Access },
  ).subscribe({ error: () => undefined });
