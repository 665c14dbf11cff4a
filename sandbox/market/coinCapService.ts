// Simulates the service for market capitalizations.

import { ok } from '../core/envelope';
import type { Service, World } from '../core/service';
import { circulatingSupplyOf, isPlain } from './coins';
import type { Pair } from './pairs';

/** Tokens that represent something else, such as stocks, don't count as coins. Stablecoins do. */
const isCoin = ({ kind, quote, tags }: Pair) =>
  kind === 'spot' && quote === 'USDT' && (tags.includes('stablecoin') || isPlain({ tags }));

/**
 * The filter lets through a single quote currency, USDT, so the prices share one unit and the caps
 * can be added up and sorted.
 */
const capsAt = (market: World['market'], time: number) =>
  market.pairs.filter(isCoin).map((pair) => {
    const { price, change } = market.ticker(pair, time);
    return { coin: pair.base, price, change_24h: change, market_cap: price * circulatingSupplyOf(pair) };
  });

/**
 * The minimum of 1 matters for the `slice` in the list route: a negative limit would cut entries
 * off the end instead of limiting the list.
 */
const query = {
  type: 'object',
  required: ['limit'],
  properties: { limit: { type: 'integer', minimum: 1 } },
};

/** Market capitalization of each coin, and of all together. */
export const coinCapService: Service = {
  hosts: ['coinCapHost'],
  register: (app, { clock, market }) => {
    app.get('/query_coin_market_cap_total_value', () => {
      const caps = capsAt(market, clock.now());
      const total = caps.reduce((sum, { market_cap }) => sum + market_cap, 0);
      // Undoes each coin's change to get its cap 24 hours earlier, with the same supply: 105 at a
      // change of 0.05 was 100. With a second coin unchanged at 50, the total went from 150 to
      // 155, a change of about 0.033. Averaging the coins' changes instead would ignore their
      // sizes.
      const totalYesterday = caps.reduce(
        (sum, { market_cap, change_24h }) => sum + market_cap / (1 + change_24h),
        0,
      );
      return ok({ total_market_cap: total, change_24h: total / totalYesterday - 1 });
    });
    app.get<{ Querystring: { limit: number } }>(
      '/query_coin_market_cap_list',
      { schema: { querystring: query } },
      ({ query: { limit } }) =>
        ok(
          capsAt(market, clock.now())
            .toSorted((a, b) => b.market_cap - a.market_cap)
            .slice(0, limit),
        ),
    );
  },
};
