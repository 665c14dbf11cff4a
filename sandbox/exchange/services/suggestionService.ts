import { Refusal } from '../../account/Refusal';
import type { Service } from '../../core/service';
import { day } from '../../core/spans';
import { type Pair, spotMarket } from '../../market/pairs';
import { itemsOf } from '../../market/wire';
import { gridAdviceFor, volatilityOf } from '../advice';
import { money, over, textOf, times } from '../money';
import { withFee } from '../spot/trade';
import { publicRoute, type Question } from './authenticatedRoute';

const listed = 12;

/** The pairs against the dollar that are traded most come first in the market. */
const popular = ({ exchange: { market } }: Question): Pair[] =>
  market.pairs.filter(({ kind, quote }) => kind === 'spot' && quote === 'USDT').slice(0, 50);

const pairOf = ({ exchange, body, query }: Question): Pair => {
  const { base, quote } = { ...query, ...body };
  const pair = exchange.market.find(`${String(base)}/${String(quote)}`);
  if (!pair) throw new Refusal(-1, 'unknown pair');
  return pair;
};

/** What might be done with a pair. Only the exchange's own market has any. */
const suggest = (asked: Question, pairs: Pair[]) => {
  const { exchange, body } = asked;
  if (!String(body.exchange ?? spotMarket).includes(spotMarket)) return [];
  const { market, events } = exchange;
  const now = events.now();
  return pairs.slice(0, listed).map((pair, i) => ({
    exchange: pair.market,
    base: pair.base,
    quote: pair.quote,
    picked: i < 3,
    annualized: gridAdviceFor(market, pair, now).annualized,
    volatility: volatilityOf(market, pair, now),
    volume_to: market.ticker(pair, now).quoteVolume,
  }));
};

const calmestFirst = (asked: Question) => {
  const { market, events } = asked.exchange;
  return popular(asked)
    .map((pair) => ({ pair, volatility: volatilityOf(market, pair, events.now()) }))
    .toSorted((a, b) => a.volatility - b.volatility);
};

/** What buying for the same sum on each day of a year would have come to. */
const backTest = (asked: Question) => {
  const { market, events, priceOf } = asked.exchange;
  const pair = pairOf(asked);
  const [now, sum] = [events.now(), money(10)];
  let [invested, coins] = [0n, 0n];
  const data = Array.from({ length: 365 }, (_, i) => {
    const time = now - (364 - i) * day;
    const price = money(market.price(pair, time).toFixed(pair.decimals));
    coins += over(sum, withFee(price));
    invested += sum;
    return { time, total_invest: textOf(invested), total_value: textOf(times(coins, price)) };
  });
  const value = times(coins, priceOf(pair));
  return {
    interval: day / 1000,
    per_volume: textOf(sum),
    total_invest: textOf(invested),
    total_profit: textOf(value - invested),
    profit_ratio: textOf(over(value - invested, invested)),
    data,
  };
};

