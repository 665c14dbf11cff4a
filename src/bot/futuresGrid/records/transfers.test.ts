/*
 * Requests transfers once for each bot type, with the network stubbed, and pins down which types
 * go to the newer service.
 */
import { firstValueFrom, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { typesWhere } from '@/bot/kinds/kinds';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { withDrawProfitListAPI } from './transfers';

test('requests the transfers of each bot type from the service that records them', async () => {
  setDependenciesForTests('http://127.0.0.1:9');
  const get = vi.spyOn(Network, 'get').mockReturnValue(of({}));
  const types = typesWhere(() => true);
  // Awaiting one request at a time keeps call i paired with type i, which the filter below relies
  // on.
  for (const type of types) await firstValueFrom(withDrawProfitListAPI('1', type));
  // The path of the newer service contains `tradingBotApiHost` in tests. All other types use the older one.
  const atNewer = types.filter((_, i) => get.mock.calls[i]?.[0].url.includes('tradingBotApiHost'));
  // Sorted, so the order of the types doesn't matter.
  expect(atNewer.toSorted()).toEqual([
    'future_grid_v4',
    'future_hedge_grid',
    'futures_smart_trade',
    'grid_v5',
  ]);
});
