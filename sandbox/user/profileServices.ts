import { ok } from '../core/envelope';
import type { Service } from '../core/service';
import { oncePerWorld } from './oncePerWorld';
import { withUser } from './withUser';

/** API key for the account's bots. */
export const apiKeyService: Service = {
  hosts: ['manageApiHost'],
  register: (app, world) => {
    app.post(
      '/api_key/',
      withUser(world, ({ userId }) => ok({ exchange: 'velkor.v2', key_id: `bot-${userId}` })),
    );
  },
};

/** Whether users are on each list. Most lists unlock a feature, but `futures_hide_demo_mode` hides one. */
export const whiteListsOf = oncePerWorld((): Record<string, boolean> => ({
  CoinJournal: true,
  CopyBotTrial: true,
  // Early access to tokens of American stocks.
  us_token_vip_range: false,
  futures_lite_bbo_white_list: true,
  future_batch_tp_sl_white_list: true,
  futures_hide_demo_mode: false,
  prediction_market: true,
  pay_card_vip_white_list: true,
}));

/** Features that are available to some users only. */
export const whiteListService: Service = {
  hosts: ['accountHost'],
  register: (app, world) => {
    app.get(
      '/user/app_white_lists',
      withUser(world, () => ok(whiteListsOf(world))),
    );
  },
};

/** Sandbox switch that changes white lists: `{ "futures_hide_demo_mode": true }`. */
export const whiteListSwitch: Service = {
  hosts: ['sandbox'],
  register: (app, world) => {
    app.post<{ Body: Record<string, boolean> }>(
      '/user/white_lists',
      { schema: { body: { type: 'object', additionalProperties: { type: 'boolean' } } } },
      ({ body }) => Object.assign(whiteListsOf(world), body),
    );
  },
};

const defaultAvatar = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 96 96">
<rect width="96" height="96" fill="#dfe3eb"/><circle cx="48" cy="38" r="16" fill="#9aa0aa"/>
<path d="M16 88a32 26 0 0 1 64 0z" fill="#9aa0aa"/></svg>`;

/** Picture for users without an avatar. */
export const avatarService: Service = {
  hosts: ['avatarHost'],
  register: (app) => {
    app.get('/default/avatar.svg', (_request, reply) => reply.type('image/svg+xml').send(defaultAvatar));
  },
};
