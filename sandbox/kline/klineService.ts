import { fail, ok } from '../core/envelope';
import type { Service } from '../core/service';
import { candlesOf } from './candlesOf';

interface CandleQuery {
  base: string;
  quote: string;
  market: string;
  interval: string;
  /** In seconds. */
  start: number;
  end: number;
}

const query = {
  type: 'object',
  required: ['base', 'quote', 'market', 'interval', 'start', 'end'],
  properties: { start: { type: 'integer' }, end: { type: 'integer' } },
};
/** More candles than this are never sent at once: the newest are kept. */
const mostCandles = 2000;

/** The candles of the past, over plain requests. */
export const klineService: Service = {
  hosts: ['klineHost'],
  register: (app, { clock, market }) => {
    app.get<{ Querystring: CandleQuery }>(
      '/query_unite_candle_data',
      { schema: { querystring: query } },
      ({ query: asked }) => {
        const pair = market.find(`${asked.base}/${asked.quote}`);
        if (pair?.market !== asked.market)
          return fail(1001, `${asked.base}/${asked.quote} is not traded on ${asked.market}`);
        const [from, to] = [asked.start * 1000, asked.end * 1000];
        const candles = candlesOf(market, pair, asked.interval, from, to, clock.now()).slice(-mostCandles);
        return ok({ history_price: candles.map((candle) => ({ ...candle, time: candle.time / 1000 })) });
      },
    );
  },
};
