import { afterAll, beforeAll, beforeEach } from 'vitest';
import { signedIn } from '../../../sandbox/core/signedIn';
import { type Sandbox, type SandboxOptions, startSandbox } from '../../../sandbox/startSandbox';
import type { AccountInfo } from './accountInfo';
import { signInForTests } from './signInForTests';

/**
 * Starts one sandbox for all tests of a file, with live updates and the demo user signed in. Orders and other changes persist
 * between the tests. `account` adds to the user's account data. For tests that set prices themselves, see `exchangeForTests`.
 */
export const shareExchangeForTests = (
  account?: AccountInfo,
  options?: SandboxOptions,
): Pick<Sandbox, 'simulate' | 'movePrice'> => {
  let sandbox: Sandbox;
  beforeAll(async () => {
    sandbox = await startSandbox(options);
  });
  afterAll(() => sandbox.close());
  beforeEach(() => signInForTests(sandbox.origin, signedIn, account));
  return {
    simulate: (name, to) => sandbox.simulate(name, to),
    movePrice: (coin, factor) => sandbox.movePrice(coin, factor),
  };
};
