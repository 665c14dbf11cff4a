// Simulates the services for historical candles.

import { fail, ok } from '../core/envelope';
import type { Service } from '../core/service';
import { day } from '../core/spans';
import type { Candle } from './market';
import type { Pair } from './pairs';
import { candleToWire, type JsonObject, jsonObjectsIn, pairOf } from './wire';

interface CandleQuery {
  base: string;
  quote: string;
  /** Id of an exchange's market. Futures pairs also accept that of the spot market. */
  market: string;
  interval: string;
  /** In seconds. */
  start: number;
  end: number;
}

/**
 * Declares just the two times as integers, so that the handler gets numbers rather than query
 * texts. The interval can be any text here; for an unknown one, `market.candles` returns an empty
 * list, and the response is still a success.
 */
const query = {
  type: 'object',
  required: ['base', 'quote', 'market', 'interval', 'start', 'end'],
  properties: { start: { type: 'integer' }, end: { type: 'integer' } },
};

/** Prices are texts here, unlike in live candles. */
const toRow = ({ decimals }: Pair, candle: Candle) => {
  const { open, high, low, close, ...others } = candleToWire(candle);
  // Pads with zeros to the pair's precision: with two decimals, 68000.5 becomes "68000.50".
  const text = (price: number) => price.toFixed(decimals);
  return { ...others, open: text(open), high: text(high), low: text(low), close: text(close) };
};

/** Historical candles. */
export const klineService: Service = {
  hosts: ['klineHost'],
  register: (app, { clock, market }) => {
    app.get<{ Querystring: CandleQuery }>(
      '/query_unite_candle_data',
      { schema: { querystring: query } },
      ({ query: candleQuery }) => {
        const pair = pairOf(market, { ...candleQuery });
        if (!pair)
          return fail(
            1001,
            `${candleQuery.base}/${candleQuery.quote} is not traded on ${candleQuery.market}`,
          );
        // The market calculates in milliseconds. Both bounds apply to the start of a candle, so
        // one that began before `to` is included even if it is unfinished: daily candles from 20
        // October to noon on 22 December are 12 + 30 + 22 = 64.
        const [from, to] = [candleQuery.start * 1000, candleQuery.end * 1000];
        const candles = market.candles(pair, candleQuery.interval, from, to, clock.now());
        return ok({ history_price: candles.map((candle) => toRow(pair, candle)) });
      },
    );
  },
};

/** Prices of the last 24 hours for the charts of the home page. */
export const dayLineService: Service = {
  hosts: ['kolPApi'],
  register: (app, { clock, market }) => {
    app.post<{ Body: JsonObject }>('/kline/home_hot_klines', ({ body }) => {
      const now = clock.now();
      // Leaves out unknown pairs, so the result can be shorter than the request. The requested
      // `base` and `quote` are returned with the prices to identify each entry.
      const list = jsonObjectsIn(body.list).flatMap(({ base, quote }) => {
        const pair = pairOf(market, { base, quote });
        // Selects the hourly candles that start within the last 24 hours: at 12:30, those from
        // 13:00 yesterday to 12:00 today. The last is still running, so its close is the current
        // price.
        const candles = pair ? market.candles(pair, '1h', now - day, now, now) : [];
        return pair ? [{ base, quote, prices: candles.map(({ close }) => close) }] : [];
      });
      return ok({ list });
    });
  },
};
