// Simulates the service for bots.

import type { FastifyInstance } from 'fastify';
import { RejectedRequestError, respondInEnvelope } from '../../account/RejectedRequestError';
import type { Service, World } from '../../core/service';
import { isJsonObject, type JsonObject, jsonObjectsIn } from '../../market/wire';
import { openPaidBot } from '../../rewards/bonuses/bonuses';
import { readBot } from '../bots/botLists';
import { detailToWire } from '../bots/botRecords';
import { requirePair } from '../core';
import { type Exchange, exchangeOf } from '../exchange';
import { divide, formatMoney, money, parseMoney } from '../money';
import { pageOf } from '../pages';
import {
  authenticatedRoute,
  idempotent,
  publicRoute,
  type RequestContext,
  route,
} from './authenticatedRoute';
import { groupsOf, groupToWire, isGroupRunning } from './orderGroups';

/** The user's bots that match a request, the newest first. */
export const listOf = ({ exchange: { holdings }, userId, params, query }: RequestContext) => {
  const { hm_order_types, hm_order_type = hm_order_types, base, quote, exchange, status, copy_type } = query;
  const types = (params.type ?? hm_order_type)?.split(',').filter(Boolean);
  // Dual investment bots belong to another service, and are only included on request.
  const hasDual = query.include_dual_auto === 'true';
  return holdings
    .of(userId)
    .filter(({ kind }) => kind.isBot !== false || (hasDual && kind.type === 'dual_auto'))
    .filter(({ kind }) => !types?.length || types.includes(kind.type))
    .filter(({ kind }) => !query.exclude_order_types?.split(',').includes(kind.type))
    .filter((holding) => !status || (status === 'running') === (holding.status === 'open'))
    .filter(({ pair }) => (!base || pair.base === base) && (!quote || pair.quote === quote))
    .filter(({ pair }) => !exchange || pair.market === exchange)
    .filter(({ names }) => !copy_type || names.copy_type === copy_type)
    .toReversed();
};

/** Groups replace their bots in the list. Requests for a type, pair or group only get them with the type "order_group". */
const visibleGroupsOf = (context: RequestContext) => {
  const { params, query } = context;
  const types = params.type ?? query.hm_order_types ?? query.hm_order_type;
  const isUnfiltered = !types && !query.base && !query.group_id;
  if (!isUnfiltered && !types?.split(',').includes('order_group')) return [];
  const { status } = query;
  return groupsOf(context).filter((group) => !status || (status === 'running') === isGroupRunning(group));
};

/** A page of the user's groups, followed by the bots outside of them. */
const bots = (context: RequestContext) => {
  const { exchange, query } = context;
  const groups = visibleGroupsOf(context);
  const inGroups = new Set(groups.flatMap(({ members }) => members));
  const requestedGroup = groupsOf(context).find(({ id }) => id === query.group_id);
  const ungroupedBots = listOf(context).filter(
    (bot) => !inGroups.has(bot) && (!query.group_id || requestedGroup?.members.includes(bot)),
  );
  // Functions, so that only the rows of the requested page are converted.
  const rows = [
    ...groups.map((group) => () => groupToWire(exchange, group)),
    ...ungroupedBots.map((bot) => () => exchange.holdings.toWire(bot)),
  ];
  const { results, next_page_token } = pageOf(rows, query);
  return { results: results.map((toWire) => toWire()), next_page_token };
};

/** Number of bots by type. Counts running ones, unless the request has another `status`. */
const countsOf = (context: RequestContext) => {
  const counts = new Map<string, number>();
  for (const { kind } of listOf({ ...context, query: { status: 'running', ...context.query } }))
    counts.set(kind.type, (counts.get(kind.type) ?? 0) + 1);
  return [...counts].map(([hm_order_type, num]) => ({ hm_order_type, num }));
};

/** Starts a bot, or adds a part to a running one. A repeated request with the same id has no further effect. */
export const create = (context: RequestContext) =>
  idempotent(context, context.params, () => {
    const { exchange, userId, params } = context;
    const { holdings } = exchange;
    const open = (request: JsonObject) => {
      // The missing direction of a hedge grid is added with a create request.
      if (params.type === 'future_hedge_grid' && request.hm_order_id !== undefined) {
        holdings.act(userId, request.hm_order_id, 'append', request);
        return holdings.find(userId, request.hm_order_id);
      }
      const { copy_bot_order_id: leadingBotId, ...strategy } = request;
      if (leadingBotId === undefined) return holdings.create(userId, params.type, request);
      // The leader of a copied bot adds a strategy to it.
      const result = holdings.act(userId, leadingBotId, 'open_strategy', {
        ...strategy,
        hm_order_type: params.type,
      });
      return holdings.find(userId, isJsonObject(result) && result.hm_order_id);
    };
    // Uses a bonus if the request names one.
    const { id, status } = openPaidBot(context, open);
    return { status, hm_order_id: id };
  });

