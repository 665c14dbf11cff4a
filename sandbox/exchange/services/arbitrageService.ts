// Simulates the service for the terms of arbitrage bots.

import type { Service } from '../../core/service';
import { quotaOf } from '../kinds/arbitrage/futuresArbitrage';
import { riskPlanMembers } from '../kinds/arbitrage/riskPlan';
import { formatMoney } from '../money';
import { authenticatedRoute, idempotent, type RequestContext } from './authenticatedRoute';

/**
 * `joined` is read on each request from the members that the join route adds to. They are looked
 * up by ledger.
 */
const planOf = ({ exchange: { ledger }, userId, origin }: RequestContext) => ({
  joined: riskPlanMembers(ledger).has(userId),
  description:
    'If the futures of one of your arbitrage bots are liquidated, the exchange pays the liquidation fee back into your spot account. Joining is free.',
  list: [
    {
      title: 'Terms',
      description: 'For arbitrage bots with USDT as margin',
      url: `${origin}/webHost/arbitrage-plan`,
    },
  ],
});

/** Limits of new arbitrage bots, and the plan that protects them against the fees of liquidations. */
export const arbitrageService: Service = {
  hosts: ['tradingBotApiHost'],
  register: (app, world) => {
    app.get(
      '/fsa/remain_invest/',
      authenticatedRoute(world, ({ query }) => {
        // An undefined quota leaves the field undefined, which JSON omits, while a quota of zero
        // is still sent as "0".
        const quota = quotaOf(query.base ?? '');
        return { remain_invest: quota === undefined ? undefined : formatMoney(quota) };
      }),
    );
    app.get('/fsa/risk_plan/', authenticatedRoute(world, planOf));
    // The action becomes part of the content stored for the request id. If the id was already used
    // for a different change, the request is therefore rejected instead of receiving that change's
    // response.
    app.post(
      '/fsa/risk_plan/join/',
      authenticatedRoute(world, (context) =>
        idempotent(context, { action: 'join risk plan' }, () => {
          riskPlanMembers(context.exchange.ledger).add(context.userId);
          return {};
        }),
      ),
    );
  },
};
