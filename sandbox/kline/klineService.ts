/*
 * Serves past candles of one pair for a span of time. The query is checked first, then the pair is
 * looked up, and the market's candles are converted to the wire format.
 */
import { fail, ok } from '../core/envelope';
import type { Service } from '../core/service';
import { candleToWire, pairOf } from '../market/wire';

interface CandleQuery {
  base: string;
  quote: string;
  market: string;
  interval: string;
  /** In seconds. */
  start: number;
  end: number;
}

/**
 * Query values arrive as text. Declaring integers makes Fastify convert `start` and `end`, and
 * reject requests where that fails.
 */
const query = {
  type: 'object',
  required: ['base', 'quote', 'market', 'interval', 'start', 'end'],
  properties: { start: { type: 'integer' }, end: { type: 'integer' } },
};

/** The candles of the past, over plain requests. */
export const klineService: Service = {
  hosts: ['klineHost'],
  register: (app, { clock, market }) => {
    app.get<{ Querystring: CandleQuery }>(
      '/query_unite_candle_data',
      { schema: { querystring: query } },
      ({ query: asked }) => {
        const pair = pairOf(market, { ...asked });
        if (!pair) return fail(1001, `${asked.base}/${asked.quote} is not traded on ${asked.market}`);
        // The query counts in seconds, the market in milliseconds.
        const [from, to] = [asked.start * 1000, asked.end * 1000];
        const candles = market.candles(pair, asked.interval, from, to, clock.now());
        return ok({ history_price: candles.map(candleToWire) });
      },
    );
  },
};