export const runBotAction = (id: unknown, action: string, context: RequestContext) =>
  idempotent(context, { id, action }, () =>
    context.exchange.holdings.act(context.userId, id, action, context.body),
  );

const ownBot = ({ exchange: { holdings }, userId, params }: RequestContext) => {
  const holding = holdings.find(userId, params.id);
  if (params.type && holding.kind.type !== params.type) throw new RejectedRequestError(-1, 'unknown order');
  return holding;
};
/** Paths such as "reduce_check" preview an action: returns "reduce". Undefined for other paths. */
const previewedAction = (lastPart = '') => /^(.+)_check$/.exec(lastPart)?.[1];
const check = (action: string, context: RequestContext) =>
  context.exchange.holdings.check(context.userId, ownBot(context).id, action, {
    ...context.query,
    ...context.body,
  });

/**
 * Handles GET requests whose path ends with a list of the bot, such as "exchange_orders", or with the preview of an action.
 * `fixedList`: name of the list for routes without the parameter ":list".
 */
const readListOrCheck =
  (fixedList = '') =>
  (context: RequestContext) => {
    const list = context.params.list ?? fixedList;
    const previewed = previewedAction(list);
    return previewed
      ? check(previewed, context)
      : readBot(context.exchange, ownBot(context), list, context.query);
  };
/** Handles POST requests whose path ends with an action, such as "reduce", or with its preview. */
const actOrCheck = (context: RequestContext) => {
  const { id, action = '' } = context.params;
  const previewed = previewedAction(action);
  return previewed ? check(previewed, context) : runBotAction(id, action, context);
};

/** Routes of both versions of the bot service. The older one has the prefix "/orders". */
const registerBots = (app: FastifyInstance, world: World, prefix: string) => {
  const addRoute = (method: 'GET' | 'POST', path: string, handler: (context: RequestContext) => unknown) =>
    route(app, method, [`${prefix}/${path}`], authenticatedRoute(world, handler));
  addRoute('POST', ':type/', create);
  addRoute('POST', ':type/check/', ({ exchange, params, body }) => {
    const { minInvestment, preview } = exchange.holdings.terms(params.type, body);
    return { min_investment: formatMoney(minInvestment), ...preview };
  });
  addRoute('GET', ':type/max_per_volume/', ({ exchange, params, query }) => ({
    per_volume: formatMoney(exchange.holdings.maxPerPart(params.type, query)),
  }));
  addRoute('GET', ':type/:id/', (context) => detailToWire(ownBot(context)));
  addRoute('GET', ':type/:id/:list/', readListOrCheck());
  addRoute('POST', ':type/:id/:action/', actOrCheck);
  app.post(
    `${prefix}/:type/trade_info/`,
    publicRoute(world, ({ exchange, params, body }) => exchange.holdings.estimate(params.type, body)),
  );
};

/** Running bots with a profit that can be withdrawn. */
const botsWithProfit = (context: RequestContext) =>
  listOf(context).flatMap((holding) => {
    const maxProfit = holding.status === 'open' ? (holding.bot.extractable?.() ?? 0n) : 0n;
    return maxProfit > 0n ? [{ holding, maxProfit }] : [];
  });

/** Grids whose profit can be withdrawn together. Arbitrage bots have a profit, too, but no `take_profit`. */
const gridsWithProfit = (context: RequestContext) =>
  botsWithProfit(context).filter(({ holding }) => holding.bot.actions?.take_profit !== undefined);

/** Withdraws the profit of the chosen grids. Skips those that no longer have any. */
const takeProfits = (context: RequestContext) =>
  idempotent(context, {}, () => {
    const { exchange, userId, body } = context;
    const selectedIds = new Set(jsonObjectsIn(body.order_list).map(({ hm_order_id }) => String(hm_order_id)));
    for (const { holding } of gridsWithProfit(context))
      if (selectedIds.has(holding.id)) exchange.holdings.act(userId, holding.id, 'take_profit', {});
    return {};
  });

export const botService: Service = {
  hosts: ['tradingBotApiHost'],
  register: (app, world) => {
    registerBots(app, world, '');
    route(app, 'GET', ['/orders/'], authenticatedRoute(world, bots));
    route(app, 'GET', ['/orders/statistical/quantity/'], authenticatedRoute(world, countsOf));
    route(
      app,
      'GET',
      ['/orders/extractable_profit/'],
      authenticatedRoute(world, (context) => ({
        records: botsWithProfit(context).map(({ holding, holding: { id, kind, pair }, maxProfit }) => ({
          hm_order_id: id,
          hm_order_type: kind.type,
          base: pair.base,
          quote: pair.quote,
          symbol: pair.symbol,
          withdraw_currency: pair.quote,
          max_amount: formatMoney(maxProfit),
          // Part of a copy's profit that its leader gets. Lower than agreed if the copy has other losses.
          share_ratio: formatMoney(
            divide(context.exchange.holdings.leadersPartOf(holding, maxProfit), maxProfit),
          ),
        })),
      })),
    );
    route(
      app,
      'GET',
      ['/orders/grid_profit/'],
      authenticatedRoute(world, (context) => ({
        results: gridsWithProfit(context).map(({ holding, maxProfit }) => {
          const bot = context.exchange.holdings.toWire(holding);
          return { ...bot, hm_order_data: { ...bot.hm_order_data, grid_profit: formatMoney(maxProfit) } };
        }),
      })),
    );
    route(app, 'POST', ['/orders/grid_profit/'], authenticatedRoute(world, takeProfits));
  },
};

