import { of } from 'rxjs';
import { afterAll, beforeAll, beforeEach, vi } from 'vitest';
import { syncServerTime } from '@/network/clock/now';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import type { TradeDependency } from '@/network/dependency/TradeDependency';
import { demoAccount } from '../../../sandbox/core/demoAccount';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';

/** Milliseconds until another code can be sent to the same address. */
const codeInterval = 61_000;

/**
 * Starts a sandbox for the tests of a file, with a valid token of the demo user by default. The clock advances before each test,
 * so that new codes can be sent.
 */
export const accountServersForTests = (
  dependencies: Partial<TradeDependency> = { getAccessToken: () => of(demoAccount.awsToken) },
): Pick<Sandbox, 'origin' | 'faults' | 'clock' | 'simulate'> => {
  let sandbox: Sandbox;
  beforeAll(async () => {
    sandbox = await startSandbox();
    vi.stubEnv('EXPO_PUBLIC_SERVER_ORIGIN', sandbox.origin);
    setDependenciesForTests(sandbox.origin, dependencies);
  });
  beforeEach(() => {
    // The previous test may have replaced them.
    setDependenciesForTests(sandbox.origin, dependencies);
    sandbox.clock.shift(codeInterval);
    syncServerTime(sandbox.clock.now());
  });
  afterAll(async () => {
    vi.unstubAllEnvs();
    await sandbox.close();
  });
  // Getters, as the sandbox starts only after this function has returned.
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
    simulate: (name, to) => sandbox.simulate(name, to),
  };
};
