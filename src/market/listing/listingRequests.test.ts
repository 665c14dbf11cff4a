import { firstValueFrom, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { Network } from '@/network/request/Network';
import { getPendingSymbolResponseData } from './listingRequests';

/** The list of pending pairs, which is searched if a pair's own record has neither its name nor a time. */
const listed = { list: [{ base: 'NOVA', quote: 'USDT' }] };

test.each([
  ['from its own record', 'ORBIT', { online_at: 1_800_000_000_000 }, 1_800_000_000_000],
  ['from the list, without a time', 'NOVA', {}, Number.NaN],
  ['as undefined if it is not announced', 'BTC', {}, undefined],
])('returns a pending pair %s', async (_, base, record, online_at) => {
  vi.spyOn(Network, 'get').mockImplementation(
    ({ url }) => of(url.endsWith('/symbol') ? record : listed) as never,
  );
  const pair = await firstValueFrom(getPendingSymbolResponseData(base, 'USDT'));
  expect(pair).toStrictEqual(online_at === undefined ? undefined : { base, quote: 'USDT', online_at });
});
