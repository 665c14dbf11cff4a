// Simulates the candles of on-chain tokens.

import { candleStartsOf } from '../../market/intervals';
import type { Candle } from '../../market/market';
import { type ChainToken, pairOfToken, priceOfToken, textOfNumber } from '../tokens';
import type { ChainContext } from '../view';
import { launchedAt } from './supply';
import { trafficOf } from './traffic';

const defaultCount = 200;

/** Candles of the exchange's pair whose price the token follows, converted to the price of the token. */
const exchangeCandles = (
  context: ChainContext,
  token: ChainToken,
  interval: string,
  from: number,
  to: number,
): Candle[] => {
  const { market, time: now } = context;
  const pair = pairOfToken(market, token);
  if (pair) {
    const factor = token.follows?.factor ?? 1;
    return market.candles(pair, interval, from, to, now).map((candle) => ({
      ...candle,
      open: candle.open * factor,
      high: candle.high * factor,
      low: candle.low * factor,
      close: candle.close * factor,
    }));
  }
  const candleStarts = candleStartsOf(interval);
  const price = priceOfToken(market, token, now);
  const candles: Candle[] = [];
  // Without a pair, only USDT has a price, and it is constant.
  if (candleStarts && price !== undefined)
    for (
      let time = candleStarts.startOf(Math.min(to, now));
      time >= from;
      time = candleStarts.startOf(time - 1)
    )
      candles.unshift({ time, open: price, high: price, low: price, close: price, volume: 0 });
  return candles;
};

/** The latest candles before a time, the oldest first. Their volume is that of the chain. */
export const candlesOf = (
  context: ChainContext,
  token: ChainToken,
  { interval = '', end_time = '', limit = '' }: Record<string, string>,
) => {
  const candleStarts = candleStartsOf(interval);
  const { world, time: now } = context;
  const count = Math.min(1000, Number(limit) || defaultCount);
  // Candles that start at end_time are excluded.
  const to = Math.min(now, (Number(end_time) || now + 1) - 1);
  const launch = launchedAt(world, token);
  if (!candleStarts || to < launch) return { hasMore: false, data: [] };
  let from = candleStarts.startOf(to);
  for (let i = 1; i < count && from > launch; i += 1) from = candleStarts.startOf(from - 1);
  const candles = exchangeCandles(context, token, interval, Math.max(from, launch), to);
  return {
    hasMore: from > launch,
    data: candles.map(({ time, open, high, low, close }) => {
      // `trafficOf` excludes trades at its start, so that is the last millisecond before the candle.
      const { buyVolume, sellVolume } = trafficOf(
        context,
        token,
        time - 1,
        Math.min(now, candleStarts.after(time) - 1),
      );
      return {
        time,
        open: textOfNumber(open),
        high: textOfNumber(high),
        low: textOfNumber(low),
        close: textOfNumber(close),
        // In tokens: `trafficOf` returns dollars.
        volume: textOfNumber((buyVolume + sellVolume) / close),
      };
    }),
  };
};
