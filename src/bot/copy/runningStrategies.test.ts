/*
 * Feeds three rows through a mocked `sendQuery` and checks which of them keep their `trend` and
 * `leverage`. The spy must be in place before `queryFn` runs.
 */
import { firstValueFrom, from, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import * as requests from '@/network/request/requests';
import { runningStrategies } from './runningStrategies';

test('only futures and leveraged strategies have a side and a leverage', async () => {
  const strategy = { quote: 'USDT', ratio: '0.4', trend: 'long' };
  // All rows say "long", so only suffix and leverage decide: the second passes by ".PERP" despite
  // its leverage of 1, the third because 2 > 1.
  const list = [
    { ...strategy, hm_order_id: '1', hm_order_type: 'grid_v5', base: 'BTC', leverage: '1' },
    { ...strategy, hm_order_id: '2', hm_order_type: 'future_grid_v4', base: 'BTC.PERP', leverage: '1' },
    { ...strategy, hm_order_id: '3', hm_order_type: 'gridLeverage', base: 'BTC', leverage: '2' },
  ];
  setDependenciesForTests('https://velkor.test');
  vi.spyOn(requests, 'sendQuery').mockReturnValue(of({ list }));
  const strategies = await firstValueFrom(from(runningStrategies({ id: '7', type: 'copy_bot' }).queryFn()));
  expect(strategies.map(({ trend, leverage }) => [trend, leverage])).toEqual([
    [undefined, undefined],
    ['long', '1'],
    ['long', '2'],
  ]);
});
