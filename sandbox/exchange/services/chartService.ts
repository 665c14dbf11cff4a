// Simulates the service for the trades in charts.

import { fail, ok } from '../../core/envelope';
import type { Service } from '../../core/service';

/** Maximum number of trades in a response. */
const maxTrades = 500;

interface Query {
  base: string;
  quote: string;
  /** In milliseconds. */
  start_time: number;
  end_time: number;
}
const query = {
  type: 'object',
  required: ['base', 'quote', 'start_time', 'end_time'],
  properties: { start_time: { type: 'integer' }, end_time: { type: 'integer' } },
};

/** Trades of a pair, for the chart with the shortest interval. */
export const chartService: Service = {
  hosts: ['botTradeHost'],
  register: (app, { clock, market }) => {
    app.get<{ Querystring: Query }>(
      '/kline/smart_trades_history',
      { schema: { querystring: query } },
      ({ query: { base, quote, start_time, end_time } }) => {
        const pair = market.find(`${base}/${quote}`);
        if (!pair) return fail(1001, `${base}/${quote} is not traded`);
        // The newest come first, so older ones are omitted if there are too many.
        const trades = market.trades(pair, start_time, Math.min(end_time, clock.now()));
        return ok(
          trades.slice(0, maxTrades).map(({ time, price }) => ({ timestamp: time, price: String(price) })),
        );
      },
    );
  },
};
