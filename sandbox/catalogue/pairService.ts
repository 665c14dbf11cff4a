/*
 * Serves the lists of pairs, their current trading states and the stock tokens. Records are built
 * anew for each request, but relative to the time of registration, while the states follow the
 * clock.
 */
import { ok } from '../core/envelope';
import type { Service } from '../core/service';
import { marketRecords } from './marketRecords';
import { areStocksTraded } from './stockHours';
import { stockTokens } from './stockTokens';

/** Somebody is always at work somewhere. */
const maintained = new Set(['DOT/BTC', 'DOT.PERP/USDT']);

const [running, stopped] = [1, 2];

export const pairService: Service = {
  hosts: ['publicApiHost'],
  register: (app, { clock, market }) => {
    // Read once, so that a delisting time calculated from it doesn't move from request to request.
    const startTime = clock.now();
    app.get('/spot_markets/', () => ok(marketRecords(market, startTime, ['spot'])));
    app.get('/future_markets/', () => ok(marketRecords(market, startTime, ['perpetual', 'coinMargined'])));
    app.get('/meme/spot_markets/', () => ok(marketRecords(market, startTime, ['meme'])));

    app.get('/symbols_status', () => {
      const areClosed = !areStocksTraded(clock.now());
      return ok(
        market.pairs.map(({ symbol, tags }) => {
          // Outside stock hours, a pair with this tag has both states stopped. A maintained pair
          // without it has only `state` stopped.
          const isClosed = areClosed && tags.includes('us_token_contract');
          return {
            symbol,
            state: isClosed || maintained.has(symbol) ? stopped : running,
            stock_state: isClosed ? stopped : running,
          };
        }),
      );
    });

    app.get('/us_stock_tokens/', () => ok(stockTokens));
  },
};
