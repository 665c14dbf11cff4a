// Simulates the service for the futures account.

import type { FastifyInstance } from 'fastify';
import { RejectedRequestError } from '../account/RejectedRequestError';
import { servicesFor, type World } from '../core/service';
import { type FuturesOrder, futuresToWire } from '../exchange/futures/order';
import { highestLeverageOf, tiersToWire } from '../exchange/futures/tiers';
import { functionOf, type Trigger, triggerToWire } from '../exchange/futures/trigger';
import { parseMoney } from '../exchange/money';
import { authenticatedRoute, idempotent, type RequestContext } from '../exchange/services/authenticatedRoute';
import { placeSpotOrder } from '../exchange/services/spotService';
import { jsonObjectsIn } from '../market/wire';
import {
  registerFees,
  registerSettlement,
  registerTraderAccount,
  registerTransfers,
  registerWhiteList,
} from './futuresElsewhere';
import { registerPositionRecords } from './futuresRecords';
import {
  confirm,
  matchesQueryPair,
  pageOf,
  perpetualOf,
  readOrder,
  readTrigger,
  requireOneOf,
  splitNames,
} from './futuresRequests';
import { registerPositionBots } from './oneClickService';
import { registerTrendOrders } from './trendOrders';
import { registerTrialMoney } from './trialFunds';

/** `isSliced`: the order is executed in several parts over time. */
const placeOrder = (isSliced: boolean) => (context: RequestContext) =>
  // Executes each request id only once. `{}`: the body describes the order completely.
  idempotent(context, {}, () => {
    // Parsing runs inside the callback, so it belongs to the work that is done once per request
    // id. An error thrown here or by the confirmation below leaves before anything is placed.
    const request = readOrder(context);
    // Rejects large orders until the user has confirmed them.
    confirm(context, [request]);
    // The flag is added after parsing, so sliced and ordinary orders share the same reading and
    // confirmation. Only the id is returned here, while a batch returns the complete orders.
    return { id: context.exchange.futures.place({ ...request, isSliced }).id };
  });

/**
 * Places several orders in one pair under a single request id, so a repeated batch counts as one
 * request and not as one per order.
 */
const placeOrders = (context: RequestContext) =>
  idempotent(context, {}, () => {
    const { symbol, orders } = context.body;
    // The pair is given once for the whole batch. It is spread last, so it also replaces a
    // `symbol` inside a single order.
    const requests = jsonObjectsIn(orders).map((order) => readOrder(context, { ...order, symbol }));
    // Checks the whole list before the first order is placed, so a rejection can't leave half of a
    // batch behind.
    confirm(context, requests);
    return { orders: context.exchange.futures.placeAll(requests).map(futuresToWire) };
  });

/**
 * Finds the order named in the path for the signed-in user. An id that isn't found yields
 * `undefined`, which differs from `userId` too, so unknown orders and those of other users end in
 * the same error.
 */
const ownOrder = ({ exchange, userId, params }: RequestContext): FuturesOrder => {
  const order = exchange.futures.find(params.id ?? '');
  if (order?.userId !== userId) throw new RejectedRequestError(-2012, 'unknown order');
  return order;
};
/**
 * Works like `ownOrder`, but searches the triggers, and reports its own error code.
 */
const ownTrigger = ({ exchange, userId, params }: RequestContext): Trigger => {
  const trigger = exchange.futures.triggers.find(params.id ?? '');
  if (trigger?.userId !== userId) throw new RejectedRequestError(-2028, 'unknown trigger order');
  return trigger;
};

/**
 * Builds the handler for either list. Every status other than `open` counts as history, such as
 * `canceled` or `closed`, so an order is in exactly one of the two lists.
 */
const ordersOf = (isOpen: boolean) => (context: RequestContext) => {
  const { exchange, userId } = context;
  const orders = exchange.futures
    .of(userId)
    .filter(({ status }) => (status === 'open') === isOpen)
    .filter(matchesQueryPair(context));
  // Paging comes after the filters, so `limit` counts only matching orders. With five open orders
  // and `limit=3`, the first page has three, and its cursor leads to the other two.
  return pageOf(context, 'orders', orders, futuresToWire);
};

