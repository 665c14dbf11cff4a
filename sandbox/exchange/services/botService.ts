import type { FastifyInstance } from 'fastify';
import type { Service, World } from '../../core/service';
import { Refusal } from '../../account/Refusal';
import { textOf } from '../money';
import { type Asked, forTrader, route } from './forTrader';

const pageSize = 20;

/** The user's bots, the newest first, as a list asks for them. */
const listOf = ({ exchange: { holdings }, userId, query }: Asked) => {
  const { hm_order_types, hm_order_type = hm_order_types, base, quote, exchange, status } = query;
  const types = hm_order_type?.split(',').filter(Boolean);
  return holdings
    .of(userId)
    .filter(({ kind }) => !types?.length || types.includes(kind.type))
    .filter((holding) => !status || (status === 'running') === (holding.status === 'open'))
    .filter(({ pair }) => (!base || pair.base === base) && (!quote || pair.quote === quote))
    .filter(({ pair }) => !exchange || pair.market === exchange)
    .toReversed();
};

const pageOf = (asked: Asked) => {
  const list = listOf(asked);
  const start = Number(asked.query.page_token ?? 0);
  const next = start + pageSize;
  return {
    results: list.slice(start, next).map(asked.exchange.holdings.toWire),
    next_page_token: next < list.length ? String(next) : null,
  };
};

const countsOf = (asked: Asked) => {
  const counts = new Map<string, number>();
  for (const { kind } of listOf(asked)) counts.set(kind.type, (counts.get(kind.type) ?? 0) + 1);
  return [...counts].map(([hm_order_type, num]) => ({ hm_order_type, num }));
};

const create = ({ exchange, userId, params, body }: Asked) =>
  exchange.once(userId, body.client_order_id ?? body.unique_id, { ...params, ...body }, () => {
    const { id, status } = exchange.holdings.create(userId, params.type, body);
    return { status, hm_order_id: id };
  });

const act = (id: string, action: string, { exchange, userId, body }: Asked) =>
  exchange.once(userId, body.client_order_id ?? body.client_transfer_id, { id, action, ...body }, () =>
    exchange.holdings.act(userId, id, action, body),
  );

/** What both generations of the bot service answer; the older one puts "orders" before a bot's path. */
const registerBots = (app: FastifyInstance, world: World, prefix: string) => {
  route(app, 'POST', [`${prefix}/:type/`], forTrader(world, create));
  route(
    app,
    'POST',
    [`${prefix}/:type/check/`],
    forTrader(world, ({ exchange, params, body }) => {
      const { least } = exchange.holdings.terms(params.type, body);
      return { min_investment: textOf(least) };
    }),
  );
  route(
    app,
    'GET',
    [`${prefix}/:type/:id/`],
    forTrader(world, ({ exchange: { holdings }, userId, params }) => {
      const holding = holdings.find(userId, params.id);
      if (holding.kind.type !== params.type) throw new Refusal(-1, 'unknown order');
      return holdings.toWire(holding);
    }),
  );
  route(
    app,
    'POST',
    [`${prefix}/:type/:id/:action/`],
    forTrader(world, (asked) => act(asked.params.id ?? '', asked.params.action ?? '', asked)),
  );
};

export const botService: Service = {
  hosts: ['tradingBotApiHost'],
  register: (app, world) => {
    registerBots(app, world, '');
    route(app, 'GET', ['/orders/'], forTrader(world, pageOf));
    route(app, 'GET', ['/orders/statistical/quantity/'], forTrader(world, countsOf));
  },
};

export const olderBotService: Service = {
  hosts: ['TRADE_HOST'],
  register: (app, world) => {
    registerBots(app, world, '/orders');
    route(app, 'GET', ['/orders/', '/orders/v2/'], forTrader(world, pageOf));
    route(app, 'GET', ['/orders/statistical/quantity/'], forTrader(world, countsOf));
    route(
      app,
      'GET',
      ['/order/basic_infos'],
      forTrader(world, (asked) => {
        const { pgno = 0, pgnm = pageSize } = asked.query;
        const start = Number(pgno) * Number(pgnm);
        return listOf(asked)
          .slice(start, start + Number(pgnm))
          .map(asked.exchange.holdings.toWire);
      }),
    );
    route(
      app,
      'GET',
      ['/order/order_count'],
      forTrader(world, (asked) => ({ total: listOf(asked).length })),
    );
    route(
      app,
      'POST',
      ['/order/cancel'],
      forTrader(world, (asked) => act(String(asked.body.hm_order_id), 'cancel', asked)),
    );
  },
};
