import type { FastifyInstance } from 'fastify';
import { orRefuse, Refusal } from '../../account/Refusal';
import { openPaidBot } from '../../bonuses/bonuses';
import type { Service, World } from '../../core/service';
import { isItem, type Item, itemsOf } from '../../market/wire';
import { detailToWire, readBot } from '../bots/botRecords';
import { pairIn } from '../core';
import { type Exchange, exchangeOf } from '../exchange';
import { money, over, readMoney, textOf } from '../money';
import { pageOf } from '../pages';
import { type Asked, authenticatedRoute, once, publicRoute, route } from './authenticatedRoute';
import { groupsOf, groupToWire, isGroupRunning } from './orderGroups';

/** The user's bots, the newest first, as a list asks for them. */
export const listOf = ({ exchange: { holdings }, userId, params, query }: Asked) => {
  const { hm_order_types, hm_order_type = hm_order_types, base, quote, exchange, status, copy_type } = query;
  const types = (params.type ?? hm_order_type)?.split(',').filter(Boolean);
  // Dual investment bots belong to another service: a list of all bots holds them only if the request says so.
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

/** Groups stand in the list for their bots, unless it is about one sort of bots. */
const shownGroupsOf = (asked: Asked) => {
  const { params, query } = asked;
  const types = params.type ?? query.hm_order_types ?? query.hm_order_type;
  const isAboutAll = !types && !query.base && !query.group_id;
  if (!isAboutAll && !types?.split(',').includes('order_group')) return [];
  const { status } = query;
  return groupsOf(asked).filter((group) => !status || (status === 'running') === isGroupRunning(group));
};

const bots = (asked: Asked) => {
  const { exchange, query } = asked;
  const groups = shownGroupsOf(asked);
  const inGroups = new Set(groups.flatMap(({ members }) => members));
  const wanted = groupsOf(asked).find(({ id }) => id === query.group_id);
  const single = listOf(asked).filter(
    (bot) => !inGroups.has(bot) && (!query.group_id || wanted?.members.includes(bot)),
  );
  const rows = [
    ...groups.map((group) => () => groupToWire(exchange, group)),
    ...single.map((bot) => () => exchange.holdings.toWire(bot)),
  ];
  const { results, next_page_token } = pageOf(rows, query);
  return { results: results.map((toWire) => toWire()), next_page_token };
};

/** How many bots of each kind are running. */
const countsOf = (asked: Asked) => {
  const counts = new Map<string, number>();
  for (const { kind } of listOf({ ...asked, query: { status: 'running', ...asked.query } }))
    counts.set(kind.type, (counts.get(kind.type) ?? 0) + 1);
  return [...counts].map(([hm_order_type, num]) => ({ hm_order_type, num }));
};

export const create = (asked: Asked) =>
  once(asked, asked.params, () => {
    const { exchange, userId, params } = asked;
    const { holdings } = exchange;
    const open = (request: Item) => {
      // A hedge that lacks a grid gets it like a new bot.
      if (params.type === 'future_hedge_grid' && request.hm_order_id !== undefined) {
        holdings.act(userId, request.hm_order_id, 'append', request);
        return holdings.find(userId, request.hm_order_id);
      }
      const { copy_bot_order_id: leading, ...strategy } = request;
      if (leading === undefined) return holdings.create(userId, params.type, request);
      const opened = holdings.act(userId, leading, 'open_strategy', {
        ...strategy,
        hm_order_type: params.type,
      });
      return holdings.find(userId, isItem(opened) && opened.hm_order_id);
    };
    const { id, status } = openPaidBot(asked, open);
    return { status, hm_order_id: id };
  });

export const act = (id: unknown, action: string, asked: Asked) =>
  once(asked, { id, action }, () => asked.exchange.holdings.act(asked.userId, id, action, asked.body));

const ownBot = ({ exchange: { holdings }, userId, params }: Asked) => {
  const holding = holdings.find(userId, params.id);
  if (params.type && holding.kind.type !== params.type) throw new Refusal(-1, 'unknown order');
  return holding;
};
/** "reduce_check" asks what "reduce" would come to; the newer service takes some of these questions with a body. */
const checkedBy = (path = '') => /^(.+)_check$/.exec(path)?.[1];
const check = (action: string, asked: Asked) =>
  asked.exchange.holdings.check(asked.userId, ownBot(asked).id, action, { ...asked.query, ...asked.body });

const readList = (list: string) => (asked: Asked) => {
  const path = asked.params.list ?? list;
  const action = checkedBy(path);
  return action ? check(action, asked) : readBot(asked.exchange, ownBot(asked), path, asked.query);
};
const actOrCheck = (asked: Asked) => {
  const { id, action = '' } = asked.params;
  const checked = checkedBy(action);
  return checked ? check(checked, asked) : act(id, action, asked);
};

/** What both generations of the bot service answer; the older one puts "orders" before a bot's path. */
const registerBots = (app: FastifyInstance, world: World, prefix: string) => {
  const answer = (method: 'GET' | 'POST', path: string, reply: (asked: Asked) => unknown) =>
    route(app, method, [`${prefix}/${path}`], authenticatedRoute(world, reply));
  answer('POST', ':type/', create);
  answer('POST', ':type/check/', ({ exchange, params, body }) => {
    const { least, preview } = exchange.holdings.terms(params.type, body);
    return { min_investment: textOf(least), ...preview };
  });
  answer('GET', ':type/max_per_volume/', ({ exchange, params, query }) => ({
    per_volume: textOf(exchange.holdings.mostPerPart(params.type, query)),
  }));
  answer('GET', ':type/:id/', (asked) => detailToWire(ownBot(asked)));
  answer('GET', ':type/:id/:list/', readList(''));
  answer('POST', ':type/:id/:action/', actOrCheck);
  app.post(
    `${prefix}/:type/trade_info/`,
    publicRoute(world, ({ exchange, params, body }) => exchange.holdings.estimate(params.type, body)),
  );
};

/** The running bots that have earned something for the user to take. */
const withProfit = (asked: Asked) =>
  listOf(asked).flatMap((holding) => {
    const most = holding.status === 'open' ? (holding.bot.extractable?.() ?? 0n) : 0n;
    return most > 0n ? [{ holding, most }] : [];
  });

/** The user's grids with a profit that can be taken out of several at once. */
const gridsWithProfit = (asked: Asked) =>
  withProfit(asked).filter(({ holding }) => holding.bot.actions?.take_profit !== undefined);

/** Takes the profit of the chosen ones; those that have none any more are passed over. */
const takeProfits = (asked: Asked) =>
  once(asked, {}, () => {
    const { exchange, userId, body } = asked;
    const chosen = new Set(itemsOf(body.order_list).map(({ hm_order_id }) => String(hm_order_id)));
    for (const { holding } of gridsWithProfit(asked))
      if (chosen.has(holding.id)) exchange.holdings.act(userId, holding.id, 'take_profit', {});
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
      authenticatedRoute(world, (asked) => ({
        records: withProfit(asked).map(({ holding, holding: { id, kind, pair }, most }) => ({
          hm_order_id: id,
          hm_order_type: kind.type,
          base: pair.base,
          quote: pair.quote,
          symbol: pair.symbol,
          withdraw_currency: pair.quote,
          max_amount: textOf(most),
          // Less than agreed where the copy has lost more than it has earned.
          share_ratio: textOf(over(asked.exchange.holdings.leadersPartOf(holding, most), most)),
        })),
      })),
    );
    route(
      app,
      'GET',
      ['/orders/grid_profit/'],
      authenticatedRoute(world, (asked) => ({
        results: gridsWithProfit(asked).map(({ holding, most }) => {
          const bot = asked.exchange.holdings.toWire(holding);
          return { ...bot, hm_order_data: { ...bot.hm_order_data, grid_profit: textOf(most) } };
        }),
      })),
    );
    route(app, 'POST', ['/orders/grid_profit/'], authenticatedRoute(world, takeProfits));
  },
};

