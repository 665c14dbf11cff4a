import { randomUUID } from 'node:crypto';
import { RejectedRequestError } from '../../account/RejectedRequestError';
import type { Service } from '../../core/service';
import { isJsonObject } from '../../market/wire';
import { balancesStatOf } from '../balances/olderBalances';
import { minOrderSize } from '../kinds/shares';
import { endlessLadders, evenLadders } from '../kinds/spotGrid/ladders';
import {
  divide,
  formatMoney,
  type Money,
  money,
  multiply,
  parseMoney,
  roundDown,
  smallestStep,
} from '../money';
import { spotFee, withFee } from '../spot/trade';
import {
  authenticatedRoute,
  once,
  type PublicRequestContext,
  publicRoute,
  type RequestContext,
} from './authenticatedRoute';
import { listOf, minInvestmentOf, runBotAction } from './botService';

const one = money(1);

const marketOf = ({ exchange, body }: PublicRequestContext) => {
  const { base, quote, top, bottom, row_cnt, row = row_cnt, grid_type } = body;
  const pair = exchange.market.find(`${String(base)}/${String(quote)}`.toUpperCase());
  if (!pair) throw new RejectedRequestError(-1, 'unknown pair');
  return { pair, price: exchange.priceOf(pair), settings: { top, bottom, row: Number(row), grid_type } };
};

/** Initial coins that a grid needs for the requested amount in each part. */
const needOf = (question: PublicRequestContext) => {
  const { pair, price, settings } = marketOf(question);
  const ladders = evenLadders(settings, pair);
  const ladder = ladders.build(price, ladders.least(price, minOrderSize(question.exchange, pair.quote)));
  const parts = ladder.partsAt(price);
  const coinsFor = (amount: Money) => {
    const lines = Array.from({ length: parts }, (_, i) => ladder.line(i) ?? 0n);
    return {
      base: amount * BigInt(ladder.count - parts),
      quote: lines.reduce((sum, line) => sum + withFee(multiply(line, amount)), 0n),
    };
  };
  const least = ladder.held(ladder.count - 1);
  const wanted = parseMoney(question.body.per_volume) || least;
  const [required, real] = [coinsFor(wanted), coinsFor(wanted > least ? wanted : least)];
  const need = {
    need_base: formatMoney(required.base),
    need_quote: formatMoney(required.quote),
    real_need_base: formatMoney(real.base),
    real_need_quote: formatMoney(real.quote),
  };
  if (wanted < least)
    throw new RejectedRequestError(-3002, `at least ${formatMoney(least)} in each grid`, need);
  return need;
};

/** Initial coins of an infinity grid for an investment. */
const allocate = (question: PublicRequestContext) => {
  const { exchange, body } = question;
  const { pair, price } = marketOf(question);
  const ladders = endlessLadders({ profit_per_grid: '0.006', ...body }, pair);
  const invest = parseMoney(body.invest ?? body.quote_total_investment) ?? 0n;
  const least = ladders.least(price, minOrderSize(exchange, pair.quote));
  const { asks, bids } = exchange.market.orderBook(pair, exchange.events.now(), 1);
  const ladder = ladders.build(price, invest > least ? invest : least);
  const coins = ladder.held(ladder.partsAt(price));
  const spent = withFee(multiply(coins, price));
  const answer = {
    invest: formatMoney(invest),
    invest_allocate: formatMoney(invest > least ? invest : least),
    base_allocate: formatMoney(coins),
    quote_allocate: formatMoney((invest > least ? invest : least) - spent),
    price: formatMoney(price),
    ask1: asks[0]?.price,
    bid1: bids[0]?.price,
  };
  if (invest < least) throw new RejectedRequestError(-3002, `at least ${formatMoney(least)}`, answer);
  return answer;
};

/** Amount of each grid order for a share of the user's balance. */
const perVolume = (question: PublicRequestContext) => {
  const { pair, price, settings } = marketOf(question);
  const { got_base_amount, got_quote_amount, balance_percent = 1 } = question.body;
  const owned = multiply(parseMoney(got_base_amount) ?? 0n, price) + (parseMoney(got_quote_amount) ?? 0n);
  const ladder = evenLadders(settings, pair).build(
    price,
    multiply(owned, parseMoney(balance_percent) ?? one),
  );
  return { per_volume: formatMoney(ladder.held(ladder.count - 1)) };
};

