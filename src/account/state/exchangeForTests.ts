import { afterAll, afterEach, beforeAll, beforeEach, vi } from 'vitest';
import { dispatch } from '@/base/store/store';
import { syncServerTime } from '@/network/clock/now';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { signedIn } from '../../../sandbox/core/signedIn';
import { type Sandbox, type SandboxOptions, startSandbox } from '../../../sandbox/startSandbox';
import { AccountAction } from './accountInfo';

/** Prevents live prices, as tests set prices themselves. */
class SilentWebSocket extends EventTarget {
  close() {}
  send() {}
}

/**
 * Starts a sandbox for the tests of a file, with the demo user signed in. It has no live updates; for those, see
 * `shareExchangeForTests`.
 */
export const exchangeForTests = (
  options?: SandboxOptions,
): Pick<Sandbox, 'simulate' | 'movePrice'> & { now: () => number } => {
  let sandbox: Sandbox;
  beforeAll(async () => {
    vi.stubGlobal('WebSocket', SilentWebSocket);
    sandbox = await startSandbox(options);
  });
  afterAll(() => {
    syncServerTime(Date.now());
    return sandbox.close();
  });
  beforeEach(() => {
    syncServerTime(sandbox.clock.now());
    setDependenciesForTests(sandbox.origin, signedIn);
    dispatch(AccountAction.init, { userId: '10000001' });
  });
  // Ends unusual responses that a test has simulated.
  afterEach(() => sandbox.simulate('responses', { kind: 'unchanged' }));
  return {
    simulate: (name, to) => sandbox.simulate(name, to),
    movePrice: (coin, factor) => sandbox.movePrice(coin, factor),
    now: () => sandbox.clock.now(),
  };
};
