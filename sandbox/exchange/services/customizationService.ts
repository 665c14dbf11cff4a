import type { Service } from '../../core/service';
import type { Item } from '../../market/wire';
import { oncePerWorld } from '../../user/oncePerWorld';
import { type Asked, authenticatedRoute } from './authenticatedRoute';

const expired = 40101632;
const settings = oncePerWorld(() => new Map<string, Item>());

const read = ({ world, userId }: Asked) => settings(world).get(userId) ?? {};
/** What a record does not name stays as it was. */
const write = (asked: Asked) => {
  const given = Object.entries(asked.body).filter(([name]) => name.startsWith('bot_config_'));
  const changed = { ...read(asked), ...Object.fromEntries(given) };
  settings(asked.world).set(asked.userId, changed);
  return changed;
};

/** Which figures users want to see of their bots: one record a kind, such as `bot_config_future_grid`. */
export const customizationService: Service = {
  hosts: ['balanceApiHostV2'],
  register: (app, world) => {
    app.get('/bot_customizations', authenticatedRoute(world, read, expired));
    app.post('/bot_customizations', authenticatedRoute(world, write, expired));
  },
};
