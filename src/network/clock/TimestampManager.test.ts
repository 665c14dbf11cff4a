import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { AppState, getTradeDependencyInstance } from '@/network/dependency/holder';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { now } from './now';
import { minute } from './spans';
import { TimestampManager } from './TimestampManager';

let sandbox: Sandbox;
beforeAll(async () => {
  sandbox = await startSandbox();
  setDependenciesForTests(sandbox.origin);
});
afterAll(() => sandbox.close());

/** Minutes by which the server's time is behind the device's. */
const lag = () => Math.round((Date.now() - now()) / minute);

test('synchronizes the clock after start-up, and whenever the app returns to the foreground', async () => {
  const { appState, multi } = getTradeDependencyInstance();
  TimestampManager.registerStateToUpdate();
  sandbox.clock.shift(-5 * minute);
  appState.next(AppState.enterToForeground);
  await new Promise((resolve) => setTimeout(resolve, 50));
  // Not synchronized yet, as the app hasn't started.
  expect(lag()).toBeCloseTo(0);

  // The event that the app has started.
  multi.next('init_done');
  await vi.waitFor(() => expect(lag()).toBe(5));

  sandbox.clock.shift(-minute);
  appState.next(AppState.enterToForeground);
  await vi.waitFor(() => expect(lag()).toBe(6));

  // An empty response doesn't change the clock.
  sandbox.faults.add({ path: '/publicApiHost', kind: 'emptyBody', times: 1 });
  appState.next(AppState.enterToForeground);
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(lag()).toBe(6);
});
