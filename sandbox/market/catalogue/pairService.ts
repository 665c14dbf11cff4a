// Simulates the service for pairs.

import { fail, ok } from '../../core/envelope';
import type { Service } from '../../core/service';
import { isMaintained } from '../maintenance';
import type { Pair } from '../pairs';
import { marketRecords } from './marketRecords';
import { areStocksTraded } from './stockHours';
import { stockTokens } from './stockTokens';

/** Values of `state` (can the pair be traded?) and `stock_state` (is the stock exchange open?) in responses. */
const [running, stopped] = [0, 2];

/** Coins that are missing in the US edition. */
const missingInUs: ReadonlySet<string> = new Set(['XRP', 'DOGE', 'LINK', 'ADA']);

export const pairService: Service = {
  hosts: ['publicApiHost'],
  register: (app, { clock, market }) => {
    const startTime = clock.now();
    app.get('/spot_markets/', () => ok(marketRecords(market, startTime, ['spot'])));
    app.get('/future_markets/', () => ok(marketRecords(market, startTime, ['perpetual', 'coinMargined'])));
    app.get('/meme/spot_markets/', () => ok(marketRecords(market, startTime, ['meme'])));

    app.get('/spot_markets_us/', () =>
      ok(marketRecords(market, startTime, ['spot']).filter(({ base }) => !missingInUs.has(base))),
    );

    // `us_token_contract`: futures of US stocks, which pause while the stock exchange is closed. `isMaintained`: trading in the
    // pair is suspended for maintenance.
    const stateOf = ({ symbol, tags }: Pair) => {
      const isClosed = tags.includes('us_token_contract') && !areStocksTraded(clock.now());
      return {
        symbol,
        state: isClosed || isMaintained(symbol) ? stopped : running,
        stock_state: isClosed ? stopped : running,
      };
    };
    // The app uses both spellings.
    for (const path of ['/symbols_status', '/symbols_status/'])
      app.get(path, () => ok(market.pairs.map(stateOf)));
    app.get<{ Querystring: { symbol?: string } }>('/symbol_status/', ({ query: { symbol = '' } }) => {
      const pair = market.find(symbol);
      return pair ? ok(stateOf(pair)) : fail(-1, `There is no ${symbol}`);
    });
    // `futures_coins` can be transferred between spot and futures.
    app.get('/spot_futures_coins/', () => {
      const perpetuals = market.pairs.filter(({ kind }) => kind === 'perpetual');
      return ok({
        futures_coins: perpetuals.map(({ base }) => ({
          coin: base.replace('.PERP', ''),
          futures_coin: 'enabled',
          futures_usdt: 'enabled',
        })),
        // Despite the name, these are pairs, and only those whose trading is suspended.
        spot_coins: market.pairs
          .filter(({ kind, symbol }) => kind === 'spot' && isMaintained(symbol))
          .map(stateOf),
      });
    });

    app.get('/us_stock_tokens/', () => ok(stockTokens));
  },
};
