// Simulates the service for upcoming listings.

import { ok } from '../../core/envelope';
import type { Service } from '../../core/service';
import { hour, minute } from '../../core/spans';

const query = {
  type: 'object',
  required: ['base', 'quote'],
  properties: { base: { type: 'string' }, quote: { type: 'string' } },
};
interface Pair {
  base: string;
  quote: string;
}

/** Coins that will be listed, with the time from the sandbox start to their listing. */
export const comingCoins = { NOVA: 5 * hour, ORBIT: 50 * hour };

/**
 * Upcoming listings. The first is an existing pair with a listing time two minutes after the start, to see a countdown end: the
 * sandbox can't list new pairs.
 */
export const listingService: Service = {
  hosts: ['lApi'],
  register: (app, { clock, market }) => {
    const startTime = clock.now();
    const [recentPair] = market.pairs.filter(({ kind }) => kind === 'spot').slice(-1);
    const pending = [
      ...(recentPair
        ? [{ base: recentPair.base, quote: recentPair.quote, online_at: startTime + 2 * minute }]
        : []),
      ...Object.entries(comingCoins).map(([base, timeToListing]) => ({
        base,
        quote: 'USDT',
        online_at: startTime + timeToListing,
      })),
    ];
    const find = (pair: Pair) =>
      pending.find(({ base, quote }) => base === pair.base && quote === pair.quote);

    app.get('/symbol_pending_list', () => ok({ list: pending }));
    app.get<{ Querystring: Pair }>('/symbol', { schema: { querystring: query } }, (request) =>
      ok(find(request.query) ?? {}),
    );
    app.get<{ Querystring: Pair }>('/symbol_activity_list', { schema: { querystring: query } }, (request) => {
      const { base } = request.query;
      const banner = { title: `Trade ${base} first`, content: 'No fees in the first week.' };
      return ok({ activity_id: 1, list: find(request.query) ? [{ banner }] : [] });
    });
  },
};
