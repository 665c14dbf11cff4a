// Simulates the service for price alerts.

import type { FastifyRequest } from 'fastify';
import { requireSignIn } from '../../account/requireSignIn';
import { accountOf } from '../../account/signIns';
import { fail, ok } from '../../core/envelope';
import type { Service } from '../../core/service';
import { exchangeOf } from '../../exchange/exchange';
import { type NewReminder, remindersOf } from './reminders';

/**
 * The pattern admits only unsigned decimals: "5" and "0.25" pass, while "-5", ".5" and "1e3"
 * don't. `Number(value)` therefore never yields NaN when a level is computed, and the direction
 * comes from `type` alone.
 */
const reminderBody = {
  type: 'object',
  required: ['base', 'quote', 'type', 'value', 'repeat'],
  additionalProperties: false,
  properties: {
    base: { type: 'string' },
    quote: { type: 'string' },
    type: { enum: ['price_above', 'price_below', 'rise', 'fall'] },
    // A price, or for "rise" and "fall" a percentage.
    value: { type: 'string', pattern: '^\\d+(\\.\\d+)?$' },
    repeat: { type: 'boolean' },
  },
};
/**
 * Neither field is required, so a client can change one setting without sending the other.
 */
const settingsBody = {
  type: 'object',
  additionalProperties: false,
  properties: { push: { type: 'boolean' }, email: { type: 'boolean' } },
};

const deviceBody = {
  type: 'object',
  required: ['type', 'token', 'device_id'],
  properties: {
    type: { enum: ['ios', 'android'] },
    token: { type: 'string', minLength: 1 },
    device_id: { type: 'string' },
  },
};

interface NotificationSettings {
  push: boolean;
  email: boolean;
}
/**
 * Shared by all users who have saved nothing, so it must not be mutated.
 */
const defaultSettings: NotificationSettings = { push: true, email: false };

/** Price reminders and notification settings. */
export const reminderService: Service = {
  hosts: ['reminderHost'],
  register: (app, world) => {
    const { market } = world;
    requireSignIn(app, world);
    const notificationSettings = new Map<string, NotificationSettings>();
    const userOf = ({ headers }: Pick<FastifyRequest, 'headers'>) =>
      accountOf(world, headers.authorization)?.userId ?? '';
    /** Reminders, after those that have become due were fired. */
    const reminders = () => {
      // Must run before the reminders are read or changed: a one-time reminder leaves the active
      // ones only when its event fires, so one whose level was reached could otherwise still be
      // listed or removed.
      exchangeOf(world).catchUp();
      return remindersOf(world);
    };

    app.get('/remind/list/', (request) => ok(reminders().of(userOf(request))));
    app.post<{ Body: NewReminder }>('/remind/', { schema: { body: reminderBody } }, ({ body, headers }) => {
      const pair = market.find(`${body.base}/${body.quote}`);
      return pair
        ? ok(reminders().set(userOf({ headers }), pair, body))
        : fail(404, 'This pair is not traded');
    });
    // An unknown id and another user's reminder both make `remove` return false, so the two get
    // the same answer.
    app.delete<{ Params: { id: string } }>('/remind/:id/', ({ params, headers }) =>
      reminders().remove(userOf({ headers }), params.id) ? ok({}) : fail(404, 'There is no such reminder'),
    );

    // The sandbox sends no push messages. Reminders that have fired appear among the user's messages.
    app.post('/remind/device/', { schema: { body: deviceBody } }, () => ok({}));

    const settingsOf = (userId: string) => notificationSettings.get(userId) ?? defaultSettings;
    app.get('/remind/user_conf/', (request) => ok(settingsOf(userOf(request))));
    app.post<{ Body: Partial<NotificationSettings> }>(
      '/remind/user_conf/',
      { schema: { body: settingsBody } },
      ({ body, headers }) => {
        const userId = userOf({ headers });
        // The request's fields override the current ones. For a user without stored settings, `{
        // email: true }` gives `{ push: true, email: true }`. The spread builds a new object,
        // which leaves `defaultSettings` unchanged.
        const settings = { ...settingsOf(userId), ...body };
        notificationSettings.set(userId, settings);
        return ok(settings);
      },
    );
  },
};
