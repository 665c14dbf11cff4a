/*
 * Registers the routes of the futures account: orders, trigger orders, margin, leverage and modes.
 * Requests pass through `authenticatedRoute`, which hands each answer the signed-in user and the
 * exchange. Answers check and convert the request, then leave the change to `exchange.futures`,
 * which holds the orders, triggers and settings. Placing orders, creating triggers and moving
 * margin also run inside `once`, because a repeated request must not do them twice. The map at the
 * end assigns further registrations to the hosts that serve them.
 */
import type { FastifyInstance } from 'fastify';
import { Refusal } from '../../../account/Refusal';
import { servicesFor, type World } from '../../../core/service';
import { itemsOf } from '../../../market/wire';
import { type FuturesOrder, futuresToWire } from '../../futures/order';
import { highestLeverageOf, tiersToWire } from '../../futures/tiers';
import { functionOf, type Trigger, triggerToWire } from '../../futures/triggers';
import { readMoney } from '../../money';
import { type Asked, authenticatedRoute, once } from '../authenticatedRoute';
import { placeSpotOrder } from '../spotService';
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
  isAsked,
  listed,
  oneOf,
  pageOf,
  perpetualOf,
  readOrder,
  readTrigger,
} from './futuresRequests';
import { registerPositionBots } from './oneClickService';
import { registerTrendOrders } from './trendOrders';
import { registerTrialMoney } from './trialFunds';

/**
 * Returns the handler for one order. `isSliced` comes from the route, not from the body: true for
 * `/order/twap`, false for the plain order route.
 */
const place = (isSliced: boolean) => (asked: Asked) =>
  once(asked, asked.params, () => {
    const request = readOrder(asked);
    // Must come before placing: if this throws, no order exists yet.
    confirm(asked, [request]);
    return { id: asked.exchange.futures.place({ ...request, isSliced }).id };
  });

/**
 * Places several orders of one symbol. All are read and confirmed before the first is placed, so
 * an error in the third leaves no trace of the first two.
 */
const placeAll = (asked: Asked) =>
  once(asked, asked.params, () => {
    const { symbol, orders } = asked.body;
    // The symbol of the batch comes last and therefore replaces any symbol that a single order
    // names.
    const requests = itemsOf(orders).map((order) => readOrder(asked, { ...order, symbol }));
    // The whole batch goes into one call, so that the orders can be judged together.
    confirm(asked, requests);
    return { orders: asked.exchange.futures.placeAll(requests).map(futuresToWire) };
  });

const ownOrder = ({ exchange, userId, params }: Asked): FuturesOrder => {
  const order = exchange.futures.find(params.id ?? '');
  // An unknown id gives undefined, which never equals the user's id. Unknown orders and those of
  // other users therefore get the same refusal, and callers can use the result without checking
  // the owner again.
  if (order?.userId !== userId) throw new Refusal(-2012, 'unknown order');
  return order;
};
/**
 * Follows the same rule as `ownOrder`: the owner is checked before the trigger is handed out.
 */
const ownTrigger = ({ exchange, userId, params }: Asked): Trigger => {
  const trigger = exchange.futures.triggers.find(params.id ?? '');
  if (trigger?.userId !== userId) throw new Refusal(-2028, 'unknown trigger order');
  return trigger;
};

/**
 * One filter serves both lists: an order is in the history exactly when its status is anything but
 * "open", so no order is in both or in neither.
 */
const ordersOf = (isOpen: boolean) => (asked: Asked) => {
  const { exchange, userId } = asked;
  const orders = exchange.futures
    .of(userId)
    .filter(({ status }) => (status === 'open') === isOpen)
    .filter(isAsked(asked));
  return pageOf(asked, 'orders', orders, futuresToWire);
};

/**
 * Builds the active list or the history of trigger orders. The request's own values replace the
 * defaults below. An empty value does so too and then counts as missing, so an empty
 * `trigger_function` lifts the restriction to "NORMAL".
 */
const triggersOf = (isOpen: boolean) => (asked: Asked) => {
  const { exchange, userId } = asked;
  // Stops that guard an order or a position are left out unless the request names their kind.
  const query: Asked['query'] = {
    trigger_function: 'NORMAL',
    ...(isOpen && { state: 'SUBMITTED' }),
    ...asked.query,
  };
  /** Each filter names what it lets through; one that is missing lets all through. */
  const filters = (
    [
      ['trigger_function', functionOf],
      ['trigger_type', ({ comparison }) => comparison],
      ['state', ({ state }) => state],
      ['order_ids', ({ orderId = '' }) => orderId],
      ['position_ids', ({ positionId = '' }) => positionId],
    ] satisfies [string, (trigger: Trigger) => string][]
  ).flatMap(([name, read]) => (query[name] ? [{ names: listed(query[name]), read }] : []));
  // A trigger must pass all filters, but within one filter any of the listed names is enough. A
  // trigger without an order id reads as an empty text, so a filter for particular orders drops
  // it.
  const triggers = exchange.futures.triggers
    .of(userId)
    .filter(({ status }) => (status === 'open') === isOpen)
    .filter(isAsked(asked))
    .filter((trigger) => filters.every(({ names, read }) => names.includes(read(trigger))));
  return pageOf(asked, 'triggers', triggers, triggerToWire);
};

/**
 * Balances come from the positions, the mode from the settings. The risk figures are constants and
 * don't depend on the user's positions.
 */
