// Simulates the service for suggestions in bot forms.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import type { Service } from '../../core/service';
import { day } from '../../core/spans';
import { type Pair, spotMarket } from '../../market/pairs';
import { jsonObjectsIn } from '../../market/wire';
import { gridAdviceFor, volatilityOf } from '../advice';
import { divide, formatMoney, money, multiply } from '../money';
import { withFee } from '../spot/trade';
import { type PublicRequestContext, publicRoute } from './authenticatedRoute';

const maxSuggestions = 12;

/** The first USDT pairs of the market's list, which starts with well-known coins. */
const popularPairs = ({ exchange: { market } }: PublicRequestContext): Pair[] =>
  market.pairs.filter(({ kind, quote }) => kind === 'spot' && quote === 'USDT').slice(0, 50);

const pairOf = ({ exchange, body, query }: PublicRequestContext): Pair => {
  const { base, quote } = { ...query, ...body };
  const pair = exchange.market.find(`${String(base)}/${String(quote)}`);
  if (!pair) throw new RejectedRequestError(-1, 'unknown pair');
  return pair;
};

/** Suggested pairs for a grid. Other exchanges have none. */
const suggest = (context: PublicRequestContext, pairs: Pair[]) => {
  const { exchange, body } = context;
  if (!String(body.exchange ?? spotMarket).includes(spotMarket)) return [];
  const { market, events } = exchange;
  const now = events.now();
  return pairs.slice(0, maxSuggestions).map((pair, i) => ({
    exchange: pair.market,
    base: pair.base,
    quote: pair.quote,
    picked: i < 3,
    annualized: gridAdviceFor(market, pair, now).annualized,
    volatility: volatilityOf(market, pair, now),
    volume_to: market.ticker(pair, now).quoteVolume,
  }));
};

/** Popular pairs with their volatility, the lowest first. */
const sortByRisk = (context: PublicRequestContext) => {
  const { market, events } = context.exchange;
  return popularPairs(context)
    .map((pair) => ({ pair, volatility: volatilityOf(market, pair, events.now()) }))
    .toSorted((a, b) => a.volatility - b.volatility);
};

/** Result of buying for the same amount on each day of the last year. */
const backTest = (context: PublicRequestContext) => {
  const { market, events, priceOf } = context.exchange;
  const pair = pairOf(context);
  const [now, dailyAmount] = [events.now(), money(10)];
  let [invested, coins] = [0n, 0n];
  const data = Array.from({ length: 365 }, (_, i) => {
    const time = now - (364 - i) * day;
    const price = money(market.price(pair, time).toFixed(pair.decimals));
    coins += divide(dailyAmount, withFee(price));
    invested += dailyAmount;
    return { time, total_invest: formatMoney(invested), total_value: formatMoney(multiply(coins, price)) };
  });
  const value = multiply(coins, priceOf(pair));
  return {
    interval: day / 1000,
    per_volume: formatMoney(dailyAmount),
    total_invest: formatMoney(invested),
    total_profit: formatMoney(value - invested),
    profit_ratio: formatMoney(divide(value - invested, invested)),
    data,
  };
};

/** Suggested pairs and settings for older bot forms. */
export const suggestionService: Service = {
  hosts: ['TRADE_HOST'],
  register: (app, world) => {
    const post = (path: string, handler: (context: PublicRequestContext) => unknown) =>
      app.post(`/ai/${path}`, publicRoute(world, handler));
    for (const path of ['most_volume', 'batch_most_volume', 'mainstream_follow_square', 'get_strategy'])
      post(path, (context) => suggest(context, popularPairs(context)));
    post('stable_follow_square', (context) =>
      suggest(
        context,
        sortByRisk(context).map(({ pair }) => pair),
      ),
    );
    post('get_pairs', (context) => popularPairs(context).map(({ base, quote }) => ({ base, quote })));
    // For infinity grids.
    post('unlimited_strategy', (context) => {
      const { market, events } = context.exchange;
      const { low, annualized, max_draw_down, strategy_id } = gridAdviceFor(
        market,
        pairOf(context),
        events.now(),
      );
      return { low, bottom: low, profit_per_grid: '0.006', annualized, max_draw_down, strategy_id };
    });
    post('aip_back_test', backTest);

    // Pairs by volatility ("hv"), the highest first.
    app.get(
      '/indicator/hv/rank/',
      publicRoute(world, (context) => ({
        list: sortByRisk(context)
          .toReversed()
          .map(({ pair: { base, quote }, volatility }, i) => ({
            rank: i + 1,
            base,
            quote,
            value: volatility,
          })),
      })),
    );
    app.get(
      '/order/grid_pro/bearish_ratio',
      publicRoute(world, ({ exchange: { market, events }, query }) => {
        const pair = market.find((query.pair ?? '').toUpperCase().replace('_', '/'));
        if (!pair) throw new RejectedRequestError(-1, 'unknown pair');
        const now = events.now();
        const candles = market.candles(pair, '1h', now - day, now, now);
        const fallingCandles = candles.filter(({ open, close }) => close < open);
        return { bearish_ratio: fallingCandles.length / Math.max(1, candles.length) };
      }),
    );
  },
};

