import { of } from 'rxjs';
import { afterAll, beforeAll, vi } from 'vitest';
import { lendForTests } from '@/network/dependency/lendForTests';
import { demoAccount } from '../../../sandbox/core/demoAccount';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';

/** Gives the tests of a file servers of their own, to which the app belongs, and which know the demo user by their token. */
export const accountServersForTests = (): Pick<Sandbox, 'origin' | 'faults'> => {
  let sandbox: Sandbox;
  beforeAll(async () => {
    sandbox = await startSandbox();
    vi.stubEnv('EXPO_PUBLIC_SERVER_ORIGIN', sandbox.origin);
    lendForTests(sandbox.origin, { getAccessToken: () => of(demoAccount.awsToken) });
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
  };
};
