/*
 * Passes an id with path and query characters to three request functions, and reads the URL that
 * reaches the HTTP client. Nothing is sent: the mocked client rejects, and that error is swallowed
 * because only the recorded call matters.
 */
import { firstValueFrom, type Observable, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { queryGroupOrderDetail, queryGroupOrderList } from '@/bot/list/listRequests';
import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { httpClient } from '@/platform/connection/httpClient';

// Ids can come from a link. Unencoded, this one would change the path and query of the request.
test.each<[string, (id: string) => Observable<unknown>]>([
  ['a one-click position', (id) => OneClickAPI.getOrder({ hm_order_id: id })],
  ['a group of bots', queryGroupOrderDetail],
  ['the bots of a group', queryGroupOrderList],
])('encodes the id of %s in the request path', async (_, ask) => {
  setDependenciesForTests('https://velkor.test', {
    getAccessToken: () => of('token'),
    getTradingToken: () => of({}),
  });
  const request = vi.spyOn(httpClient, 'request').mockRejectedValue(new Error('not sent'));
  await firstValueFrom(ask('../orders/7?x=')).catch(() => {});
  // Each "/" becomes %2F, "?" becomes %3F and "=" becomes %3D, while dots stay. The slashes around
  // the expected text show that the id fills exactly one path segment.
  expect(request.mock.lastCall?.[0].url).toContain('/..%2Forders%2F7%3Fx%3D/');
});