/** Risk levels of suggested grids, in the order of their periods: a longer period results in a wider range. */
const risks = [
  { risk_type: 'aggressive', leverage: 5 },
  { risk_type: 'balanced', leverage: 3 },
  { risk_type: 'prudent', leverage: 2 },
];
/** Suggestion for a "moon" grid: long, with a wide range and little leverage. */
const moonOf = (context: PublicRequestContext) => {
  const { market, events } = context.exchange;
  const option = gridAdviceFor(market, pairOf(context), events.now()).options.at(-1);
  // Few lines keep the minimum investment low. The user keeps the whole profit.
  return { ...option, grid_count: 10, leverage: 2, risk_type: 'moon', share_ratio: '0' };
};
const futuresAdviceFor = (context: PublicRequestContext, pair: Pair) => {
  const { market, events } = context.exchange;
  const { options, strategy_id } = gridAdviceFor(market, pair, events.now());
  // A full hedge never trades. It earns the funding that its short position in the coin usually receives, three times a day. For its
  // coin-margined pair, a negative rate stands for such income.
  const { nextRate } = market.funding(pair, events.now());
  const fullHedge = {
    ...options.at(-1),
    leverage: 1,
    hedge_mode: 'fully_hedging',
    annualized: (-nextRate * 3 * 365).toFixed(4),
  };
  return {
    strategy_id,
    options: [
      ...options.map((option, i) => ({ ...option, ...risks[i], hedge_mode: '' })),
      ...(context.query.cate_type === 'FULLY_HEDGING' ? [fullHedge] : []),
    ],
  };
};

const martingaleRisks = [
  { risk_type: 'aggressive', days: 3, safety_orders: 4, volume_scale: '1.5', leverage: 5 },
  { risk_type: 'balanced', days: 7, safety_orders: 6, volume_scale: '1.5', leverage: 3 },
  { risk_type: 'prudent', days: 30, safety_orders: 8, volume_scale: '1.3', leverage: 2 },
];

/** Suggested grids with the requested investment, for the most traded pairs. */
const recommendFutures = (context: PublicRequestContext) => {
  const { quote_investment, limit = '5' } = context.query;
  const perpetuals = context.exchange.market.pairs.filter(({ kind }) => kind === 'perpetual');
  return perpetuals.slice(0, Number(limit)).map((pair) => {
    // The balanced one.
    const [, option] = futuresAdviceFor(context, pair).options;
    const { base, quote, market } = pair;
    return { ...option, exchange: market, base, quote, trend: 'long', quote_investment };
  });
};

/** Suggested martingale steps, which reach the lowest price of a period. A longer period means less risk. */
const martingaleAdviceFor = (context: PublicRequestContext) => {
  const { market, events } = context.exchange;
  const pair = pairOf(context);
  const now = events.now();
  const options = martingaleRisks.map(({ days, safety_orders, volume_scale, ...risk }) => {
    const [low, high] = market.extremes({ pair, kind: 'last' }, now - days * day, now);
    const step = Math.max(0.005, Math.min(0.2, (1 - low / high) / safety_orders));
    const ratio = step.toFixed(3);
    return { ...risk, price_scale_param: ratio, take_profit_ratio: ratio, safety_orders, volume_scale };
  });
  return { options };
};

/** Recommended slippage for each coin of a portfolio. It depends on the coin's volatility. */
const recommendSlippage = ({
  exchange: { market, events },
  body: { portfolio, quote },
}: PublicRequestContext) =>
  jsonObjectsIn(portfolio).flatMap(({ base }) => {
    const pair = market.find(`${String(base)}/${String(quote)}`);
    if (!pair) return [];
    const slippage = volatilityOf(market, pair, events.now()) / 20;
    return { base, slippage: Math.max(0.001, slippage).toFixed(4) };
  });

/** Suggested settings for the current forms of grids and martingale bots. `suggestionService` is for older forms. */
export const botSuggestionService: Service = {
  hosts: ['tradingBotApiHost'],
  register: (app, world) => {
    const get = (path: string, handler: (context: PublicRequestContext) => unknown) =>
      app.get(path, publicRoute(world, handler));
    get('/grid_v5/ai_strategy/', (context) =>
      gridAdviceFor(context.exchange.market, pairOf(context), context.exchange.events.now()),
    );
    get('/future_grid_v4/ai_strategy/', (context) => [
      futuresAdviceFor(context, pairOf(context)),
      ...(context.query.include_moon === 'true' ? [{ strategy_id: 'moon', options: [moonOf(context)] }] : []),
    ]);
    get('/future_grid_v4/recommend/ai_strategy/', recommendFutures);
    get('/:type/recommend/moon_strategy/', moonOf);
    app.post('/smart_rebalance/recommend_slippage/', publicRoute(world, recommendSlippage));
    for (const type of ['martingale', 'futures_martingale'])
      get(`/${type}/ai_strategy/`, martingaleAdviceFor);
    get('/future_grid_v4/moving_indicator_params/', () => ({
      moving_indicator_type: 'sma',
      moving_indicator_interval: '1m',
      moving_indicator_param: '60',
      moving_trailing_up_param: '0.01',
    }));
  },
};