/** The least that a bot can be started with, or given more of. Anybody may ask. */
export const leastOf = ({ holdings }: Exchange, type: unknown, request: Item) => {
  try {
    return { least: textOf(holdings.terms(type, request).least), isEnough: true };
  } catch (error) {
    if (!(error instanceof Refusal) || !('min_investment' in error.data)) throw error;
    return { least: String(error.data.min_investment), isEnough: false };
  }
};

/** For what has no pages here. */
const rowsIn = (page: object): unknown[] =>
  'results' in page && Array.isArray(page.results) ? page.results : [];

/** Pages that go by their number. */
const byNumber = ({ pgno = '0', pgnm = '20' }: Record<string, string>) => ({
  page_token: String(Number(pgno) * Number(pgnm)),
  limit: pgnm,
});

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
      authenticatedRoute(world, readList('adjust_record_list')),
    );
    route(
      app,
      'GET',
      ['/orders/:type/:id/adjust_record_list/'],
      authenticatedRoute(world, (asked) =>
        rowsIn(
          readBot(asked.exchange, ownBot(asked), 'adjust_record_list', { limit: 'Infinity' }),
        ).toReversed(),
      ),
    );
    route(
      app,
      'GET',
      ['/orders/:id/exchange_orders/'],
      authenticatedRoute(world, readList('exchange_orders')),
    );
    route(
      app,
      'POST',
      ['/orders/:id/note/'],
      authenticatedRoute(world, (asked) => act(asked.params.id, 'note', asked)),
    );

    route(
      app,
      'GET',
      ['/order/:id/exchange_orders'],
      authenticatedRoute(world, (asked) =>
        rowsIn(readBot(asked.exchange, ownBot(asked), 'exchange_orders', byNumber(asked.query))),
      ),
    );
    route(
      app,
      'GET',
      ['/order/basic_infos'],
      authenticatedRoute(world, (asked) =>
        pageOf(listOf(asked), byNumber(asked.query)).results.map(asked.exchange.holdings.toWire),
      ),
    );
    route(
      app,
      'GET',
      ['/order/order_count'],
      authenticatedRoute(world, (asked) => ({ total: listOf(asked).length })),
    );
    for (const action of ['cancel', 'take_profit'])
      route(
        app,
        'POST',
        [`/order/${action}`],
        authenticatedRoute(world, (asked) => act(asked.body.hm_order_id, action, asked)),
      );

    app.post<{ Params: { type: string }; Body: Item }>('/order/:type/min_overweight', ({ params, body }) =>
      orRefuse(() => ({ min_investment: leastOf(exchangeOf(world), params.type, body).least })),
    );
    app.post<{ Body: Item }>('/order/grid_pro/verify_order', ({ body }) =>
      orRefuse(() => {
        const exchange = exchangeOf(world);
        const { least, isEnough } = leastOf(exchange, body.hm_order_type, body);
        const pair = pairIn(exchange, body.base, String(body.quote));
        const price = readMoney(body.condition) || exchange.priceOf(pair);
        return {
          result: isEnough,
          reason: isEnough ? undefined : 'INSUFFICIENT_INVEST',
          min_quote_investment: least,
          min_base_investment: textOf(over(money(least), price) + 1n),
        };
      }),
    );
  },
};
