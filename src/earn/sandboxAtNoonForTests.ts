import { beforeEach, onTestFinished } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { syncServerTime } from '@/network/clock/now';
import { signedIn } from '../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../sandbox/startSandbox';

export const noon = Date.UTC(2026, 4, 6, 12);

/**
 * Starts a sandbox for each test, with the demo user signed in. At noon, as it rejects staking changes around midnight, and
 * investments in dual products that end in the morning.
 */
export const sandboxAtNoonForTests = (): Pick<Sandbox, 'simulate' | 'clock'> => {
  let sandbox: Sandbox;
  beforeEach(async () => {
    sandbox = await startSandbox({ startTime: noon });
    onTestFinished(() => sandbox.close());
    signInForTests(sandbox.origin, signedIn);
    syncServerTime(noon);
  });
  return {
    simulate: (name, to) => sandbox.simulate(name, to),
    get clock() {
      return sandbox.clock;
    },
  };
};
