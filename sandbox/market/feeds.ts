// Simulates the channels of live market data.

import type { Feed } from './feed';
import { candleStartsOf } from './intervals';
import type { Market } from './market';
import { orderBookFeed } from './orderBookFeed';
import type { Pair } from './pairs';
import { tickerFeedV2, tickerFeedV3 } from './tickerFeed';
import { candleToWire, type JsonObject, pairMessageFields, pairOf } from './wire';

/** Pairs to which the app has subscribed. Unknown ones are left out. */
const pairsOf = (market: Market, items: JsonObject[]): Pair[] =>
  items.flatMap((item) => pairOf(market, item) ?? []);

/** Sends the trades of the last 90 seconds first, then only new ones. */
const tradesFeed: Feed = {
  period: 1000,
  open: (market, items) => {
    const pairs = pairsOf(market, items);
    let lastTime = 0;
    return (now) => {
      const [from, isFirst] = [lastTime || now - 90_000, !lastTime];
      lastTime = now;
      return pairs.flatMap((pair): unknown[] => {
        const list = market.trades(pair, from, now).map(({ id, price, amount, side, time }) => ({
          base: pair.base,
          quote: pair.quote,
          origin_id: id,
          price,
          quantity: amount,
          // Marks purchases, contrary to its name.
          buyer_maker: side === 'buy',
          timestamp: time,
        }));
        // The first message is an object, the later ones are lists.
        if (isFirst) return [{ action: 'since', data: list }];
        return list.length ? [list] : [];
      });
    };
  },
};

/** Sends a message for each pair. */
const klineFeed: Feed = {
  period: 1000,
  open: (market, items) => (now) =>
    items.flatMap((item) => {
      const pair = pairOf(market, item);
      const interval = String(item.interval);
      const candleStarts = candleStartsOf(interval);
      if (!pair || !candleStarts) return [];
      // Only the current candle starts in this range.
      const [candle] = market.candles(pair, interval, candleStarts.startOf(now), now, now);
      return candle ? { ...pairMessageFields(pair), interval, candle: candleToWire(candle) } : [];
    }),
};

/** Sends all pairs in one message. */
const indexFeed: Feed = {
  period: 1000,
  open: (market, items) => {
    const pairs = pairsOf(market, items);
    return (now) => [
      pairs.map((pair) => {
        const { indexPrice, markPrice, nextRate, nextTime } = market.funding(pair, now);
        return {
          ...pairMessageFields(pair),
          index_price: indexPrice,
          mark_price: markPrice,
          next_funding_rate: nextRate,
          next_funding_time: nextTime,
        };
      }),
    ];
  },
};

/** Sends the prices by which the app values balances, all pairs in one message. */
const currencyPriceFeed: Feed = {
  period: 1000,
  open: (market, items) => {
    const pairs = pairsOf(market, items);
    return (now) => [pairs.map((pair) => ({ b: pair.base, q: pair.quote, p: market.price(pair, now) }))];
  },
};

const sharedFeeds: [string, Feed][] = [
  ['order.book', orderBookFeed],
  ['trades.history', tradesFeed],
  ['kline', klineFeed],
  ['future.indexes', indexFeed],
];

/** Channels by name, for both versions of the service. */
export const feedsV2 = new Map([
  ...sharedFeeds,
  ['tickers.price', tickerFeedV2],
  ['balance.tickers.price', currencyPriceFeed],
]);
export const feedsV3 = new Map([...sharedFeeds, ['tickers.price', tickerFeedV3]]);
