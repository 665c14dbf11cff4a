/*
 * Checks the shared holder without and with installed dependencies, then its storage and its
 * reports. The tests use one holder instance, so the first one has to run before dependencies are
 * set: its expected exception only occurs while there are none.
 */
import { expect, test, vi } from 'vitest';
import { LogLevel } from '@/network/log/LogLevel';
import { channels } from '@/network/report/channels';
import { Report } from '@/network/report/Report';
import { getTradeDependencyInstance } from './holder';
import { ReportDest } from './reportMeasurement';
import { setDependenciesForTests } from './setDependenciesForTests';

test('without dependencies, returns errors unchanged and logs nothing; then uses the installed ones', () => {
  const holder = getTradeDependencyInstance();
  const error = { code: 1, message: 'x', data: {} };
  // `toBe` compares identity: the fallback hands back the same object, not a copy.
  expect(holder.localizeError(error)).toBe(error);
  holder.getLogger().e('tag', 'text');
  expect(() => holder.getRunTimeHost()).toThrow('has not installed');
  const log = vi.fn();
  setDependenciesForTests('http://127.0.0.1', { log });
  expect(holder.getProductType()).toBe('velkor');
  holder.getLogger().w('tag', 'text');
  expect(log).toHaveBeenCalledWith(LogLevel.LEVEL_WARNING, 'tag', 'text');
});

test('removed texts read as empty ones, and texts that were never stored as undefined', async () => {
  const store = getTradeDependencyInstance().getLocalStorage();
  await store.setItem('x', '1');
  await store.removeItem('x');
  // Removing writes an empty text under the key, so a removed key differs from one that was never
  // set.
  expect(await store.getItem('x')).toBe('');
  // The same storage with a synchronous interface.
  expect(getTradeDependencyInstance().getLocalStorageV2().getItem('never')).toBeUndefined();
});

test('sends events to analytics, and measurements for error monitoring as spans if they have data', () => {
  const event = vi.spyOn(channels, 'report').mockReturnValue();
  const span = vi.spyOn(Report, 'customReport').mockReturnValue();
  const { report } = getTradeDependencyInstance();
  report('opened', { a: 1 });
  // Without data, this call reaches neither channel, which is why each spy below records a single
  // call.
  report('socket', undefined, { dest: ReportDest.SENTRY });
  report('socket', { ms: 5 }, { dest: ReportDest.SENTRY, op: 'WS' });
  expect(event.mock.calls).toEqual([['opened', { a: 1 }]]);
  // The entries of the data become a list of name and value pairs.
  expect(span.mock.calls).toMatchObject([[{ op: 'WS', type: 'socket', params: [{ name: 'ms', value: 5 }] }]]);
});
