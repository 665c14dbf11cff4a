import { renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { futuresModeOf } from '@/market/pair/futuresModeOf';
import { useMarketTips } from './useMarketTips';

vi.mock('@/market/catalogue/maintenance/useMaintenance', () => ({ useMaintainDetail: () => undefined }));

const portfolio = ['ETH', 'BTC'].map((base) => ({ base, percent: '0.5', current_base_amount: '1' }));

test.each([
  ['offers to close a grid', 'gridV4', {}, 'close'],
  [
    'offers to replace the coin of a basket, whose other coins would be sold, too',
    'smart_rebalance',
    { portfolio },
    'basket',
  ],
])('before a delisting, %s', (_, hm_order_type, details, action) => {
  vi.spyOn(SymbolDataProvider, 'getSymbol').mockImplementation(
    (base, quote) =>
      ({
        symbol: `${base}/${quote}`,
        base,
        quote,
        baseDisplay: base,
        quoteDisplay: quote,
        off_at: base === 'ETH' ? Date.now() + 1000 : undefined,
      }) as ExchangeSymbol,
  );
  const bot = convertToExchangeOrder({
    hm_order_id: '7',
    hm_order_type,
    base: 'ETH',
    quote: 'USDT',
    status: 'open',
    create_time: 1,
    hm_order_data: { status: 'running', ...details },
  });
  const { result } = renderHook(() => useMarketTips(bot));
  expect(result.current).toEqual([expect.objectContaining({ level: 'warning', action })]);
});

test.each([
  ['USDT.PERP/BTC', ['BTC Coin-M Perp leaves the market']],
  // The USDT-margined pair has the same prices, but the bot doesn't trade it.
  ['BTC.PERP/USDT', []],
])('a coin-margined grid announces only the delisting of its own pair: %s', (delisted, expected) => {
  vi.spyOn(SymbolDataProvider, 'getSymbol').mockImplementation((base, quote) =>
    pairForTests(`${base}/${quote}`, {
      options: { futuresMode: futuresModeOf(base, quote ?? '') },
      off_at: `${base}/${quote}` === delisted ? Date.now() + 1000 : undefined,
    }),
  );
  const bot = convertToExchangeOrder({
    hm_order_id: '7',
    hm_order_type: 'future_grid_v4',
    base: 'USDT.PERP',
    quote: 'BTC',
    status: 'open',
    create_time: 1,
    hm_order_data: { status: 'running' },
  });
  const { result } = renderHook(() => useMarketTips(bot));
  expect(result.current.map(({ text }) => text)).toEqual(
    expected.map((text) => expect.stringContaining(text)),
  );
});
