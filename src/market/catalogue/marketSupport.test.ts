/*
 * Tests how support data from the server changes what the shared table of exchanges allows, and
 * that ids are found in any case. The table outlives the test, so the changed entry is put back
 * before the own market is checked.
 */
import { expect, test } from 'vitest';
import * as markets from '@/market/spare/outsideMarkets';
import { MARKET_ORDER_SUPPORT_DESC } from './marketSupport';

test('the server can disable trading on another exchange, and only the own market has bots', () => {
  // A copy, so that it keeps the original `support` even if the merge changes the entry in place.
  const before = { ...MARKET_ORDER_SUPPORT_DESC.bybit };
  expect([markets.isTradeSupported('ByBit'), markets.isBotTradeSupported('ByBit')]).toEqual([true, false]);
  // `null` removes the supported orders. Markets that the app doesn't list are ignored.
  markets.mergeCloudMarketDescInfo({ bybit: { support: null }, unknown: { support: null } });
  expect(markets.isTradeSupported('ByBit')).toBe(false);
  expect(markets.getSupportedMarketList('limit')).not.toContain('bybit');
  markets.mergeCloudMarketDescInfo({ bybit: before });

  expect(markets.isTradeSupported('VELKOR.V2')).toBe(true);
  // The own market is always included.
  expect(markets.getSupportedMarketListWithOrderTypes([])).toEqual(['velkor.v2']);
  expect(markets.getBotSupportMarketList()).toEqual(['velkor.v2']);
  expect([markets.checkMarketSupportSwap('VELKOR.V2'), markets.checkMarketSupportSwap('bybit')]).toEqual([
    true,
    false,
  ]);
});
