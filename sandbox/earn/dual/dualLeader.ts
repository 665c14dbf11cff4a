// Creates a simulated bot for dual investments that users can copy.

import { hour } from '../../core/spans';
import type { Holdings } from '../../exchange/bots/holdings';
import type { ExchangeCore } from '../../exchange/core';
import { houseAccount } from '../../exchange/ledger';
import { money } from '../../exchange/money';
import type { JsonObject } from '../../market/wire';
import { dualAutoBot } from './auto/dualAutoKind';
import { dualBotRequest } from './dualRequests';

export const dualLeader = { userId: 'leader12', nickname: 'Noor Tidewater' };

/** Request for a bot that buys low and sells high, as used by the leader and by copies. */
export const tidalBot = (core: ExchangeCore, amount: string): JsonObject =>
  dualBotRequest(
    core,
    // The first product: its strike price is 1% away, and its term has any length.
    { base: 'BTC', type: 'DUAL_CURRENCY', amount, distance: 0.01, days: 0 },
    'adv_cycle_buy',
    {
      // Later products: minimum distances of the strike price, as fractions, and the maximum term in days.
      buy_bound_min: '0.01',
      change_bound_min: '0.01',
      longest_period: 2,
    },
  );

/** Starts a shared bot that all users can copy, eight hours after the start of the exchange's simulated past. */
export const startDualLeader = (core: ExchangeCore, holdings: Holdings) => {
  const { events, ledger } = core;
  events.at(events.now() + 8 * hour, () => {
    ledger.move(houseAccount, `${dualLeader.userId}/spot`, 'USDT', money(2500), 'deposit');
    const bot = holdings.create(dualLeader.userId, dualAutoBot.type, {
      ...tidalBot(core, '2500'),
      bot_name: 'High and low water',
    });
    const settings = { nickname: dualLeader.nickname, share_ratio: '0.1', fee_rate: '0' };
    // Any unique text can be the id of a share.
    bot.share = { id: dualLeader.userId, settings, isListed: true };
  });
};
