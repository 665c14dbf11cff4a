import { renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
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