/**
 * Builds the handler for open or past triggers. Parameters of the request replace the defaults
 * below, so `trigger_function=ORDER,POSITION` lists stops instead of normal triggers. The history
 * has no default for `state`.
 */
const triggersOf = (isOpen: boolean) => (context: RequestContext) => {
  const { exchange, userId } = context;
  // By default, leaves out stops of orders and positions, and trailing stops that wait for their activation price.
  const query: RequestContext['query'] = {
    trigger_function: 'NORMAL',
    ...(isOpen && { state: 'SUBMITTED' }),
    ...context.query,
  };
  /** Query parameters with a list of accepted values, and the value of a trigger that must be in it. Missing ones accept all. */
  const filters = (
    [
      ['trigger_function', functionOf],
      ['trigger_type', ({ comparison }) => comparison],
      ['state', ({ state }) => state],
      ['order_ids', ({ orderId = '' }) => orderId],
      ['position_ids', ({ positionId = '' }) => positionId],
    ] satisfies [string, (trigger: Trigger) => string][]
  ).flatMap(([name, read]) => (query[name] ? [{ names: splitNames(query[name]), read }] : []));
  // Values within one parameter are alternatives, but different parameters must all match. With
  // `trigger_function=ORDER,POSITION` and `position_ids`, a trigger needs one of the two functions
  // and one of the positions.
  const triggers = exchange.futures.triggers
    .of(userId)
    .filter(({ status }) => (status === 'open') === isOpen)
    .filter(matchesQueryPair(context))
    .filter((trigger) => filters.every(({ names, read }) => names.includes(read(trigger))));
  return pageOf(context, 'triggers', triggers, triggerToWire);
};

/**
 * Combines the account from the positions with the mode from the settings, which
 * `/account/position_mode` changes.
 */
const accountOf = ({ exchange, userId }: RequestContext) => ({
  ...exchange.positions.accountOf(userId),
  position_mode: exchange.futures.settings.of(userId).mode,
  // Each coin is the margin of its own positions. The sandbox doesn't have the mode in which all coins are margin ("MULTI").
  quote_risks: [{ assets_margin_mode: 'SINGLE', multi_maint_margin: '0', multi_mode_equity: '0' }],
});

/**
 * Reads back what the two `symbol_config` POST routes store for the user and pair. Leverage is a
 * number in the settings, but text in the response: 5 becomes "5".
 */
const configOf = (context: RequestContext) => {
  const { exchange, userId, query } = context;
  const { settings } = exchange.futures;
  const pair = perpetualOf(context, query.symbol);
  return {
    symbol: pair.symbol,
    leverage: String(settings.leverageOf(userId, pair)),
    max_leverage: String(highestLeverageOf(pair)),
    isolated_mode: settings.isIsolated(userId, pair) ? 'ISOLATED' : 'CROSS',
  };
};

