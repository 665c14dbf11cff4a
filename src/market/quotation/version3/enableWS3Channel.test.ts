/*
 * Checks how remote switches decide which channels use the version 3 socket. The first expectation
 * runs before any configuration is loaded, so it covers the default.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { SubscribeEventType } from '@/market/quotation/SubscribeEventType';
import { initFirebaseRemoteConfig } from '@/network/report/remoteConfig';
import { enableWS3Channel } from './enableWS3Channel';

const { kline, ticker } = SubscribeEventType;

const setSwitches = async (switches: Record<string, boolean>) => {
  vi.stubGlobal('fetch', async () => Response.json(switches));
  await initFirebaseRemoteConfig();
};

afterEach(() => vi.unstubAllGlobals());

test('remote switches enable version 3 for each channel, and can disable it for all', async () => {
  expect(enableWS3Channel(kline)).toBe(false);
  await setSwitches({ app_ws_kline_use_v3: true });
  // `ticker` has a switch that the answer lacks, and `unknown` has no switch at all: both must
  // stay off.
  expect([kline, ticker, 'unknown'].map(enableWS3Channel)).toEqual([true, false, false]);
  await setSwitches({ app_ws_kline_use_v3: true, app_ws_exclude_v3: true });
  expect(enableWS3Channel(kline)).toBe(false);
});
