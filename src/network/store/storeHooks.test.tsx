/*
 * Renders hooks that read stored settings and files, and checks the value a component gets after
 * writes, removals and failed requests. `localStorage` is emptied before each test, but
 * `StateStorage` keeps its values in module memory, so a key used by two tests could carry a value
 * over.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { NEVER, of, throwError } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { useConfig } from '@/network/spare/stored';
import { observableStore } from './observableStore';
import { useConfigData } from './useConfigData';
import { useStateFromLocalStorage, ValueType } from './useStateFromLocalStorage';

beforeEach(() => {
  localStorage.clear();
  setDependenciesForTests('http://127.0.0.1');
});

test('returns the default until a setting is stored, and again when refreshed after its removal', () => {
  const { result } = renderHook(() => useConfig('leverage', { defaultValue: 5 }));
  expect(result.current.value).toBe(5);
  act(() => result.current.setValue(10));
  expect(renderHook(() => useConfig('leverage')).result.current.value).toBe(10);
  act(() => result.current.setValue(undefined));
  // Removing the value doesn't bring the default back by itself; only the refresh below does.
  expect(result.current.value).toBeUndefined();
  act(() => result.current.refresh());
  expect(result.current.value).toBe(5);
});

test('shares the value between hooks with the same key, and ignores values of the wrong type', () => {
  const options = { key: 'order_type', valueType: ValueType.string };
  const first = renderHook(() => useStateFromLocalStorage<unknown>(options));
  const second = renderHook(() => useStateFromLocalStorage<unknown>(options));
  // `setValue` writes to the device and then to `StateStorage`, whose listeners update both hooks
  // within this `act`.
  act(() => first.result.current.setValue('limit'));
  expect(second.result.current).toMatchObject({ value: 'limit', isInitialized: true });
  // Not written, as the hook's type is `string`.
  act(() => first.result.current.setValue(12));
  expect(second.result.current.value).toBe('limit');
  act(() => second.result.current.removeValue());
  expect(first.result.current.value).toBeUndefined();
});

test.each([
  ['the stored copy while the request is pending', NEVER, { v: 1 }],
  ['the stored copy if the request fails', throwError(() => 'offline'), { v: 1 }],
  ['the response instead of the stored copy', of({ v: 2 }), { v: 2 }],
])('returns %s for a configuration file', async (_, reply, expected) => {
  // The key must match the one `configFile` builds: "cdn_config_" followed by the file name.
  observableStore.setObject('cdn_config_coins.json', { v: 1 });
  vi.spyOn(Network, 'getCDN').mockReturnValue(reply);
  const { result } = renderHook(() => useConfigData('coins.json', (file) => file));
  // Waits, because in the last case the stored `{ v: 1 }` is emitted before the response `{ v: 2
  // }`. In the other two, no response follows the copy, so it has to remain.
  await waitFor(() => expect(result.current).toEqual(expected));
});
