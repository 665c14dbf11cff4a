/*
 * Runs `useCollectedCoupon` against prepared server answers, to check that a coupon is returned
 * only when it is collected and not expired. The cases share one query cache, so each replaces the
 * cached answer before it renders the hook.
 */
import { renderHook, waitFor } from '@testing-library/react';
import { of } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { now } from '@/network/clock/now';
import { day } from '@/network/clock/spans';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { queries } from '@/network/query/queries';
import { Network } from '@/network/request/Network';
import { propCoupon } from '@/rewards/bonuses/propTradingCoupon';
import { useCollectedCoupon } from './CollectedCoupon';

beforeEach(() => setDependenciesForTests('http://127.0.0.1:9', { getUserId: () => of('1') }));

// End times lie one day before or after `now()`, so the results don't depend on the date of the
// run.
test.each([
  ['a collected coupon that hasn’t expired', { is_collected: true, end_time: now() + day }, '50'],
  ['no coupon that isn’t collected yet', { is_collected: false, end_time: now() + day }, undefined],
  ['no expired coupon', { is_collected: true, end_time: now() - day }, undefined],
])('the list of bonuses contains %s', async (_, fields, amount) => {
  // Has to precede the refresh and the fetch, which would otherwise use the earlier answer.
  vi.spyOn(Network, 'get').mockReturnValue(of({ coupon: { coupon_id: 'c1', amount: '50', ...fields } }));
  // Discards the response of the previous case, and loads the coupon first, so that undefined can't mean "loading".
  await queries.refresh(propCoupon.key);
  await queries.fetch({ ...propCoupon, staleTime: 0 });
  // `true` enables the request.
  const { result } = renderHook(() => useCollectedCoupon(true));
  await waitFor(() => expect(result.current?.amount).toBe(amount));
});
