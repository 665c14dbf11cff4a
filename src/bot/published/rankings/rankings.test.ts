import { firstValueFrom } from 'rxjs';
import { afterAll, expect, test } from 'vitest';
import { day } from '@/network/clock/spans';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { startSandbox } from '../../../../sandbox/startSandbox';
import { boundsOf, filterReportOf } from './rankFilter';
import { getRatioRankList } from './rankings';

const sandbox = await startSandbox();
// The clock is stopped, so that no price changes between two requests.
sandbox.clock.set(sandbox.clock.now(), true);
setDependenciesForTests(sandbox.origin);
afterAll(() => sandbox.close());

// The filter contains indexes of options. The limits are days of running time, then percent of return; an end of 0 means none.
test.each([
  [{ time: 0, ratio: 0 }, [0, 0, 0, 0], { value: 'all', value1: 'all' }],
  [{ time: 1, ratio: 7 }, [0, 1, 100, 0], { value: '≤ 1', value1: '≥100%' }],
  [{ time: 2, ratio: 2 }, [1, 2, 5, 10], { value: '1~2', value1: '5～10%' }],
])('converts the filter %j to the limits %j, and reports it as %j', (filter, bounds, report) => {
  const { runtime_start, runtime_end, rota_start, rota_end } = boundsOf(filter);
  expect([runtime_start, runtime_end, rota_start, rota_end]).toEqual(bounds);
  expect(filterReportOf(filter)).toEqual(report);
});

test('returns grids with a profit of 5 to 10 % on their second day, highest first, without signing in', async () => {
  // The second call requests the first page.
  const { rows: all } = await firstValueFrom(getRatioRankList()());
  const { rows } = await firstValueFrom(getRatioRankList(boundsOf({ time: 2, ratio: 2 }))());
  const isInRange = ({ startTime, gain }: (typeof all)[number]) => {
    const days = (sandbox.clock.now() - startTime) / day;
    return days >= 1 && days < 2 && gain >= 0.05 && gain < 0.1;
  };
  expect(rows.length).toBeGreaterThan(0);
  expect(rows).toEqual(all.filter(isInRange));
  expect(all.map(({ gain }) => gain)).toEqual(all.map(({ gain }) => gain).toSorted((a, b) => b - a));
});
