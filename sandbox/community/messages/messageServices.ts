// Simulates the services for messages and pop-ups.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import type { Service } from '../../core/service';
import { pageOf } from '../../exchange/pages';
import {
  authenticatedRoute,
  optionalAuthRoute,
  type RequestContext,
} from '../../exchange/services/authenticatedRoute';
import { announcementsOf } from './announcements';
import { markAsRead, messagesOf, readTimeOf } from './inbox';
import { type Message, messageGroups } from './message';
import { changeSetting, settingsOf } from './messageSettings';
import { popUpsOf, popUpSwitch } from './popUps';

/**
 * Answers the app's requests for messages, read marks, settings and pop-ups. The handlers that
 * list messages or mark all as read get them from `messagesOf`, which has already left out
 * undelivered ones and put the newest first. `groups` and `announcements` depend on that order.
 * Read times are kept in the inbox, and this code looks them up whenever it counts unread messages
 * or converts a message for the app.
 */
const toWire = (context: RequestContext, message: Message) => {
  const { id, group, title, content, time, uri } = message;
  return {
    message_id: id,
    message_type: group,
    title,
    content,
    to_user_id: context.userId,
    ...(uri && { uri: { ...uri, messageId: id } }),
    read_timestamp: readTimeOf(context, message),
    create_timestamp: time,
  };
};

/**
 * A read time of 0 means unread.
 */
const unreadOf = (context: RequestContext, messages: readonly Message[]) =>
  messages.filter((message) => !readTimeOf(context, message));

/**
 * Takes the page first, so read times are looked up only for the messages on it.
 */
const list = (context: RequestContext) => {
  const { results, next_page_token } = pageOf(messagesOf(context, context.query.group), context.query);
  return { list: results.map((message) => toWire(context, message)), next_page_token };
};

const groups = (context: RequestContext) => {
  const allMessages = messagesOf(context);
  return {
    list: messageGroups.map((group) => {
      // The inbox is built once and then split. The first message of a group is its newest; an
      // empty group has the count 0 and no `latest`.
      const messages = allMessages.filter((message) => message.group === group);
      const [latest] = messages;
      return {
        group,
        unread_count: unreadOf(context, messages).length,
        ...(latest && { latest: toWire(context, latest) }),
      };
    }),
  };
};

const readOne = (context: RequestContext) => {
  const { message_id } = context.body;
  if (typeof message_id !== 'string') throw new RejectedRequestError(-1, 'which message?');
  markAsRead(context, [message_id]);
  return {};
};

const readAll = (context: RequestContext) => {
  const { group } = context.body;
  // Without a group in the body, the messages of all groups are marked.
  const messages = messagesOf(context, typeof group === 'string' ? group : undefined);
  // Messages marked earlier keep their first read time.
  markAsRead(
    context,
    messages.map(({ id }) => id),
  );
  return {};
};

const announcements = (context: RequestContext) => {
  // The newest first.
  const allMessages = messagesOf(context, 'announcement');
  const unread = unreadOf(context, allMessages);
  // With announcements at 40, 30, 20 and 10, of which only 20 is unread, the app gets 10 as the
  // read time, although 40 and 30 are read too. If none is unread, `Infinity` lets the newest time
  // through; if all are, the result is 0.
  const oldestUnreadTime = unread.at(-1)?.time ?? Infinity;
  // Only the list is paged: the unread count and the read time cover all announcements.
  const { results, next_page_token } = pageOf(allMessages, context.query);
  return {
    list: results.map(({ id, title, content, time }) => ({
      content_id: id,
      title,
      content,
      // As these two are empty, the app opens `content` in a sheet instead of a web page.
      summary: '',
      location: '',
      timestamp: time,
    })),
    next_page_token,
    announcement_unread_count: unread.length,
    // All announcements up to this time are read.
    read_announcement_timestamp: allMessages.find(({ time }) => time < oldestUnreadTime)?.time ?? 0,
  };
};

/** Messages to single users, announcements to all, and pop-ups. */
export const messageServices: Service[] = [
  {
    hosts: ['kolTApi'],
    register: (app, world) => {
      // Creates the announcements now, because their times are relative to the start.
      announcementsOf(world);
      app.get('/notification_list', authenticatedRoute(world, list));
      app.get('/notification_group', authenticatedRoute(world, groups));
      app.post('/notification_read', authenticatedRoute(world, readOne));
      app.post('/notification_all_read', authenticatedRoute(world, readAll));
      app.get('/notification_setting', authenticatedRoute(world, settingsOf));
      app.post('/notification_setting', authenticatedRoute(world, changeSetting));
      app.get('/announcement_list', authenticatedRoute(world, announcements));
      // Pop-ups don't depend on a user, so this route also works without one.
      app.get('/popup_ads', optionalAuthRoute(world, popUpsOf));
    },
  },
  // Controls the sandbox: the real servers don't have it.
  popUpSwitch,
];