const accountOf = ({ exchange, userId }: Asked) => ({
  ...exchange.positions.accountOf(userId),
  position_mode: exchange.futures.settings.of(userId).mode,
  quote_risks: [{ assets_margin_mode: 'SINGLE', multi_maint_margin: '0', multi_mode_equity: '0' }],
});

const configOf = (asked: Asked) => {
  const { exchange, userId, query } = asked;
  const { settings } = exchange.futures;
  const pair = perpetualOf(asked, query.symbol);
  return {
    symbol: pair.symbol,
    leverage: String(settings.leverageOf(userId, pair)),
    max_leverage: String(highestLeverageOf(pair)),
    isolated_mode: settings.isIsolated(userId, pair) ? 'ISOLATED' : 'CROSS',
  };
};

/**
 * `get` and `post` wrap each answer, so a route added through them can't skip the sign-in. The
 * DELETE routes have to wrap theirs themselves.
 */
const registerAccount = (app: FastifyInstance, world: World) => {
  const get = (path: string, answer: (asked: Asked) => unknown) =>
    app.get(path, authenticatedRoute(world, answer));
  const post = (path: string, answer: (asked: Asked) => unknown) =>
    app.post(path, authenticatedRoute(world, answer));

  // Shares one path between two kinds of orders: the account type "bot" goes to the spot service,
  // everything else becomes a futures order.
  post('/apis/fapi/v2/order', (asked) =>
    asked.body.accountType === 'bot' ? placeSpotOrder(asked) : place(false)(asked),
  );
  post('/order/twap', place(true));
  post('/order/batch', placeAll);
  app.delete(
    '/order/:id',
    authenticatedRoute(world, (asked) => {
      // `ownOrder` is evaluated first, so a refusal leaves the order untouched.
      asked.exchange.futures.cancel(ownOrder(asked));
      return {};
    }),
  );
  get('/orders/active', ordersOf(true));
  get('/orders/history', ordersOf(false));

  post('/smart_trigger', (asked) =>
    once(asked, asked.params, () => ({
      trigger_id: asked.exchange.futures.triggers.create(readTrigger(asked)).id,
    })),
  );
  app.delete(
    '/smart_trigger/:id',
    authenticatedRoute(world, (asked) => {
      asked.exchange.futures.triggers.cancel(ownTrigger(asked));
      return {};
    }),
  );
  get('/smart_trigger/active', triggersOf(true));
  get('/smart_trigger/history', triggersOf(false));
  registerTrendOrders(app, world);

  get('/account', accountOf);
  // Sets a flag on the account itself. Opening it again changes nothing.
  post('/account/open', ({ account }) => {
    account.hasFuturesAccount = true;
    return {};
  });
  post('/account/position_mode', ({ exchange, userId, body }) => {
    const mode = oneOf(['BUYSELL', 'OPENCLOSE'], body.position_mode, 'mode');
    exchange.futures.settings.setMode(userId, mode);
    return {};
  });
  post('/account/margin', (asked) =>
    once(asked, asked.params, () => {
      const { exchange, userId, body } = asked;
      // A missing or unreadable amount becomes 0 and is refused below.
      const amount = readMoney(body.amount) ?? 0n;
      const direction = oneOf(['in', 'out'], body.direction, 'direction');
      // The amount must be positive before it gets its sign. Otherwise -5 with "out" would turn
      // into an addition of 5.
      if (amount <= 0n) throw new Refusal(-1, 'invalid amount');
      const signed = direction === 'in' ? amount : -amount;
      // Above 0 adds margin to the position, below 0 takes it out: 20 with "out" arrives as -20.
      exchange.futures.settings.addMargin(userId, String(body.position_id), signed);
      return {};
    }),
  );

  get('/symbol_config', configOf);
  post('/symbol_config/leverage', (asked) => {
    const { exchange, userId, body } = asked;
    exchange.futures.settings.setLeverage(userId, perpetualOf(asked, body.symbol), Number(body.leverage));
    return {};
  });
  post('/symbol_config/isolated_mode', (asked) => {
    const { exchange, userId, body } = asked;
    const isIsolated = oneOf(['CROSS', 'ISOLATED'], body.isolated_mode, 'margin mode') === 'ISOLATED';
    exchange.futures.settings.setIsolated(userId, perpetualOf(asked, body.symbol), isIsolated);
    return {};
  });
  get('/leverage_config', (asked) => {
    const { exchange, query } = asked;
    // Without a symbol, the response covers all perpetual pairs, recognized by the ending of their
    // base. A single symbol also gives a list, with one element.
    const wanted = query.symbol
      ? [perpetualOf(asked, query.symbol)]
      : exchange.market.pairs.filter(({ base }) => base.endsWith('.PERP'));
    return wanted.map(tiersToWire);
  });
  // The same limits apply to all pairs, as there is only a default entry.
  get('/tpsl_config', () => ({
    sl_liqui_offset_limit: { DEFAULT: '0.001' },
    sl_liqui_warning_offset_limit: { DEFAULT: '0.005' },
  }));
  // Both get the wrapped `get`, so their routes require a signed-in user too.
  registerTrialMoney(get);
  registerPositionRecords(get);
};

/** Orders, positions and settings of the futures account, and what other hosts tell of it. */
export const futuresServices = servicesFor({
  futureApiHostV2: registerAccount,
  balanceApiHost: registerWhiteList,
  balanceApiHostV2: registerTraderAccount,
  rebateHost: registerFees,
  TRADE_HOST: registerSettlement,
  tradingBotApiHost: registerPositionBots,
  walletApiHost: registerTransfers,
});
