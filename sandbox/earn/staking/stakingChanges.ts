// Simulates the endpoints that change investments in earn products.

import type { FastifyInstance } from 'fastify';
import { RejectedRequestError } from '../../account/RejectedRequestError';
import type { World } from '../../core/service';
import { day, minute } from '../../core/spans';
import { formatMoney, money, parseMoney } from '../../exchange/money';
import {
  authenticatedRoute,
  idempotent,
  type RequestContext,
} from '../../exchange/services/authenticatedRoute';
import { type JsonObject, jsonObjectsIn } from '../../market/wire';
import { checkChanges } from './portfolioChanges';
import { productOf } from './products';
import type { Order } from './stakes';

/** Minimum investment for promotions, in USDT. */
export const minBonusOrder = money(50);

const toOrder = ({ product_id, amount, unique_id, repeat, unstake_id }: JsonObject): Order => ({
  product: productOf(product_id),
  amount: parseMoney(amount) ?? 0n,
  // Client id of the request.
  uniqueId: String(unique_id),
  // Renews a stake at the end of its term.
  isRepeated: repeat === true,
  // The stake to redeem.
  txid: typeof unstake_id === 'string' && unstake_id ? unstake_id : undefined,
});

/** Changes are rejected for one minute before and after midnight (UTC), while daily profits are paid. */
const isNearMidnight = (time: number) => (time + minute) % day < 2 * minute;

/** Registers a change. It is executed once for its id, and rejected around midnight. */
export const changesFor =
  (app: FastifyInstance, world: World) => (path: string, act: (context: RequestContext) => object | void) =>
    app.post(
      path,
      authenticatedRoute(world, (context) => {
        // Requests for coupons are sent as a list with one entry.
        const [body = context.body] = jsonObjectsIn(context.body);
        const change = { ...context, body };
        return idempotent(change, { path, ...context.params }, () => {
          if (isNearMidnight(context.exchange.events.now()))
            throw new RejectedRequestError(675, 'profits are being paid out');
          return act(change) ?? {};
        });
      }),
    );

/** Routes that invest, redeem, claim profit and use coupons. */
export const registerChanges = (app: FastifyInstance, world: World) => {
  const post = changesFor(app, world);
  post('/stake', ({ exchange, userId, body }) => {
    const [stake] = exchange.earn.staking.invest(userId, [toOrder(body)]);
    return { txid: stake?.txid };
  });
  post('/stake_batch', ({ exchange, userId, body }) => {
    exchange.earn.staking.invest(userId, jsonObjectsIn(body.orders).map(toOrder));
  });
  // Turns the automatic renewal of a stake on or off.
  post('/stake/:txid', ({ exchange, userId, params, body }) =>
    exchange.earn.staking.repeat(userId, params.txid, body.repeat === true),
  );
  post('/unstake', ({ exchange, userId, body }) => exchange.earn.staking.redeem(userId, [toOrder(body)]));
  // Redeems several parts of a portfolio.
  post('/unstake_batch', ({ exchange, userId, body }) => {
    const requests = jsonObjectsIn(body.unstake_requests);
    // Limits how often a portfolio can be changed within a day.
    checkChanges(exchange.earn.staking, userId, exchange.events.now());
    exchange.earn.staking.redeem(
      userId,
      requests.map((line) => toOrder({ unique_id: body.unique_id, ...line })),
    );
  });
  post('/claim_profits', ({ exchange, userId, body }) => {
    const { product, amount, uniqueId } = toOrder(body);
    exchange.earn.staking.claim(userId, product, uniqueId, amount);
  });
  // Without an amount, all profit is claimed.
  post('/claim_all_profits', ({ exchange, userId, body }) => {
    const { product, uniqueId } = toOrder(body);
    exchange.earn.staking.claim(userId, product, uniqueId);
  });
  post('/claim_all_profits_batch', ({ exchange, userId, body }) => {
    const { staking } = exchange.earn;
    const ids = Array.isArray(body.product_ids) ? body.product_ids : [];
    const productsWithProfit = ids
      .map(productOf)
      .filter((product) => staking.unclaimedOf(userId, product).all > 0n);
    if (!productsWithProfit.length) throw new RejectedRequestError(40021102, 'there is no profit');
    for (const product of productsWithProfit) staking.claim(userId, product, String(body.unique_id));
  });
  post('/bonus_coupon/use', ({ exchange, userId, body }) => {
    const { coupons } = exchange.earn;
    return [coupons.toWire(coupons.use(userId, body.txid, body.target_product_id))];
  });
  post('/activity/create_bonus_order', ({ exchange, userId, body }) => {
    const order = toOrder(body);
    if (order.amount < minBonusOrder)
      throw new RejectedRequestError(40021103, `at least ${formatMoney(minBonusOrder)}`);
    exchange.earn.staking.invest(userId, [order]);
  });
};
