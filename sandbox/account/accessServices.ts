// Simulates the services for API keys and white lists.

import { ok } from '../core/envelope';
import { oncePerWorld } from '../core/oncePerWorld';
import type { Service } from '../core/service';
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
