/*
 * Keeps price reminders and notification settings in memory and serves them to signed-in users.
 * Both live in variables inside `register`, so all requests to the app share them, and a new
 * registration begins with an empty list and the default settings. Schemas describe the bodies,
 * which lets the handlers use the fields without checking their types.
 */
import { requireSignIn } from '../user/requireSignIn';
import { fail, ok } from '../core/envelope';
import type { Service } from '../core/service';

interface NewReminder {
  base: string;
  quote: string;
  type: string;
  value: string;
  repeat: boolean;
}

/**
 * `value` is an unsigned decimal number as text: "12" and "0.5" match, "-1", ".5" and "1e3" don't.
 */
const reminderBody = {
  type: 'object',
  required: ['base', 'quote', 'type', 'value', 'repeat'],
  additionalProperties: false,
  properties: {
    base: { type: 'string' },
    quote: { type: 'string' },
    type: { enum: ['price_above', 'price_below', 'rise', 'fall'] },
    value: { type: 'string', pattern: '^\\d+(\\.\\d+)?$' },
    repeat: { type: 'boolean' },
  },
};
const confBody = {
  type: 'object',
  additionalProperties: false,
  properties: { push: { type: 'boolean' }, email: { type: 'boolean' } },
};

/**
 * Unlike the two bodies above, this one doesn't exclude other fields.
 */
const deviceBody = {
  type: 'object',
  required: ['type', 'token', 'device_id'],
  properties: {
    type: { enum: ['ios', 'android'] },
    token: { type: 'string', minLength: 1 },
    device_id: { type: 'string' },
  },
};

/** The account's price reminders, the newest first, and how it wants to be told. */
export const reminderService: Service = {
  hosts: ['reminderHost'],
  register: (app, world) => {
    const { clock, market } = world;
    requireSignIn(app, world);
    let reminders: (NewReminder & { id: string; created_at: number })[] = [];
    let conf = { push: true, email: false };
    let lastId = 0;

    app.get('/remind/list/', () => ok(reminders));
    app.post<{ Body: NewReminder }>('/remind/', { schema: { body: reminderBody } }, ({ body }) => {
      if (!market.find(`${body.base}/${body.quote}`)) return fail(404, 'This pair is not traded');
      // The counter never goes back, so the id of a deleted reminder isn't given out again.
      lastId += 1;
      const reminder = { ...body, id: String(lastId), created_at: clock.now() };
      reminders = [reminder, ...reminders];
      return ok(reminder);
    });
    app.delete<{ Params: { id: string } }>('/remind/:id/', ({ params }) => {
      const left = reminders.filter(({ id }) => id !== params.id);
      // An unchanged length means that no reminder had this id.
      if (left.length === reminders.length) return fail(404, 'There is no such reminder');
      reminders = left;
      return ok({});
    });

    // Nothing is ever sent to a phone from here.
    app.post('/remind/device/', { schema: { body: deviceBody } }, () => ok({}));

    app.get('/remind/user_conf/', () => ok(conf));
    app.post<{ Body: Partial<typeof conf> }>(
      '/remind/user_conf/',
      { schema: { body: confBody } },
      ({ body }) => {
        // Fields that are left out keep their value: `{ push: false }` doesn't touch `email`.
        conf = { ...conf, ...body };
        return ok(conf);
      },
    );
  },
};
