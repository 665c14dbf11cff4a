// Creates the simulated dual investments of the demo account.

import { day } from '../../core/spans';
import type { Holding } from '../../exchange/bots/bot';
import type { Holdings } from '../../exchange/bots/holdings';
import type { ExchangeCore } from '../../exchange/core';
import { houseAccount } from '../../exchange/ledger';
import type { JsonObject } from '../../market/wire';
import { dualAutoBot } from './auto/dualAutoKind';
import { dualInvestment } from './dualKind';
import { tidalBot } from './dualLeader';
import { dualBotRequest, type DualChoice, dualPurchaseRequest } from './dualRequests';

/**
 * All times in this file are in days after the account's first day, which is 30 days ago. `DualChoice` explains the fields that
 * select a product.
 */
interface Investment extends DualChoice {
  from: number;
  /** When the payout is collected. Without it, the user hasn't collected it yet. */
  collected?: number;
}
const investments: Investment[] = [
  { from: 10, base: 'BTC', type: 'DUAL_CURRENCY', amount: '400', distance: 0.05, days: 4, collected: 18 },
  { from: 17, base: 'ETH', type: 'DUAL_BASE', amount: '0.25', distance: 0.01, days: 4, collected: 25 },
  // Ended, but not collected yet.
  { from: 24, base: 'BTC', type: 'DUAL_CURRENCY', amount: '300', distance: 0.12, days: 2 },
  { from: 25, base: 'SOL', type: 'DUAL_BASE', amount: '4', distance: 0.01, days: 2 },
  // Still running.
  { from: 28, base: 'BTC', type: 'DUAL_BASE', amount: '0.01', distance: 0.05, days: 7 },
  { from: 29, base: 'ETH', type: 'DUAL_CURRENCY', amount: '500', distance: 0.025, days: 14 },
];

interface Bot {
  from: number;
  request: (core: ExchangeCore, holdings: Holdings) => JsonObject;
  /** When the user has requested to end the bot after its current round. */
  closingRequested?: number;
  /** When the returned coins leave the account, after the bot has ended. */
  withdrawn?: number;
}
/** Minimum annual yield as a fraction, and maximum term in days. */
const yieldTerms = { target_min: '0.01', longest_period: 30 };
/** `auto/chooseOffer.ts` has the rules of each kind, such as "price_limit". */
const bots: Bot[] = [
  {
    from: 12,
    request: (core) =>
      dualBotRequest(
        core,
        { base: 'SOL', type: 'DUAL_BASE', amount: '6', distance: 0.12, days: 2 },
        'price_limit',
        yieldTerms,
      ),
    closingRequested: 13,
    withdrawn: 17,
  },
  {
    from: 20,
    request: (core) => ({
      ...dualBotRequest(
        core,
        { base: 'BTC', type: 'DUAL_CURRENCY', amount: '800', distance: 0.025, days: 1 },
        'adv_cycle_buy',
        { buy_bound_min: '0.02', change_bound_min: '0.02', longest_period: 5 },
      ),
      invest_tag: 'vipDualCoinAuto',
    }),
  },
  // A copy of the bot that `startDualLeader` has shared before.
  {
    from: 22,
    request: (core, holdings) => ({
      ...tidalBot(core, '400'),
      copy_from: holdings.allShared().find(({ kind }) => kind === dualAutoBot)?.id,
    }),
  },
  {
    from: 28,
    request: (core) =>
      dualBotRequest(
        core,
        { base: 'ETH', type: 'DUAL_CURRENCY', amount: '300', distance: 0.08, days: 7 },
        'price_limit_market_bound',
        { bound_min: '0.08', ...yieldTerms },
      ),
    closingRequested: 29,
  },
];

/** Plays the dual investments of the demo account. Deposits and payments compensate them, so its free balance doesn't change. */
export const playDemoDual = (core: ExchangeCore, holdings: Holdings, userId: string) => {
  const { events, ledger } = core;
  const start = events.now();
  const spot = `${userId}/spot`;
  const afterDays = (days: number, act: () => void) => events.at(start + days * day, act);
  const createWithDeposit = (type: string, request: JsonObject): Holding => {
    for (const [coin, amount] of holdings.terms(type, request).funds)
      ledger.move(houseAccount, spot, coin, amount, 'deposit');
    return holdings.create(userId, type, request);
  };
  const withdrawReturned = ({ returned = [] }: Holding) => {
    for (const [coin, amount] of returned) ledger.move(spot, houseAccount, coin, amount, 'payment');
  };

  for (const investment of investments)
    afterDays(investment.from, () => {
      const order = createWithDeposit(dualInvestment.type, dualPurchaseRequest(core, investment));
      if (!investment.collected) return;
      afterDays(investment.collected, () => {
        holdings.act(userId, order.id, 'collect', {});
        withdrawReturned(order);
      });
    });
  for (const { from, request, closingRequested, withdrawn } of bots)
    afterDays(from, () => {
      const bot = createWithDeposit(dualAutoBot.type, request(core, holdings));
      if (closingRequested) afterDays(closingRequested, () => holdings.act(userId, bot.id, 'cancel', {}));
      if (withdrawn) afterDays(withdrawn, () => withdrawReturned(bot));
    });
};
