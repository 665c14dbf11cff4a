import { setImmediate } from 'node:timers/promises';
import { lastValueFrom } from 'rxjs';
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { HostConfigManager } from '@/network/host/HostConfigManager';
import type { FaultKind } from '../../../sandbox/core/faults';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { checkNetwork } from './checkNetwork';

let exchange: Sandbox;
/** Stands for an address outside the exchange. */
let otherSite: Sandbox;
beforeAll(async () => {
  [exchange, otherSite] = await Promise.all([startSandbox(), startSandbox()]);
});
beforeEach(() => {
  vi.stubEnv('EXPO_PUBLIC_SERVER_ORIGIN', exchange.origin);
  setDependenciesForTests(exchange.origin);
  exchange.faults.clear();
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
});
afterAll(() => Promise.all([exchange.close(), otherSite.close()]));

test.each<[FaultKind | undefined, boolean, number]>([
  [undefined, true, 0],
  // An error response proves that the exchange is reachable.
  ['serverError', true, 0],
  // `drop` closes the connection without a response.
  ['drop', true, 1],
  ['drop', false, 0],
])(
  'looks for other hosts only if the internet works without the exchange: fault %s, internet %s',
  async (kind, hasInternet, requestCount) => {
    const loadHosts = vi.spyOn(HostConfigManager.shared, 'loadHostConfigFromServer').mockReturnValue();
    if (kind) exchange.faults.add({ path: '/publicApiHost', kind });
    // Nothing listens on port 1.
    const address = hasInternet ? `${otherSite.origin}/publicApiHost/timestamp/` : 'http://127.0.0.1:1/';
    const done = vi.fn();
    const checking = lastValueFrom(checkNetwork(address), { defaultValue: undefined });
    void checking.then(done);
    // Skips the waiting time between retries, which RxJS measures with `setInterval`, and lets the real requests go on.
    while (!done.mock.calls.length) {
      await vi.advanceTimersByTimeAsync(1000);
      await setImmediate();
    }
    expect(loadHosts).toHaveBeenCalledTimes(requestCount);
  },
);
