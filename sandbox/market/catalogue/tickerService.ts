// Simulates the services for tickers.

import { ok } from '../../core/envelope';
import type { Service, World } from '../../core/service';
import { type Pair, spotMarket } from '../pairs';
import { isJsonObject, type JsonObject, jsonObjectsIn, pairOf } from '../wire';
import { coinNames } from './coinNames';

const toTicker = ({ clock, market }: World, pair: Pair) => {
  const now = clock.now();
  // `fiat` is the price in USDT.
  const { price, fiat, change, high, low, baseVolume, quoteVolume } = market.ticker(pair, now);
  const priceIn = (coin: string) => {
    const coinPair = market.find(`${coin}/USDT`);
    return coinPair && Number((fiat / market.price(coinPair, now)).toPrecision(8));
  };
  return {
    base: pair.base,
    quote: pair.quote,
    market: pair.market,
    price,
    fiat,
    high,
    low,
    volume: baseVolume,
    volume_to: quoteVolume,
    // Despite its name, a fraction: 0.05 is 5%.
    change_percent: change,
    full_name: coinNames.get(pair.base) ?? pair.base,
    BTCValue: priceIn('BTC'),
    ETHValue: priceIn('ETH'),
  };
};

/** Tickers of the pairs in `mbq`, a list of market, base and quote. For pairs in USD, returns the prices in USDT. */
const tickersOf = (world: World, body: unknown): object[] => {
  const requestedPairs = isJsonObject(body) ? jsonObjectsIn(body.mbq) : [];
  return requestedPairs.flatMap((item: JsonObject) => {
    const isInDollars = item.quote === 'USD';
    if (isInDollars && item.base === 'USDT')
      return { base: 'USDT', quote: 'USD', market: spotMarket, price: 1, fiat: 1, change_percent: 0 };
    const pair = pairOf(world.market, isInDollars ? { ...item, quote: 'USDT' } : item);
    return pair ? { ...toTicker(world, pair), ...(isInDollars && { quote: 'USD' }) } : [];
  });
};

export const tickerService: Service = {
  hosts: ['tickerHost'],
  register: (app, world) => {
    app.post('/get_tickers_index', ({ body }) => ok(tickersOf(world, body)));
  },
};

/** Milliseconds between two messages. */
const updateInterval = 1000;
const parse = (text: string): unknown => {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
};

/**
 * Sends tickers every second: of the pairs in `mbq`, or of a whole `market`. The app has a path for each, but the message alone
 * decides.
 */
export const liveTickerService: Service = {
  hosts: ['tickerSocket'],
  register: (app, world) => {
    for (const path of ['/ws/ticker', '/ws/ticker/market'])
      app.get(path, { websocket: true }, (socket) => {
        let stop: (() => void) | undefined;
        socket.on('message', (text) => {
          const subscription = parse(String(text));
          stop?.();
          if (!isJsonObject(subscription) || !(subscription.market || subscription.mbq)) return;
          const pairs = world.market.pairs.filter(({ market }) => market === subscription.market);
          const push = () => {
            const data = subscription.market
              ? pairs.map((pair) => toTicker(world, pair))
              : tickersOf(world, subscription);
            socket.send(JSON.stringify({ data }));
          };
          push();
          stop = world.clock.every(updateInterval, push);
        });
        socket.on('close', () => stop?.());
      });
  },
};
