import { Refusal } from '../../../account/Refusal';
import { servicesFor } from '../../../core/service';
import { forTrader } from '../forTrader';

/** Messages that tell of others' bots. None is sent here; one that the app was opened with can be read. */
export const messageServices = servicesFor({
  kolTApi: (app, world) =>
    app.post(
      '/notification_read',
      forTrader(world, ({ body }) => {
        if (typeof body.message_id !== 'string') throw new Refusal(-1, 'which message?');
        return {};
      }),
    ),
});
