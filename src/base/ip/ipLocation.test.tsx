/*
 * Drives the location hooks and the choice of the account host by dispatching to the app's store.
 * That store is not reset between tests, so the first test, which expects no location yet, has to
 * run before any other one sets it.
 */
import { act, renderHook } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { getWebAccountsHost } from '@/base/spare/ipLocation';
import { dispatch } from '@/base/store/store';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { Constants } from '@/platform/build/constants';
import {
  dispatchIPLocaleData,
  updateIpAvailableDataActionType,
  useIPLocale,
  useIpLocation,
} from './ipLocation';

afterEach(() => {
  // Constants is shared by all tests here, so the edition set in the last one must not leak.
  Constants.isDunra = false;
});
const locate = (country_code: string, region_code: string, time = 1) =>
  act(() => dispatch(updateIpAvailableDataActionType, { location: { country_code, region_code, time } }));

test('does not render again if only the time of a location has changed', () => {
  const draw = vi.fn(useIpLocation);
  const { result } = renderHook(draw);
  expect(result.current).toBeUndefined();
  locate('ID', 'JK', 1);
  // Counted after the first location is drawn, so a further call could only come from the new
  // time.
  const drawn = draw.mock.calls.length;
  locate('ID', 'JK', 2);
  expect(draw).toHaveBeenCalledTimes(drawn);
  expect(result.current).toMatchObject({ country_code: 'ID' });
});

test('useIPLocale ignores the data of useIpLocation, and returns undefined until its own request has loaded', () => {
  const { result } = renderHook(useIPLocale);
  // The store still holds the ID location of the test above, yet this hook has no data.
  expect(result.current).toBeUndefined();
  act(() => dispatchIPLocaleData({ data: { country_code: 'LK' } }));
  expect(result.current).toEqual({ country_code: 'LK' });
});

test('the Dunra edition has separate account pages for mainland China', () => {
  const { webAccountsHost } = getHostConfig();
  vi.stubEnv('EXPO_PUBLIC_MAINLAND_ACCOUNTS_HOST', 'https://mainland.test');
  locate('CN', 'SH');
  // A location in mainland China is not enough without the edition.
  expect(getWebAccountsHost()).toBe(webAccountsHost);
  Constants.isDunra = true;
  expect(getWebAccountsHost()).toBe('https://mainland.test');
  // Hong Kong uses the international pages.
  locate('CN', 'HK');
  expect(getWebAccountsHost()).toBe(webAccountsHost);
});
