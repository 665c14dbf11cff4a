import { firstValueFrom } from 'rxjs';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { getActivity } from './getActivity';

let sandbox: Sandbox;
beforeAll(async () => {
  sandbox = await startSandbox();
  // For requests that use `getHostConfig`. The others use the dependencies.
  vi.stubEnv('EXPO_PUBLIC_SERVER_ORIGIN', sandbox.origin);
  setDependenciesForTests(sandbox.origin);
});
afterAll(async () => {
  vi.unstubAllEnvs();
  await sandbox.close();
});

test('loads the tags of current promotions, and passes on errors of the request', async () => {
  // The only tag of the sandbox. Its id is a number in the response, and parsed as text.
  expect((await firstValueFrom(getActivity())).list).toMatchObject([{ type: 'card', id: '1', text: 'New' }]);
  sandbox.faults.add({ path: '/expressApiHost', kind: 'serverError' });
  await expect(firstValueFrom(getActivity())).rejects.toMatchObject({ code: expect.anything() });
});
