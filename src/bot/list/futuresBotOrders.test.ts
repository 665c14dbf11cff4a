/*
 * Runs the query against a fake `Network.get` that serves a two-page list of bots and one open
 * order per bot, then compares the ids of the bots in the result.
 */
import { firstValueFrom, from, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { toRecordOrEmpty } from '@/network/answer/fields';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { futuresBotOrders } from './futuresBotOrders';

const pair = { base: 'BTC.PERP', quote: 'USDT' };
const bot = (id: string) => ({
  ...pair,
  hm_order_id: id,
  hm_order_type: 'future_grid_v4',
  status: 'open',
  hm_order_data: { top: '2', bottom: '1' },
});

test('returns the orders of all or only some bots, from all pages of the list of bots', async () => {
  setDependenciesForTests('http://127.0.0.1:9');
  const asked = vi.spyOn(Network, 'get').mockImplementation(({ url, data }) => {
    // A bot without orders is dropped from the result, so each one gets an order here.
    if (url.endsWith('/open_exchange_orders/'))
      return of([{ ...pair, side: 'buy', price: '1', amount: '1' }]);
    const isFirst = toRecordOrEmpty(data).page_token === undefined;
    // The second page has no token, which ends the paging. Bot 2 is found only if token '1' was
    // sent back.
    return of(isFirst ? { results: [bot('1')], next_page_token: '1' } : { results: [bot('2')] });
  });
  /** Ids of the bots whose orders are returned. Without arguments, of all bots. */
  const idsOf = async (...ids: string[]) => {
    // Passes undefined instead of an empty list, which would match no bot.
    const bots = await firstValueFrom(from(futuresBotOrders(pair, ids.length ? ids : undefined).queryFn()));
    return bots.map(({ id }) => id);
  };
  expect([await idsOf(), await idsOf('2')]).toEqual([['1', '2'], ['2']]);
  // Each of the two calls has loaded both pages. Only requests for bots contain the pair.
  expect(asked.mock.calls.map(([{ data }]) => toRecordOrEmpty(data).base).filter(Boolean)).toHaveLength(4);
});
