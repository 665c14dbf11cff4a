// Simulates the service for the user's selection of bot figures.

import { oncePerWorld } from '../../core/oncePerWorld';
import type { Service } from '../../core/service';
import type { JsonObject } from '../../market/wire';
import { authenticatedRoute, type RequestContext } from './authenticatedRoute';

/** Error code of this host for expired tokens. */
const expired = 40101632;
const settings = oncePerWorld(() => new Map<string, JsonObject>());

const read = ({ world, userId }: RequestContext) => settings(world).get(userId) ?? {};
/** Settings that the request doesn't contain keep their value. */
const write = (context: RequestContext) => {
  const sentSettings = Object.entries(context.body).filter(([name]) => name.startsWith('bot_config_'));
  const newSettings = { ...read(context), ...Object.fromEntries(sentSettings) };
  settings(context.world).set(context.userId, newSettings);
  return newSettings;
};

/** Which figures the user has chosen for each bot type. The settings have names such as `bot_config_future_grid`. */
export const customizationService: Service = {
  hosts: ['balanceApiHostV2'],
  register: (app, world) => {
    app.get('/bot_customizations', authenticatedRoute(world, read, expired));
    app.post('/bot_customizations', authenticatedRoute(world, write, expired));
  },
};
