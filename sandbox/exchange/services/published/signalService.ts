// Simulates the service for trading signals. In its requests and responses, a strategy is called "signal" or "kol_signal", and its
// signals to buy or sell a coin are mostly called "alerts".

import type { FastifyInstance } from 'fastify';
import { RejectedRequestError } from '../../../account/RejectedRequestError';
import { demoUserId } from '../../../core/demoAccount';
import { oncePerWorld } from '../../../core/oncePerWorld';
import type { Service, World } from '../../../core/service';
import { day } from '../../../core/spans';
import type { Pair } from '../../../market/pairs';
import { jsonObjectsIn } from '../../../market/wire';
import type { Exchange } from '../../exchange';
import { type Signal, signalsBetween } from '../../kinds/copy/signal';
import { expertShare, ownStrategy, strategies, type Strategy } from '../../kinds/copy/strategies';
import { roundSignals } from '../../kinds/martingale/oversold';
import { pageOf } from '../../pages';
import {
  authenticatedRoute,
  type PublicRequestContext,
  publicRoute,
  type RequestContext,
} from '../authenticatedRoute';

/** Milliseconds of signal history. */
const historyDuration = 30 * day;

const strategyOf = ({ params }: Pick<PublicRequestContext, 'params'>): Strategy => {
  const strategy = strategies.find(({ id }) => id === params.id);
  if (!strategy) throw new RejectedRequestError(-1, 'unknown strategy');
  return strategy;
};
const pairsOf = ({ market }: Exchange, { coins }: Pick<Strategy, 'coins'>): Pair[] =>
  coins.flatMap((coin) => market.find(`${coin}/USDT`) ?? []);
const namesOf = ({ base, quote }: Pair) => ({ base, quote });

const strategyToWire = (exchange: Exchange, strategy: Strategy) => ({
  kol_signal_id: strategy.id,
  properties: { title: { en: strategy.title } },
  kol_info: {
    display_name: strategy.expert?.nickname ?? '',
    user_id: strategy.expert?.userId,
  },
  symbols: pairsOf(exchange, strategy).map(namesOf),
  ...(strategy.copiedCoins && {
    trade_symbols: pairsOf(exchange, { coins: [...strategy.coins, ...strategy.copiedCoins] }).map(namesOf),
  }),
  market: strategy.leverage ? 'perpFutures' : 'spot',
  signal_type: 'breakout',
  signal_param: '',
  share_ratio: strategy.expert ? expertShare : '0',
  smart_copy_enabled: strategy.isCopyDisabled ? 0 : 1,
  compound: false,
  loss_stop_ratio: '-0.1',
  profit_stop_ratio: '0.3',
  default_leverage: strategy.leverage?.default ?? 1,
  max_leverage: strategy.leverage?.max ?? 1,
});

/** Signals of the last 30 days. They are calculated from the start of a day, so that past ones don't change during the day. */
const recentSignalsOf = ({ market, events }: Exchange, pair: Pair): Signal[] => {
  const now = events.now();
  return signalsBetween(market, pair, Math.floor((now - historyDuration) / day) * day, now);
};
const signalToWire = (pair: Pair, { time, price, type }: Signal) => ({
  alert_id: `${pair.base}-${time}`,
  ...namesOf(pair),
  time,
  price: price.toFixed(pair.decimals),
  signal: type,
  market: pair.kind === 'perpetual' ? 'perpFutures' : 'spot',
});
/** Recent signals of a request's strategy, the latest first. */
const alertsOf = (context: RequestContext) => {
  const { exchange } = context;
  return pairsOf(exchange, strategyOf(context))
    .flatMap((pair) => recentSignalsOf(exchange, pair).map((signal) => signalToWire(pair, signal)))
    .toSorted((a, b) => b.time - a.time);
};

/** Value over time of 10,000 USDT that follow the signals, split equally between the coins. `period`: days, or 0 for a year. */
const performanceOf = (exchange: Exchange, strategy: Strategy, period: number) => {
  const { market, events } = exchange;
  const [now, points] = [events.now(), 120];
  const start = now - (period > 0 ? Math.min(period, 365) : 365) * day;
  const pairs = pairsOf(exchange, strategy);
  const totalValues = Array.from({ length: points + 1 }, () => 0);
  for (const pair of pairs) {
    const signals = signalsBetween(market, pair, start, now);
    let [money, coins, nextSignal] = [10_000 / pairs.length, 0, 0];
    for (let i = 0; i <= points; i += 1) {
      const time = start + ((now - start) * i) / points;
      for (; (signals[nextSignal]?.time ?? Infinity) <= time; nextSignal += 1) {
        const { price = 0, type } = signals[nextSignal] ?? {};
        [money, coins] = type === 'long' ? [0, money / price] : [coins * price, 0];
      }
      totalValues[i] = (totalValues[i] ?? 0) + money + coins * market.price(pair, time);
    }
  }
  return totalValues.map((value) => value.toFixed(2));
};

interface Subscription {
  symbols: { base: string; quote: string }[];
  expired_at: number;
}
/** By user id and strategy id. The demo user has one subscription, which has expired. */
const subscriptionsIn = oncePerWorld(
  ({ clock }) =>
    new Map<string, Subscription>([
      [`${demoUserId} 2`, { symbols: [{ base: 'SOL', quote: 'USDT' }], expired_at: clock.now() - 3 * day }],
    ]),
);

