import { Refusal } from '../../account/Refusal';
import type { Service } from '../../core/service';
import { pageOf } from '../../exchange/pages';
import {
  type Asked,
  authenticatedRoute,
  optionalAuthRoute,
} from '../../exchange/services/authenticatedRoute';
import { announcementsOf } from './announcements';
import { messagesOf, read, readTimeOf } from './inbox';
import { type Message, messageGroups } from './message';
import { changeSetting, settingsOf } from './messageSettings';
import { popUpsOf, popUpSwitch } from './popUps';

const toWire = (asked: Asked, message: Message) => {
  const { id, group, title, content, time, uri } = message;
  return {
    message_id: id,
    message_type: group,
    title,
    content,
    to_user_id: asked.userId,
    ...(uri && { uri: { ...uri, messageId: id } }),
    read_timestamp: readTimeOf(asked, message),
    create_timestamp: time,
  };
};

const unreadOf = (asked: Asked, messages: readonly Message[]) =>
  messages.filter((message) => !readTimeOf(asked, message));

const list = (asked: Asked) => {
  const { results, next_page_token } = pageOf(messagesOf(asked, asked.query.group), asked.query);
  return { list: results.map((message) => toWire(asked, message)), next_page_token };
};

const groups = (asked: Asked) => {
  const all = messagesOf(asked);
  return {
    list: messageGroups.map((group) => {
      const messages = all.filter((message) => message.group === group);
      const [latest] = messages;
      return {
        group,
        unread_count: unreadOf(asked, messages).length,
        ...(latest && { latest: toWire(asked, latest) }),
      };
    }),
  };
};

const readOne = (asked: Asked) => {
  const { message_id } = asked.body;
  if (typeof message_id !== 'string') throw new Refusal(-1, 'which message?');
  read(asked, [message_id]);
  return {};
};

const readAll = (asked: Asked) => {
  const { group } = asked.body;
  const messages = messagesOf(asked, typeof group === 'string' ? group : undefined);
  read(
    asked,
    messages.map(({ id }) => id),
  );
  return {};
};

const announcements = (asked: Asked) => {
  const all = messagesOf(asked, 'announcement');
  const unread = unreadOf(asked, all);
  const oldest = unread.at(-1)?.time ?? Infinity;
  const { results, next_page_token } = pageOf(all, asked.query);
  return {
    list: results.map(({ id, title, content, time }) => ({
      content_id: id,
      title,
      content,
      summary: '',
      location: '',
      timestamp: time,
    })),
    next_page_token,
    announcement_unread_count: unread.length,
    // Up to here, all are read.
    read_announcement_timestamp: all.find(({ time }) => time < oldest)?.time ?? 0,
  };
};

/** What the exchange tells its users: one by one, all of them, and over the app. */
export const messageServices: Service[] = [
  {
    hosts: ['kolTApi'],
    register: (app, world) => {
      // Announcements are dated from here on: their first use makes them.
      announcementsOf(world);
      app.get('/notification_list', authenticatedRoute(world, list));
      app.get('/notification_group', authenticatedRoute(world, groups));
      app.post('/notification_read', authenticatedRoute(world, readOne));
      app.post('/notification_all_read', authenticatedRoute(world, readAll));
      app.get('/notification_setting', authenticatedRoute(world, settingsOf));
      app.post('/notification_setting', authenticatedRoute(world, changeSetting));
      app.get('/announcement_list', authenticatedRoute(world, announcements));
      app.get('/popup_ads', optionalAuthRoute(world, popUpsOf));
    },
  },
  popUpSwitch,
];