/** Limits of an order that are valid at each price of a range. */
const tradeLimits = ({ body: { min_price, max_price, limits, precision } }: PublicRequestContext) => {
  const [lowest, highest] = [parseMoney(min_price) ?? 0n, parseMoney(max_price) ?? 0n];
  if (lowest <= 0n || highest < lowest) throw new RejectedRequestError(-3001, 'invalid price range');
  const limitOf = (name: string, end: string) => {
    const limit = isJsonObject(limits) ? limits[name] : undefined;
    return parseMoney(isJsonObject(limit) ? limit[end] : undefined) ?? 0n;
  };
  const decimals = Number(isJsonObject(precision) ? precision.amount : undefined) || 0;
  const byCost = roundDown(divide(limitOf('cost', 'min'), lowest) + smallestStep(decimals) - 1n, decimals);
  const [least, maxAmount] = [limitOf('amount', 'min'), limitOf('amount', 'max')];
  const min = byCost > least ? byCost : least;
  return {
    amount: { min: formatMoney(min), max: formatMoney(maxAmount) },
    cost: { min: formatMoney(multiply(min, highest)), max: formatMoney(limitOf('cost', 'max')) },
  };
};

/** Value of the user's balances at the start of the day, with today's deposits and withdrawals, in dollars. */
const todayOf = ({ exchange, userId }: RequestContext) => {
  const began = exchange.dayStartOf(userId);
  const { deposit_in_usd, withdraw_in_usd } = balancesStatOf(exchange, userId).today_deposit_withdraw;
  return {
    spot_init_assets: formatMoney(began?.spot ?? 0n),
    fund_init_assets: formatMoney(began?.bots ?? 0n),
    future_init_assets: formatMoney(began?.futures ?? 0n),
    deposit: deposit_in_usd,
    withdraw: withdraw_in_usd,
  };
};

/** Closes all running bots that match the request. */
const cancelAll = (context: RequestContext) =>
  once(context, { action: 'cancel_all' }, () => {
    const { exchange, userId, body } = context;
    const query = Object.fromEntries(Object.entries(body).map(([name, value]) => [name, String(value)]));
    const running = listOf({ ...context, params: {}, query: { ...query, status: 'running' } });
    for (const { id } of running) exchange.holdings.act(userId, id, 'cancel', body);
    return running.map(({ id }) => id);
  });

const setFeeRate = (context: RequestContext) =>
  once(context, { action: 'fee_rate' }, () => {
    const { exchange, userId, body } = context;
    const rate = parseMoney(body.fee_rate);
    if (rate === undefined || rate < 0n || rate >= one)
      throw new RejectedRequestError(-1, 'invalid fee rate');
    Object.assign(exchange.holdings.find(userId, body.hm_order_id).request, { fee_rate: formatMoney(rate) });
    return {};
  });

/** Validations and estimates for forms, and actions on several bots. */
export const formService: Service = {
  hosts: ['TRADE_HOST'],
  register: (app, world) => {
    const open: Record<string, (question: PublicRequestContext) => unknown> = {
      check_grid_balance_enough: needOf,
      check_strategy_ig_balance_enough_v2: allocate,
      get_per_vol_by_use_percent: perVolume,
      'get-trade-limit': tradeLimits,
      get_aip_limits: ({ exchange, body }) => ({
        min: minInvestmentOf(exchange, 'aip', { ...body, interval: 86_400, per_volume: '0' }).least,
      }),
    };
    for (const [path, answer] of Object.entries(open)) app.post(`/order/${path}`, publicRoute(world, answer));

    const own: Record<string, (context: RequestContext) => unknown> = {
      ask_trade_permission: () => ({}),
      query_trade_permission: () => ({}),
      query_grid_fee_rate: () => ({ fee_rate: formatMoney(spotFee.maker) }),
      update_grid_fee_rate: setFeeRate,
      recover: (context) => runBotAction(context.body.hm_order_id, 'resume', context),
      cancel_all: cancelAll,
    };
    for (const [path, answer] of Object.entries(own))
      app.post(`/order/${path}`, authenticatedRoute(world, answer));
    // Bot reports to the support. Images are uploaded first.
    app.post(
      '/feedback/resources/',
      { bodyLimit: 16 * 1024 * 1024 },
      authenticatedRoute(world, ({ body }) => {
        if (!String(body.image).startsWith('data:image/'))
          throw new RejectedRequestError(-20_003, 'not a picture');
        return { resource_id: randomUUID() };
      }),
    );
    app.post(
      '/feedback/',
      authenticatedRoute(world, ({ exchange, userId, body }) => {
        const { resources, contact, description } = body;
        if (!Array.isArray(resources) || !resources.length || !contact || !description)
          throw new RejectedRequestError(-1, 'incomplete report');
        exchange.holdings.find(userId, body.hm_order_id);
        return {};
      }),
    );
    app.get('/assets/today_init', authenticatedRoute(world, todayOf));
  },
};
