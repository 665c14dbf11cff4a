// Simulates orders at lines drawn in a chart.

import type { FastifyInstance } from 'fastify';
import { RejectedRequestError } from '../account/RejectedRequestError';
import type { World } from '../core/service';
import { minute } from '../core/spans';
import type { Trigger } from '../exchange/futures/trigger';
import { divide, formatMoney } from '../exchange/money';
import { authenticatedRoute, idempotent, type RequestContext } from '../exchange/services/authenticatedRoute';
import { pageOf, readTrigger } from './futuresRequests';

const path = '/smart_trigger/draw_line_order/';

/** Status in responses, by the trigger's `state`. Its `status` only says whether the trigger is still open. */
const statuses = {
  WAITING: 'waiting',
  SUBMITTED: 'waiting',
  TRIGGERED: 'triggered',
  CANCELED: 'canceled',
  REJECTED: 'rejected',
} as const;

/** Response record of a trigger at a drawn line, with the field names of the chart. */
const toWire =
  ({ exchange }: RequestContext) =>
  (trigger: Trigger) => {
    const { futures, priceOf } = exchange;
    const { id, pair, side, price, comparison, state, time, endTime, placedId } = trigger;
    const placedOrder = placedId ? futures.find(placedId) : undefined;
    const status = statuses[state];
    return {
      hm_order_id: id,
      base: pair.base,
      quote: pair.quote,
      side,
      status,
      strategy_status: status,
      monitor_price: formatMoney(price),
      monitor_type: comparison,
      create_time: time,
      ...(state === 'TRIGGERED' && {
        monitor_ts: endTime,
        triggered_price: formatMoney(priceOf(pair, endTime)),
        avg_price: formatMoney(placedOrder?.filled ? divide(placedOrder.cost, placedOrder.filled) : 0n),
        filled: formatMoney(placedOrder?.filled ?? 0n),
      }),
    };
  };

/** Milliseconds for which the list of open orders still contains a triggered one, which the app has to filter out. */
const visibleAfterTrigger = minute;

const listTriggers = (list: 'open' | 'ended') => (context: RequestContext) => {
  const { exchange, userId, query } = context;
  const isListed = ({ status, state, endTime = 0 }: Trigger) => {
    const isOpen = status === 'open';
    if (list === 'ended') return !isOpen;
    const isJustTriggered = state === 'TRIGGERED' && exchange.events.now() < endTime + visibleAfterTrigger;
    return isOpen || isJustTriggered;
  };
  const triggers = exchange.futures.triggers.atLines(userId).filter(isListed);
  const { page_size: limit = '20' } = query;
  return pageOf({ ...context, query: { ...query, limit } }, 'items', triggers, toWire(context));
};

const find = ({ exchange, userId }: RequestContext, id: unknown) =>
  exchange.futures.triggers.atLines(userId).find((trigger) => trigger.id === id);

/** Orders at lines that users have drawn in the chart of the website. The app lists and cancels them, but can't create any. */
export const registerTrendOrders = (app: FastifyInstance, world: World) => {
  app.post(
    path,
    authenticatedRoute(world, (context) =>
      idempotent(context, { path }, () => {
        const { monitor_type: trigger_type, monitor_price: trigger_price, side } = context.body;
        // These orders only open positions, so the request has no position side.
        const position_side = side === 'SELL' ? 'SHORT' : 'LONG';
        const body = { ...context.body, trigger_type, trigger_price, position_side };
        const request = { ...readTrigger({ ...context, body }), isAtLine: true };
        return { hm_order_id: context.exchange.futures.triggers.create(request).id };
      }),
    ),
  );
  app.delete(
    path,
    authenticatedRoute(world, (context) => {
      const trend = find(context, context.query.hm_order_id);
      if (!trend) throw new RejectedRequestError(-2028, 'unknown trend order');
      context.exchange.futures.triggers.cancel(trend);
      return {};
    }),
  );
  app.get(`${path}opening`, authenticatedRoute(world, listTriggers('open')));
  app.get(`${path}closed`, authenticatedRoute(world, listTriggers('ended')));
  app.get(
    `${path}:id`,
    authenticatedRoute(world, (context) => {
      const trend = find(context, context.params.id);
      return { items: trend ? [toWire(context)(trend)] : [] };
    }),
  );
};