const registerFuturesRoutes = (app: FastifyInstance, world: World) => {
  const get = (path: string, handler: (context: RequestContext) => unknown) =>
    app.get(path, authenticatedRoute(world, handler));
  const post = (path: string, handler: (context: RequestContext) => unknown) =>
    app.post(path, authenticatedRoute(world, handler));

  // One path serves both accounts. Any `accountType` other than "bot", even a missing one, leads
  // to the futures account.
  post('/apis/fapi/v2/order', (context) =>
    // "bot" is the spot account.
    context.body.accountType === 'bot' ? placeSpotOrder(context) : placeOrder(false)(context),
  );
  post('/order/twap', placeOrder(true));
  post('/order/batch', placeOrders);
  app.delete(
    '/order/:id',
    authenticatedRoute(world, (context) => {
      // `ownOrder` throws before `cancel` is reached, so a user can't cancel the order of another.
      context.exchange.futures.cancel(ownOrder(context));
      return {};
    }),
  );
  get('/orders/active', ordersOf(true));
  get('/orders/history', ordersOf(false));

  // Creating is tied to the request id, so that sending the same request again doesn't add a
  // second stop.
  post('/smart_trigger', (context) =>
    idempotent(context, {}, () => ({
      trigger_id: context.exchange.futures.triggers.create(readTrigger(context)).id,
    })),
  );
  app.delete(
    '/smart_trigger/:id',
    authenticatedRoute(world, (context) => {
      context.exchange.futures.triggers.cancel(ownTrigger(context));
      return {};
    }),
  );
  get('/smart_trigger/active', triggersOf(true));
  get('/smart_trigger/history', triggersOf(false));
  registerTrendOrders(app, world);

  get('/account', accountOf);
  // Only sets a flag, so repeating the request changes nothing. The token for this account is
  // missing until then.
  post('/account/open', ({ account }) => {
    account.hasFuturesAccount = true;
    return {};
  });
  post('/account/position_mode', ({ exchange, userId, body }) => {
    // One-way mode and hedge mode.
    const mode = requireOneOf(['BUYSELL', 'OPENCLOSE'], body.position_mode, 'mode');
    exchange.futures.settings.setMode(userId, mode);
    return {};
  });
  // The amount is a change, not a new total, so the request id matters: without it, adding 50
  // twice by a resend would add 100.
  post('/account/margin', (context) =>
    idempotent(context, {}, () => {
      const { exchange, userId, body } = context;
      const amount = parseMoney(body.amount) ?? 0n;
      const direction = requireOneOf(['in', 'out'], body.direction, 'direction');
      // Only `direction` may decide the sign. A negative amount would reverse it: "out" with -50
      // would add 50. Unreadable amounts became 0 above and are rejected here as well.
      if (amount <= 0n) throw new RejectedRequestError(-1, 'invalid amount');
      const signedAmount = direction === 'in' ? amount : -amount;
      exchange.futures.settings.addMargin(userId, String(body.position_id), signedAmount);
      return {};
    }),
  );

  get('/symbol_config', configOf);
  // Sets a value instead of adding to one, so it needs no protection against repetition. Open
  // positions in the pair show the new leverage, too.
  post('/symbol_config/leverage', (context) => {
    const { exchange, userId, body } = context;
    exchange.futures.settings.setLeverage(userId, perpetualOf(context, body.symbol), Number(body.leverage));
    return {};
  });
  post('/symbol_config/isolated_mode', (context) => {
    const { exchange, userId, body } = context;
    const isIsolated = requireOneOf(['CROSS', 'ISOLATED'], body.isolated_mode, 'margin mode') === 'ISOLATED';
    exchange.futures.settings.setIsolated(userId, perpetualOf(context, body.symbol), isIsolated);
    return {};
  });
  get('/leverage_config', (context) => {
    const { exchange, query } = context;
    // Without a symbol, returns the tiers of all perpetual pairs. A single pair is also wrapped in
    // a list, so the response has the same shape in both cases.
    const requestedPairs = query.symbol
      ? [perpetualOf(context, query.symbol)]
      : exchange.market.pairs.filter(({ base }) => base.endsWith('.PERP'));
    return requestedPairs.map(tiersToWire);
  });
  // Stop-losses closer to the liquidation price are rejected, or show a warning. 0.001 is 0.1%.
  get('/tpsl_config', () => ({
    sl_liqui_offset_limit: { DEFAULT: '0.001' },
    sl_liqui_warning_offset_limit: { DEFAULT: '0.005' },
  }));
  // These receive `get` instead of `app`, so their routes join this host with the same
  // authentication.
  registerTrialMoney(get);
  registerPositionRecords(get);
};

/** Orders, positions and settings of the futures account, and related routes of other hosts. */
export const futuresServices = servicesFor({
  futureApiHostV2: registerFuturesRoutes,
  balanceApiHost: registerWhiteList,
  balanceApiHostV2: registerTraderAccount,
  rebateHost: registerFees,
  TRADE_HOST: registerSettlement,
  tradingBotApiHost: registerPositionBots,
  walletApiHost: registerTransfers,
});