const subscribe = (context: RequestContext): Subscription => {
  const { world, exchange, userId, body } = context;
  const strategy = strategyOf(context);
  const selectedCoins = new Set(jsonObjectsIn(body.symbols).map((pair) => pair.base));
  const subscriptions = subscriptionsIn(world);
  const key = `${userId} ${strategy.id}`;
  const symbols = pairsOf(exchange, strategy)
    .map(namesOf)
    .filter(({ base }) => selectedCoins.has(base));
  // A subscription needs at least one coin.
  if (symbols.length === 0) throw new RejectedRequestError(-1, 'one coin keeps its alerts');
  const [now, currentExpiry = 0] = [exchange.events.now(), subscriptions.get(key)?.expired_at];
  // Another choice of coins doesn't extend a running subscription.
  const expiry = currentExpiry > now ? currentExpiry : now + 30 * day;
  // -1 means that the subscription never expires.
  const subscription = { symbols, expired_at: strategy.isUnlimited ? -1 : expiry };
  subscriptions.set(key, subscription);
  return subscription;
};

const registerStrategies = (app: FastifyInstance, world: World) => {
  app.get(
    '/',
    publicRoute(world, ({ exchange, query }) => {
      // Small pages, so that the list has more than one.
      const { results, next_page_token } = pageOf(strategies, { ...query, limit: 3 });
      return {
        signals: results.map((strategy) => strategyToWire(exchange, strategy)),
        page_token: next_page_token,
      };
    }),
  );
  app.get(
    '/:id/',
    publicRoute(world, (context) => strategyToWire(context.exchange, strategyOf(context))),
  );
  app.get(
    '/:id/performance/',
    publicRoute(world, (context) => {
      const strategy = strategyOf(context);
      const { period = '30' } = context.query;
      const data = performanceOf(context.exchange, strategy, Number(period));
      return { kol_signal_id: strategy.id, period, values: { data } };
    }),
  );

  app.get(
    '/:id/alert/',
    authenticatedRoute(world, (context) => {
      const { results, next_page_token } = pageOf(alertsOf(context), context.query);
      return { alerts: results, page_token: next_page_token };
    }),
  );
  const alertRoute = (find: (context: RequestContext) => ReturnType<typeof signalToWire> | undefined) =>
    authenticatedRoute(world, (context) => {
      const alert = find(context);
      if (!alert) throw new RejectedRequestError(-1, 'unknown signal');
      return alert;
    });
  app.get(
    '/:id/alert/:alertId',
    alertRoute((context) => alertsOf(context).find(({ alert_id }) => alert_id === context.params.alertId)),
  );
  app.get(
    '/:id/previous_alert/',
    // The latest signal before `time`, of any coin if `base` is missing.
    alertRoute((context) => {
      const { base, time = Infinity } = context.query;
      return alertsOf(context).find((alert) => (!base || alert.base === base) && alert.time < Number(time));
    }),
  );
  // Alerts for the selected pairs only, written as "BTC_USDT".
  app.post(
    '/:id/history_alert/',
    authenticatedRoute(world, (context) => {
      const selectedSymbols = new Set(Array.isArray(context.body.symbols) ? context.body.symbols : []);
      return alertsOf(context).filter(({ base, quote }) => selectedSymbols.has(`${base}_${quote}`));
    }),
  );
  app.get(
    '/:id/subscription/',
    authenticatedRoute(world, (context) => {
      const subscription = subscriptionsIn(world).get(`${context.userId} ${strategyOf(context).id}`);
      if (!subscription) throw new RejectedRequestError(-1, 'not subscribed');
      return subscription;
    }),
  );
  app.post('/:id/subscription/', authenticatedRoute(world, subscribe));
};

/** The latest signal of each pair. For martingale bots, the conditions that can start a round. */
const latestSignals = ({ exchange, body }: PublicRequestContext) => {
  const { symbols, filter_option_all_symbols: areAll, hm_order_type } = body;
  if (hm_order_type === 'martingale') return { signals: roundSignals };
  const selectedSymbols = new Set(
    (Array.isArray(symbols) ? symbols : []).map((name) => String(name).replace('_', '/')),
  );
  const allPairs = strategies.flatMap((strategy) => (strategy.leverage ? [] : pairsOf(exchange, strategy)));
  const pairs =
    areAll === true ? allPairs : [...selectedSymbols].flatMap((name) => exchange.market.find(name) ?? []);
  return {
    signals: pairs.slice(0, 20).flatMap((pair) => {
      const lastSignal = recentSignalsOf(exchange, pair).at(-1);
      return lastSignal ? signalToWire(pair, lastSignal) : [];
    }),
  };
};

/** Strategies of experts with their signals. These are calculated from prices by the same rule as those of signal bots. */
export const signalService: Service = {
  hosts: ['signalHost'],
  register: (app, world) => {
    app.get(
      '/user_signal/',
      authenticatedRoute(world, ({ exchange }) => ({ signals: [strategyToWire(exchange, ownStrategy)] })),
    );
    app.post('/signal/multi_list', authenticatedRoute(world, latestSignals));
    void app.register(
      (scope, _options, done) => {
        registerStrategies(scope, world);
        done();
      },
      { prefix: '/signal/kol_signal' },
    );
  },
};
