// Simulates the service for one-click spot orders.

import type { Service } from '../../core/service';
import { pageOf } from '../pages';
import { authenticatedRoute, type RequestContext } from './authenticatedRoute';
import { listOf, runBotAction } from './botService';
import { advisedSlippage } from './fees';

/**
 * Serves both as the first path segment of the routes below and as the `type` given to `listOf`,
 * so changing it affects both.
 */
const type = 'spot_lite';

/**
 * Builds a route handler for one status. The paths have no `:type` parameter, so `params` is
 * filled in here, and `status` comes after the spread so that a value in the request can't replace
 * it. For running orders, `pageOf` gets an infinite limit instead of the request's paging values.
 */
const ordersOf = (status: 'running' | 'finished') => (context: RequestContext) => {
  const { exchange, query } = context;
  const orders = listOf({ ...context, params: { type }, query: { ...query, status } });
  const { results, next_page_token } = pageOf(orders, status === 'running' ? { limit: Infinity } : query);
  return { results: results.map(exchange.holdings.toWire), next_page_token };
};

/** Routes of one-click spot orders, in addition to those of all bots. */
export const spotOneClickService: Service = {
  hosts: ['tradingBotApiHost'],
  register: (app, world) => {
    app.get(`/${type}/orders/all_running`, authenticatedRoute(world, ordersOf('running')));
    app.get(`/${type}/orders/history`, authenticatedRoute(world, ordersOf('finished')));
    app.get(
      `/${type}/recommend_slippage`,
      authenticatedRoute(world, () => ({ buy_slippage: advisedSlippage, sell_slippage: advisedSlippage })),
    );
    // The path has no id, so the order is named by `hm_order_id` in the body.
    app.post(
      `/${type}/edit_slippage`,
      authenticatedRoute(world, (context) => runBotAction(context.body.hm_order_id, 'slippage', context)),
    );
  },
};
