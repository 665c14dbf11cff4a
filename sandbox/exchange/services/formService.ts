// Simulates the service for bot forms.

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
  idempotent,
  type PublicRequestContext,
  publicRoute,
  type RequestContext,
} from './authenticatedRoute';
import { listOf, minInvestmentOf, runBotAction } from './botService';

const one = money(1);

/** Pair, price and grid settings of a request. The number of grid lines is in `row` or `row_cnt`, depending on the request. */
const marketOf = ({ exchange, body }: PublicRequestContext) => {
  const { base, quote, top, bottom, row_cnt, row = row_cnt, grid_type } = body;
  const pair = exchange.market.find(`${String(base)}/${String(quote)}`.toUpperCase());
  if (!pair) throw new RejectedRequestError(-1, 'unknown pair');
  return { pair, price: exchange.priceOf(pair), settings: { top, bottom, row: Number(row), grid_type } };
};

/**
 * Coins that a grid needs at the start for the requested amount in each part. The parts lie between the grid lines: those above the
 * price hold the base coin, those below it the quote coin.
 */
const requiredCoins = (context: PublicRequestContext) => {
  const { pair, price, settings } = marketOf(context);
  const ladders = evenLadders(settings, pair);
  const ladder = ladders.build(
    price,
    ladders.minInvestment(price, minOrderSize(context.exchange, pair.quote)),
  );
  const quoteParts = ladder.partsAt(price);
  /** `amount`: base coins that the grid buys or sells per part. */
  const coinsFor = (amount: Money) => {
    // Each part in the quote coin will buy at its lower line.
    const lines = Array.from({ length: quoteParts }, (_, i) => ladder.line(i) ?? 0n);
    return {
      base: amount * BigInt(ladder.count - quoteParts),
      quote: lines.reduce((sum, line) => sum + withFee(multiply(line, amount)), 0n),
    };
  };
  // Amount of one part at the minimum investment: the grid holds it while all other parts are in the quote coin.
  const minAmount = ladder.held(ladder.count - 1);
  const amountPerPart = parseMoney(context.body.per_volume) || minAmount;
  const [requestedCoins, minCoins] = [
    coinsFor(amountPerPart),
    coinsFor(amountPerPart > minAmount ? amountPerPart : minAmount),
  ];
  const response = {
    need_base: formatMoney(requestedCoins.base),
    need_quote: formatMoney(requestedCoins.quote),
    // With at least the minimum amount in each part.
    real_need_base: formatMoney(minCoins.base),
    real_need_quote: formatMoney(minCoins.quote),
  };
  // The form also reads the required coins from a rejection.
  if (amountPerPart < minAmount)
    throw new RejectedRequestError(-3002, `at least ${formatMoney(minAmount)} in each grid`, response);
  return response;
};

/** Initial coins of an infinity grid for an investment. */
const allocate = (context: PublicRequestContext) => {
  const { exchange, body } = context;
  const { pair, price } = marketOf(context);
  const ladders = endlessLadders({ profit_per_grid: '0.006', ...body }, pair);
  const investment = parseMoney(body.invest ?? body.quote_total_investment) ?? 0n;
  const minInvestment = ladders.minInvestment(price, minOrderSize(exchange, pair.quote));
  const { asks, bids } = exchange.market.orderBook(pair, exchange.events.now(), 1);
  const allocatedInvestment = investment > minInvestment ? investment : minInvestment;
  const ladder = ladders.build(price, allocatedInvestment);
  const baseAmount = ladder.held(ladder.partsAt(price));
  const cost = withFee(multiply(baseAmount, price));
  const response = {
    invest: formatMoney(investment),
    invest_allocate: formatMoney(allocatedInvestment),
    base_allocate: formatMoney(baseAmount),
    quote_allocate: formatMoney(allocatedInvestment - cost),
    price: formatMoney(price),
    ask1: asks[0]?.price,
    bid1: bids[0]?.price,
  };
  if (investment < minInvestment)
    throw new RejectedRequestError(-3002, `at least ${formatMoney(minInvestment)}`, response);
  return response;
};

/** Amount of each grid order if the grid gets a share of the user's balance. `balance_percent` is a fraction. */
const perVolume = (context: PublicRequestContext) => {
  const { pair, price, settings } = marketOf(context);
  const { got_base_amount, got_quote_amount, balance_percent = 1 } = context.body;
  const availableValue =
    multiply(parseMoney(got_base_amount) ?? 0n, price) + (parseMoney(got_quote_amount) ?? 0n);
  const ladder = evenLadders(settings, pair).build(
    price,
    multiply(availableValue, parseMoney(balance_percent) ?? one),
  );
  return { per_volume: formatMoney(ladder.held(ladder.count - 1)) };
};

/** Limits of an order that are valid at each price of a range, calculated from the pair's limits in the request. */
const tradeLimits = ({ body: { min_price, max_price, limits, precision } }: PublicRequestContext) => {
  const [lowest, highest] = [parseMoney(min_price) ?? 0n, parseMoney(max_price) ?? 0n];
  if (lowest <= 0n || highest < lowest) throw new RejectedRequestError(-3001, 'invalid price range');
  const limitOf = (name: string, field: string) => {
    const limit = isJsonObject(limits) ? limits[name] : undefined;
    return parseMoney(isJsonObject(limit) ? limit[field] : undefined) ?? 0n;
  };
  const decimals = Number(isJsonObject(precision) ? precision.amount : undefined) || 0;
  // Rounded up to the precision of the amount.
  const minByCost = roundDown(divide(limitOf('cost', 'min'), lowest) + smallestStep(decimals) - 1n, decimals);
  const [minAmount, maxAmount] = [limitOf('amount', 'min'), limitOf('amount', 'max')];
  const min = minByCost > minAmount ? minByCost : minAmount;
  return {
    amount: { min: formatMoney(min), max: formatMoney(maxAmount) },
    cost: { min: formatMoney(multiply(min, highest)), max: formatMoney(limitOf('cost', 'max')) },
  };
};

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
    if (rate === undefined || rate < 0n || rate >= one)
      throw new RejectedRequestError(-1, 'invalid fee rate');
    Object.assign(exchange.holdings.find(userId, body.hm_order_id).request, { fee_rate: formatMoney(rate) });
    return {};
  });

/** Validations and estimates for forms, and actions on several bots. */
export const formService: Service = {
  hosts: ['TRADE_HOST'],
  register: (app, world) => {
    const publicRoutes: Record<string, (context: PublicRequestContext) => unknown> = {
      check_grid_balance_enough: requiredCoins,
      check_strategy_ig_balance_enough_v2: allocate,
      get_per_vol_by_use_percent: perVolume,
      'get-trade-limit': tradeLimits,
      // The amount of 0 is rejected, and the rejection contains the minimum. The interval has no effect, but must be valid.
      get_aip_limits: ({ exchange, body }) => ({
        min: minInvestmentOf(exchange, 'aip', { ...body, interval: 86_400, per_volume: '0' }).minInvestment,
      }),
    };
    for (const [path, handler] of Object.entries(publicRoutes))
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
        // Rejects reports about bots of other users.
        exchange.holdings.find(userId, body.hm_order_id);
        return {};
      }),
    );
    app.get('/assets/today_init', authenticatedRoute(world, todayOf));
  },
};
