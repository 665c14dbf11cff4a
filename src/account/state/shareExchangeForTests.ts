import { afterAll, beforeAll, beforeEach } from 'vitest';
import { signedIn } from '../../../sandbox/core/signedIn';
import { type Sandbox, type SandboxOptions, startSandbox } from '../../../sandbox/startSandbox';
import type { AccountInfo } from './accountInfo';
import { signInForTests } from './signInForTests';

/**
 * Gives the tests of a file one exchange, at which the demo user is signed in for each of them. What a test has ordered is
 * still there for the next; so is the line to live prices, which takes a second to find another exchange.
 */
export const shareExchangeForTests = (
  account?: AccountInfo,
  options?: SandboxOptions,
): Pick<Sandbox, 'turn'> => {
  let sandbox: Sandbox;
  beforeAll(async () => {
    sandbox = await startSandbox(options);
  });
  afterAll(() => sandbox.close());
  beforeEach(() => signInForTests(sandbox.origin, signedIn, account));
  return { turn: (name, to) => sandbox.turn(name, to) };
};
