import { of } from 'rxjs';
import { afterAll, beforeAll, beforeEach, vi } from 'vitest';
import { syncServerTime } from '@/network/clock/now';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import type { TradeDependency } from '@/network/dependency/TradeDependency';
import { demoAccount } from '../../../sandbox/core/demoAccount';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';

/** So long after one code an address gets the next. */
const untilNextCode = 61_000;

/**
 * Gives the tests of a file servers of their own, to which the app belongs, and which know the demo user by their token,
 * unless other things are lent. Each test begins when codes can be sent again.
 */
export const accountServersForTests = (
  lent: Partial<TradeDependency> = { getAccessToken: () => of(demoAccount.awsToken) },
): Pick<Sandbox, 'origin' | 'faults' | 'clock' | 'turn'> => {
  let sandbox: Sandbox;
  beforeAll(async () => {
    sandbox = await startSandbox();
    vi.stubEnv('EXPO_PUBLIC_SERVER_ORIGIN', sandbox.origin);
    setDependenciesForTests(sandbox.origin, lent);
  });
  beforeEach(() => {
    setDependenciesForTests(sandbox.origin, lent);
    sandbox.clock.shift(untilNextCode);
    syncServerTime(sandbox.clock.now());
  });
  afterAll(async () => {
    vi.unstubAllEnvs();
    await sandbox.close();
  });
  return {
    get origin() {
      return sandbox.origin;
    },
    get faults() {
      return sandbox.faults;
    },
    get clock() {
      return sandbox.clock;
    },
    turn: (name, to) => sandbox.turn(name, to),
  };
};
