// Simulates the inbox of a user.

import { oncePerWorld } from '../../core/oncePerWorld';
import { day } from '../../core/spans';
import type { RequestContext } from '../../exchange/services/authenticatedRoute';
import { announcementsOf } from './announcements';
import { eventMessagesOf } from './eventMessages';
import type { Message } from './message';
import { isDelivered } from './messageSettings';

const readStateOf = oncePerWorld(({ clock }) => ({
  /** Older messages count as read on arrival. */
  since: clock.now() - 2 * day,
  /** Read times by user and message id. */
  times: new Map<string, Map<string, number>>(),
}));

/** Time at which a user has read a message; 0 if unread. */
export const readTimeOf = ({ world, userId }: RequestContext, { id, time }: Message): number => {
  const { since, times } = readStateOf(world);
  return times.get(userId)?.get(id) ?? (time < since ? time : 0);
};

export const markAsRead = ({ world, userId, exchange }: RequestContext, ids: readonly string[]) => {
  const { times } = readStateOf(world);
  const readTimes = times.get(userId) ?? new Map<string, number>();
  for (const id of ids) if (!readTimes.has(id)) readTimes.set(id, exchange.events.now());
  times.set(userId, readTimes);
};

/** Messages of a user, the newest first. */
export const messagesOf = (context: RequestContext, group?: string): Message[] => {
  const { world, account, exchange } = context;
  const welcome: Message = {
    id: 'welcome',
    group: 'system_msg',
    title: 'Welcome to Velkor',
    content: 'With your first deposit you can begin. It takes a few minutes.',
    time: account.createTime,
    uri: { page: 'Deposit' },
  };
  return [welcome, ...announcementsOf(world), ...eventMessagesOf(context)]
    .filter((message) => (!group || message.group === group) && message.time <= exchange.events.now())
    .filter((message) => isDelivered(context, message))
    .toSorted((a, b) => b.time - a.time);
};