/** Which pairs and parameters the exchange suggests for bots. */
export const suggestionService: Service = {
  hosts: ['TRADE_HOST'],
  register: (app, world) => {
    const post = (path: string, answer: (asked: Question) => unknown) =>
      app.post(`/ai/${path}`, publicRoute(world, answer));
    for (const path of ['most_volume', 'batch_most_volume', 'mainstream_follow_square', 'get_strategy'])
      post(path, (asked) => suggest(asked, popular(asked)));
    post('stable_follow_square', (asked) =>
      suggest(
        asked,
        calmestFirst(asked).map(({ pair }) => pair),
      ),
    );
    post('get_pairs', (asked) => popular(asked).map(({ base, quote }) => ({ base, quote })));
    post('unlimited_strategy', (asked) => {
      const { market, events } = asked.exchange;
      const { low, annualized, max_draw_down, strategy_id } = gridAdviceFor(
        market,
        pairOf(asked),
        events.now(),
      );
      return { low, bottom: low, profit_per_grid: '0.006', annualized, max_draw_down, strategy_id };
    });
    post('aip_back_test', backTest);

    app.get(
      '/indicator/hv/rank/',
      publicRoute(world, (asked) => ({
        list: calmestFirst(asked)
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
        if (!pair) throw new Refusal(-1, 'unknown pair');
        const now = events.now();
        const candles = market.candles(pair, '1h', now - day, now, now);
        const fallen = candles.filter(({ open, close }) => close < open);
        return { bearish_ratio: fallen.length / Math.max(1, candles.length) };
      }),
    );
  },
};

/** The wider the range that a suggestion looks back on, the more calmly it goes. */
const risks = [
  { risk_type: 'aggressive', leverage: 5 },
  { risk_type: 'balanced', leverage: 3 },
  { risk_type: 'prudent', leverage: 2 },
];
/** A rising grid with more leverage, whose range goes along with the price. */
const moonOf = (asked: Question) => {
  const { market, events } = asked.exchange;
  const [option] = gridAdviceFor(market, pairOf(asked), events.now()).options;
  return { ...option, leverage: 10, risk_type: 'moon', share_ratio: '0.1' };
};
const futuresAdviceFor = (asked: Question, pair: Pair) => {
  const { market, events } = asked.exchange;
  const { options, strategy_id } = gridAdviceFor(market, pair, events.now());
  // A full hedge earns the funding fees that those pay who bet on a rising price.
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
      ...(asked.query.cate_type === 'FULLY_HEDGING' ? [fullHedge] : []),
    ],
  };
};

const martingaleRisks = [
  { risk_type: 'aggressive', days: 3, safety_orders: 4, volume_scale: '1.5', leverage: 5 },
  { risk_type: 'balanced', days: 7, safety_orders: 6, volume_scale: '1.5', leverage: 3 },
  { risk_type: 'prudent', days: 30, safety_orders: 8, volume_scale: '1.3', leverage: 2 },
];

/** Grids for a sum, of the pairs that are traded most. */
const recommendFutures = (asked: Question) => {
  const { quote_investment, limit = '5' } = asked.query;
  const perpetuals = asked.exchange.market.pairs.filter(({ kind }) => kind === 'perpetual');
  return perpetuals.slice(0, Number(limit)).map((pair) => {
    const [, option] = futuresAdviceFor(asked, pair).options;
    const { base, quote, market } = pair;
    return { ...option, exchange: market, base, quote, trend: 'long', quote_investment };
  });
};

/** Steps down to the lowest price of the last days: the further back that looks, the calmer. */
const martingaleAdviceFor = (asked: Question) => {
  const { market, events } = asked.exchange;
  const pair = pairOf(asked);
  const now = events.now();
  const options = martingaleRisks.map(({ days, safety_orders, volume_scale, ...risk }) => {
    const [low, high] = market.extremes({ pair, kind: 'last' }, now - days * day, now);
    const step = Math.max(0.005, Math.min(0.2, (1 - low / high) / safety_orders));
    const ratio = step.toFixed(3);
    return { ...risk, price_scale_param: ratio, take_profit_ratio: ratio, safety_orders, volume_scale };
  });
  return { options };
};

/** How far from the price a basket may trade, for each of its coins: the livelier, the further. */
const recommendSlippage = ({ exchange: { market, events }, body: { portfolio, quote } }: Question) =>
  itemsOf(portfolio).flatMap(({ base }) => {
    const pair = market.find(`${String(base)}/${String(quote)}`);
    if (!pair) return [];
    const share = volatilityOf(market, pair, events.now()) / 20;
    return { base, slippage: Math.max(0.001, share).toFixed(4) };
  });

export const botSuggestionService: Service = {
  hosts: ['tradingBotApiHost'],
  register: (app, world) => {
    const get = (path: string, answer: (asked: Question) => unknown) =>
      app.get(path, publicRoute(world, answer));
    get('/grid_v5/ai_strategy/', (asked) =>
      gridAdviceFor(asked.exchange.market, pairOf(asked), asked.exchange.events.now()),
    );
    get('/future_grid_v4/ai_strategy/', (asked) => [
      futuresAdviceFor(asked, pairOf(asked)),
      ...(asked.query.include_moon === 'true' ? [{ strategy_id: 'moon', options: [moonOf(asked)] }] : []),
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