/** Minimum investment of a request, and whether the request reaches it. */
export const minInvestmentOf = ({ holdings }: Exchange, type: unknown, request: JsonObject) => {
  try {
    return { minInvestment: formatMoney(holdings.terms(type, request).minInvestment), isEnough: true };
  } catch (error) {
    if (!(error instanceof RejectedRequestError) || !('min_investment' in error.data)) throw error;
    return { minInvestment: String(error.data.min_investment), isEnough: false };
  }
};

/** Unwraps a page, for routes that return a plain list. */
const rowsIn = (page: object): unknown[] =>
  'results' in page && Array.isArray(page.results) ? page.results : [];

/** Routes below "/order/" receive the number of a page as `pgno`, starting at 0, and its size as `pgnm`. */
const toTokenPage = ({ pgno = '0', pgnm = '20' }: Record<string, string>) => ({
  page_token: String(Number(pgno) * Number(pgnm)),
  limit: pgnm,
});

/** Older version of `botService`, with additional paths for the same lists and actions. */
export const olderBotService: Service = {
  hosts: ['TRADE_HOST'],
  register: (app, world) => {
    registerBots(app, world, '/orders');
    route(app, 'GET', ['/orders/', '/orders/v2/', '/orders/:type/'], authenticatedRoute(world, bots));
    route(app, 'GET', ['/orders/statistical/quantity/'], authenticatedRoute(world, countsOf));
    route(
      app,
      'GET',
      ['/orders/enhanced_aip/:id/adjust_record_list/'],
      authenticatedRoute(world, readListOrCheck('adjust_record_list')),
    );
    // A plain list of all changes, the oldest first.
    route(
      app,
      'GET',
      ['/orders/:type/:id/adjust_record_list/'],
      authenticatedRoute(world, (context) =>
        rowsIn(
          readBot(context.exchange, ownBot(context), 'adjust_record_list', { limit: 'Infinity' }),
        ).toReversed(),
      ),
    );
    route(
      app,
      'GET',
      ['/orders/:id/exchange_orders/'],
      authenticatedRoute(world, readListOrCheck('exchange_orders')),
    );
    route(
      app,
      'POST',
      ['/orders/:id/note/'],
      authenticatedRoute(world, (context) => runBotAction(context.params.id, 'note', context)),
    );

    route(
      app,
      'GET',
      ['/order/:id/exchange_orders'],
      authenticatedRoute(world, (context) =>
        rowsIn(readBot(context.exchange, ownBot(context), 'exchange_orders', toTokenPage(context.query))),
      ),
    );
    route(
      app,
      'GET',
      ['/order/basic_infos'],
      authenticatedRoute(world, (context) =>
        pageOf(listOf(context), toTokenPage(context.query)).results.map(context.exchange.holdings.toWire),
      ),
    );
    route(
      app,
      'GET',
      ['/order/order_count'],
      authenticatedRoute(world, (context) => ({ total: listOf(context).length })),
    );
    for (const action of ['cancel', 'take_profit'])
      route(
        app,
        'POST',
        [`/order/${action}`],
        authenticatedRoute(world, (context) => runBotAction(context.body.hm_order_id, action, context)),
      );

    app.post<{ Params: { type: string }; Body: JsonObject }>(
      '/order/:type/min_overweight',
      ({ params, body }) =>
        respondInEnvelope(() => ({
          min_investment: minInvestmentOf(exchangeOf(world), params.type, body).minInvestment,
        })),
    );
    app.post<{ Body: JsonObject }>('/order/grid_pro/verify_order', ({ body }) =>
      respondInEnvelope(() => {
        const exchange = exchangeOf(world);
        const { minInvestment, isEnough } = minInvestmentOf(exchange, body.hm_order_type, body);
        const pair = requirePair(exchange, body.base, String(body.quote));
        // `condition`: the price at which the bot will start.
        const price = parseMoney(body.condition) || exchange.priceOf(pair);
        return {
          result: isEnough,
          reason: isEnough ? undefined : 'INSUFFICIENT_INVEST',
          min_quote_investment: minInvestment,
          // Rounded up.
          min_base_investment: formatMoney(divide(money(minInvestment), price) + 1n),
        };
      }),
    );
  },
};
