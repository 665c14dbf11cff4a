import { act, renderHook } from '@testing-library/react';
import { of } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { useUSStockCoinNonTradeableWarning } from '@/market/spare/useUSStockCoinNonTradeableWarning';
import { hour } from '@/network/clock/spans';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { StorageUtils } from '@/network/store/StorageUtils';
import { useUSStockTokenInfoByLang } from './useUSStockTokenInfo';

const friday = { trade: [{ start: '09:30', end: '16:00' }] };
const token = (coin: string, trade_info?: object) => ({
  coin,
  short_name: { en: `${coin} Inc`, de: 'AG' },
  trade_info,
});
const tokens = [
  token('ALWAYS', { trade_mode: 'SEVEN_DAYS_A_WEEK' }),
  token('WEEK', { trade_mode: 'FIVE_DAYS_A_WEEK' }),
  token('HOURS', { trade_mode: 'HOURS', trade_time: { weeks: { fri: friday }, crmKey: 'closed' } }),
  token('NONE'),
];

beforeEach(() => {
  // A Friday, one hour before the market closes.
  vi.useFakeTimers({ now: Date.parse('2026-12-04T15:00-05:00') });
  setDependenciesForTests('http://127.0.0.1');
});
afterEach(() => vi.useRealTimers());

const readTokens = (locale = 'en', symbols?: string[]) =>
  renderHook(() => useUSStockTokenInfoByLang({ locale, symbols })).result.current;

test('returns texts in the user’s language, and loads the tokens at most once an hour', () => {
  // An earlier version stored the tokens without `general`.
  StorageUtils.setObject('us_stock_token_info_cache_key', { tokens: [], time: Date.now() });
  const get = vi.spyOn(Network, 'get').mockImplementation(() => of({ tokens, general: { issuer: 'V' } }));
  expect(readTokens('de').tokenInfoMap.get('WEEK')?.short_name).toBe('AG');
  // A coin-margined pair of the token WEEK, whose name falls back to English, and a pair without a token.
  expect(readTokens('fr', ['USDT.PERP/WEEK', 'X/Y']).tokenInfoList).toMatchObject([
    { short_name: 'WEEK Inc' },
    null,
  ]);
  expect(readTokens()).toMatchObject({
    tokenInfoList: tokens.map(({ coin }) => ({ coin })),
    generalInfo: { issuer: 'V' },
  });
  expect(get).toHaveBeenCalledTimes(1);
  vi.advanceTimersByTime(hour);
  readTokens();
  expect(get).toHaveBeenCalledTimes(2);
});

test('warns outside of trading hours, and only for the current pair', () => {
  vi.spyOn(Network, 'get').mockImplementation(() => of({ tokens, general: {} }));
  const { result, rerender } = renderHook(
    (baseDisplay?: string) =>
      useUSStockCoinNonTradeableWarning({
        isUSStockToken: baseDisplay !== 'BTC',
        locale: 'en',
        symbolInfo: baseDisplay ? { baseDisplay } : undefined,
      }),
    { initialProps: 'HOURS' },
  );
  const advance = (time: number) => act(() => vi.advanceTimersByTime(time));
  // `status` is true while the token can't be traded. `crmKey` is the id of the text that explains it.
  expect(result.current).toEqual({ status: false, crmKey: 'closed' });
  advance(hour);
  expect(result.current).toEqual({ status: true, crmKey: 'closed' });

  // These can be traded on Fridays, or aren't stock tokens. Without trading hours, `crmKey` is the id of a default text.
  const tradeable = { status: false, crmKey: 'snarlow_ame_coin_trade_time_warning' };
  for (const name of ['NONE', 'BTC', undefined, 'ALWAYS', 'WEEK']) {
    rerender(name);
    expect(result.current).toEqual(tradeable);
  }
  // On Saturday, the last token, WEEK, can't be traded.
  advance(8 * hour);
  expect(result.current.status).toBe(true);
});
