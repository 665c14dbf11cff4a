// Opens simulated bots with a stop-loss for tests.

import { createMarket } from '../../market/market';
import type { JsonObject } from '../../market/wire';
import { openExchange, start, user } from './forTests';

const market = createMarket(1);
const price = market.price(market.find('BTC.PERP/USDT')!, start);
/** The initial price times a factor. */
export const at = (factor: number) => (price * factor).toFixed(1);
/** The same for coin-margined pairs, which trade dollars. */
export const inverse = (factor: number) => (1 / (price * factor)).toFixed(9);

const range = { top: at(1.1), bottom: at(0.9), row: 30, grid_type: 'geometric' };
const spotGrid = { ...range, base: 'BTC', quote: 'USDT', quote_total_investment: '3000' };
const futures = { ...range, base: 'BTC.PERP', quote: 'USDT', leverage: '2', quote_investment: '3000' };
const coinMargined = {
  ...futures,
  base: 'USDT.PERP',
  quote: 'BTC',
  top: inverse(0.9),
  bottom: inverse(1.1),
  quote_investment: '0.05',
};
const martingaleCoin = {
  base: 'BTC.PERP',
  trend: 'long',
  leverage: '2',
  price_scale_type: 'percentage',
  price_scale_param: '0.02',
  take_profit_ratio: '0.1',
  safety_orders: 8,
  volume_scale: '1',
};
export const hedge = {
  base: 'BTC.PERP',
  quote: 'USDT',
  long: { ...futures, trend: 'long' },
  short: { ...futures, trend: 'short' },
};

interface StopCase {
  type: string;
  request: JsonObject;
  /** Changes the price so that the stop-loss is reached: below 1 for a fall. */
  stopFactor: number;
  /** The stop-loss, as the app sends it. */
  stop: JsonObject;
  /** Limit price of the stop, which is not reached with it. Undefined for bots that always close at the market price. */
  limit?: JsonObject;
  canPause?: boolean;
  isCopy?: boolean;
}
const below = { value: at(0.95) };
const above = { value: at(1.05) };
const futuresGrid = { type: 'future_grid_v4', canPause: true };
export const stopCases: Record<string, StopCase> = {
  'long grid': {
    ...futuresGrid,
    request: { ...futures, trend: 'long' },
    stopFactor: 0.94,
    stop: below,
    limit: { limit_price: at(0.945) },
  },
  'short grid': {
    ...futuresGrid,
    request: { ...futures, trend: 'short' },
    stopFactor: 1.06,
    stop: above,
    limit: { limit_price: at(1.055) },
  },
  'neutral grid, lower stop': {
    ...futuresGrid,
    request: { ...futures, trend: 'no_trend' },
    stopFactor: 0.94,
    stop: below,
    limit: { limit_price: at(0.945) },
  },
  'neutral grid, upper stop': {
    ...futuresGrid,
    request: { ...futures, trend: 'no_trend' },
    stopFactor: 1.06,
    stop: { value: '', stop_high_price: at(1.05) },
    limit: { limit_high_price: at(1.055) },
  },
  // Displayed as long: it is short in dollars.
  'coin-margined grid': {
    ...futuresGrid,
    request: { ...coinMargined, trend: 'short' },
    stopFactor: 0.94,
    stop: { value: inverse(0.95) },
    limit: { limit_price: inverse(0.945) },
  },
  'neutral coin-margined grid': {
    ...futuresGrid,
    request: { ...coinMargined, trend: 'no_trend' },
    stopFactor: 1.06,
    // "High" refers to displayed prices.
    stop: { value: '', stop_high_price: inverse(1.05) },
    limit: { limit_high_price: inverse(1.055) },
  },
  'copied grid': {
    ...futuresGrid,
    request: { ...futures, trend: 'long' },
    stopFactor: 0.94,
    stop: below,
    limit: { limit_price: at(0.945) },
    isCopy: true,
  },
  'grid with a loss in dollars': {
    ...futuresGrid,
    request: { ...futures, trend: 'long' },
    stopFactor: 0.94,
    stop: { value: '-50', stop_type: 'profit_amount' },
  },
  hedge: {
    type: 'future_hedge_grid',
    request: hedge,
    stopFactor: 0.94,
    stop: { ...below, trend: 'all', direction: '-1' },
  },
  'futures martingale': {
    type: 'futures_martingale',
    request: { base: 'BTC.PERP', quote: 'USDT', total_invest: '500', portfolio: [martingaleCoin] },
    stopFactor: 0.94,
    stop: below,
  },
  'spot grid': { type: 'grid_v5', canPause: true, request: spotGrid, stopFactor: 0.94, stop: below },
  'loan grid': {
    type: 'gridLeverage',
    request: { ...spotGrid, trend: 'long', leverage: '3' },
    stopFactor: 0.94,
    stop: below,
  },
};

/** Pauses a bot and turns its stops off. */
export const pauseWithoutStops = {
  is_pause_immediate: true,
  stop_profit_enabled: false,
  stop_loss_enabled: false,
};

/** What a bot contains after its stop-loss has ended it. */
export const endedByStop = { status: 'canceled', reason: 'loss_stop' };

/** Opens the bot of a case, with additional fields of the request. Its stop-loss is not set before `setStop`. */
export const openStopCase = (name: string, changes: JsonObject = {}) => {
  const { type, request: defaultRequest, stopFactor, stop, limit, isCopy } = stopCases[name]!;
  const request = { ...defaultRequest, ...changes };
  const { exchange, jump } = openExchange();
  const { holdings } = exchange;
  const leader = isCopy ? holdings.create(user, type, request) : undefined;
  if (leader) leader.share = { id: 'lead', settings: { share_ratio: '0.1' } };
  const bot = holdings.create(user, type, {
    ...request,
    ...(leader && { copy_type: 'copy_trade', copy_from: leader.id }),
  });
  const act = (action: string, body: JsonObject = {}) => holdings.act(user, bot.id, action, body);
  /** Multiplies the price of BTC, and waits three seconds. */
  const step = (factor: number) => {
    exchange.market.stepCoin('BTC', factor, exchange.events.now());
    jump(3000);
  };
  return {
    exchange,
    bot,
    act,
    step,
    /** `isLimited`: the stop-loss waits for its limit price. `delay`: seconds before it closes the bot. */
    setStop: ({ isLimited = false, delay }: { isLimited?: boolean; delay?: number } = {}) =>
      act('trigger_price', {
        list: [
          {
            type: 'stop-loss',
            stop_type: isLimited ? 'price_limit' : 'price',
            direction: '',
            ...stop,
            ...(isLimited && limit),
            ...(delay && { stop_delay: delay }),
          },
        ],
      }),
    reachStop: () => step(stopFactor),
    /** Trades since the given number that aren't part of the closing. */
    openedSince: (count: number) =>
      bot.history.trades.slice(count).filter(({ tag }) => tag !== 'close_position'),
  };
};
