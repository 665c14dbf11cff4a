// Simulates the service for bot forms.

import { randomUUID } from 'node:crypto';
import { RejectedRequestError } from '../../account/RejectedRequestError';
import type { Service } from '../../core/service';
import { balancesStatOf } from '../balances/balancesStat';
import { formatMoney, money, parseMoney } from '../money';
import { spotFee } from '../spot/trade';
import { authenticatedRoute, idempotent, publicRoute, type RequestContext } from './authenticatedRoute';
import { listOf, runBotAction } from './botService';
import { formEstimates } from './formEstimates';

/** Value of the user's balances at the start of the day, with today's deposits and withdrawals, in dollars. */
const todayOf = ({ exchange, userId }: RequestContext) => {
  const dayStart = exchange.dayStartOf(userId);
  const { deposit_in_usd, withdraw_in_usd } = balancesStatOf(exchange, userId).today_deposit_withdraw;
  return {
    spot_init_assets: formatMoney(dayStart?.spot ?? 0n),
    fund_init_assets: formatMoney(dayStart?.bots ?? 0n),
    future_init_assets: formatMoney(dayStart?.futures ?? 0n),
    deposit: deposit_in_usd,
    withdraw: withdraw_in_usd,
  };
};

/** Closes all running bots that match the request. */
const cancelAll = (context: RequestContext) =>
  idempotent(context, { action: 'cancel_all' }, () => {
    const { exchange, userId, body } = context;
    const query = Object.fromEntries(Object.entries(body).map(([name, value]) => [name, String(value)]));
    const running = listOf({ ...context, params: {}, query: { ...query, status: 'running' } });
    for (const { id } of running) exchange.holdings.act(userId, id, 'cancel', body);
    return running.map(({ id }) => id);
  });

/** Stores the fee rate that the app assumes for a grid. The fees of the grid's trades stay the same. */
const setFeeRate = (context: RequestContext) =>
  idempotent(context, { action: 'fee_rate' }, () => {
    const { exchange, userId, body } = context;
    const rate = parseMoney(body.fee_rate);
    if (rate === undefined || rate < 0n || rate >= money(1))
      throw new RejectedRequestError(-1, 'invalid fee rate');
    Object.assign(exchange.holdings.find(userId, body.hm_order_id).request, { fee_rate: formatMoney(rate) });
    return {};
  });

/** Accepts an image for a report. */
const uploadImage = ({ body }: RequestContext) => {
  if (!String(body.image).startsWith('data:image/')) throw new RejectedRequestError(-20_003, 'not a picture');
  return { resource_id: randomUUID() };
};
/** Accepts a report to the support about one of the user's bots. */
const reportBot = ({ exchange, userId, body }: RequestContext) => {
  const { resources, contact, description } = body;
  if (!Array.isArray(resources) || !resources.length || !contact || !description)
    throw new RejectedRequestError(-1, 'incomplete report');
  // Rejects reports about bots of other users.
  exchange.holdings.find(userId, body.hm_order_id);
  return {};
};

/** Estimates for forms, actions on several bots, and reports to the support. */
export const formService: Service = {
  hosts: ['TRADE_HOST'],
  register: (app, world) => {
    for (const [path, handler] of Object.entries(formEstimates))
      app.post(`/order/${path}`, publicRoute(world, handler));

    const userRoutes: Record<string, (context: RequestContext) => unknown> = {
      // An empty response means that the user may trade.
      ask_trade_permission: () => ({}),
      query_trade_permission: () => ({}),
      query_grid_fee_rate: () => ({ fee_rate: formatMoney(spotFee.maker) }),
      update_grid_fee_rate: setFeeRate,
      recover: (context) => runBotAction(context.body.hm_order_id, 'resume', context),
      cancel_all: cancelAll,
    };
    for (const [path, handler] of Object.entries(userRoutes))
      app.post(`/order/${path}`, authenticatedRoute(world, handler));
    // Images are uploaded first.
    app.post('/feedback/resources/', { bodyLimit: 16 * 1024 * 1024 }, authenticatedRoute(world, uploadImage));
    app.post('/feedback/', authenticatedRoute(world, reportBot));
    app.get('/assets/today_init', authenticatedRoute(world, todayOf));
  },
};
