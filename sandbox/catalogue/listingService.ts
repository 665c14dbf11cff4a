import { ok } from '../core/envelope';
import type { Service } from '../core/service';
import { hour, minute } from '../core/spans';

const query = {
  type: 'object',
  required: ['base', 'quote'],
  properties: { base: { type: 'string' }, quote: { type: 'string' } },
};
interface Pair {
  base: string;
  quote: string;
}

/** Coins that cannot be traded yet, and after how long they can. */
export const comingCoins = { NOVA: 5 * hour, ORBIT: 50 * hour };

/** Tells of the pairs that are about to be listed. One of them is there two minutes after the start. */
export const listingService: Service = {
  hosts: ['lApi'],
  register: (app, { clock, market }) => {
    const startTime = clock.now();
    const [first] = market.pairs.filter(({ kind }) => kind === 'spot').slice(-1);
    const pending = [
      ...(first ? [{ base: first.base, quote: first.quote, online_at: startTime + 2 * minute }] : []),
      ...Object.entries(comingCoins).map(([base, after]) => ({
        base,
        quote: 'USDT',
        online_at: startTime + after,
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
