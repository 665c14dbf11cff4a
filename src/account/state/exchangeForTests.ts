import { afterAll, afterEach, beforeAll, beforeEach, vi } from 'vitest';
import { dispatch } from '@/base/store/store';
import { syncServerTime } from '@/network/clock/now';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { signedIn } from '../../../sandbox/core/signedIn';
import { type Sandbox, type SandboxOptions, startSandbox } from '../../../sandbox/startSandbox';
import { AccountAction } from './accountInfo';

/** Prices are put in by hand. */
class SilentLine extends EventTarget {
  close() {}
  send() {}
}

/**
 * Gives the tests of a file servers of their own, at which the demo user is signed in. They push nothing: for live prices
 * there is `shareExchangeForTests`.
 */
export const exchangeForTests = (options?: SandboxOptions): Pick<Sandbox, 'turn'> & { now: () => number } => {
  let sandbox: Sandbox;
  beforeAll(async () => {
    vi.stubGlobal('WebSocket', SilentLine);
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
  afterEach(() => sandbox.turn('answers', { kind: 'asEver' }));
  return { turn: (name, to) => sandbox.turn(name, to), now: () => sandbox.clock.now() };
};
