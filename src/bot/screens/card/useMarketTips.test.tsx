/*
 * Checks the warnings that `useMarketTips` derives from the pairs of a running bot. Each test
 * replaces the catalogue lookup, converts a raw record to a bot and renders the hook. Delistings
 * come from `off_at` of the replaced pairs, maintenance from a mocked hook that reads a shared
 * object.
 */
import { renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { futuresModeOf } from '@/market/pair/futuresModeOf';
import { ExchangeSymbolType } from '@/network/edition/edition';
import { useMarketTips } from './useMarketTips';

/**
 * `vi.mock` is moved above the imports, so what its factory uses has to be hoisted as well. An
 * object lets a test change the pair later.
 */
const maintenance = vi.hoisted(() => ({ pair: '' }));
vi.mock('@/market/catalogue/maintenance/useMaintenance', () => ({
  // Returns the name of the pair as the text, and only if the hook under test passed that pair on.
  useMaintainDetail: ({ symbol }: { symbol: ExchangeSymbol[] }) =>
    symbol.find(({ symbol: pair }) => pair === maintenance.pair)?.symbol,
}));

/**
 * Two coins make two pairs, and more than one pair turns the action from "close" into "basket".
 */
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
  // Only ETH gets a delisting time, so the basket yields one tip although it also holds BTC.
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

const coinMargined = { base: 'USDT.PERP', quote: 'BTC' };
const spot = { base: 'BTC', quote: 'USDT' };

// In the `cm_fsa` case the lookup ignores the swap names of the record: BTC/USDT becomes
// USDT.PERP/BTC, with the quote as the base.
test.each([
  ['future_grid_v4', coinMargined, {}, 'USDT.PERP/BTC', ['BTC Coin-M Perp leaves the market']],
  // The USDT-margined pair has the same prices, but the bot doesn't trade it.
  ['future_grid_v4', coinMargined, {}, 'BTC.PERP/USDT', []],
  [
    'fsa',
    spot,
    { swap_base: 'BTC.PERP', swap_quote: 'USDT' },
    'BTC.PERP/USDT',
    ['BTC/USDT Perp leaves the market'],
  ],
  [
    'cm_fsa',
    spot,
    { swap_base: 'BTC.CMSWAP', swap_quote: 'USD' },
    'USDT.PERP/BTC',
    ['BTC Coin-M Perp leaves the market'],
  ],
])(
  'a bot of type %s on %o (%o) announces the delisting of %s: %o',
  (type, pair, details, delisted, expected) => {
    // Only the pair with exactly the name `delisted` gets an end, one second ahead. A lookup of
    // any other pair therefore produces no tip.
    vi.spyOn(SymbolDataProvider, 'getSymbol').mockImplementation((base, quote) =>
      pairForTests(`${base}/${quote}`, {
        symbolType: base.endsWith('.PERP') ? ExchangeSymbolType.future_perpetual : undefined,
        options: { futuresMode: futuresModeOf(base, quote ?? '') },
        off_at: `${base}/${quote}` === delisted ? Date.now() + 1000 : undefined,
      }),
    );
    const bot = convertToExchangeOrder({
      hm_order_id: '7',
      hm_order_type: type,
      ...pair,
      status: 'open',
      create_time: 1,
      hm_order_data: { status: 'running', ...details },
    });
    const { result } = renderHook(() => useMarketTips(bot));
    // Compares the whole list, so an empty expectation also proves that there is no tip.
    expect(result.current.map(({ text }) => text)).toEqual(
      expected.map((text) => expect.stringContaining(text)),
    );
  },
);

test('warns of maintenance of the perpetual of an arbitrage', () => {
  vi.spyOn(SymbolDataProvider, 'getSymbol').mockImplementation((base, quote) =>
    pairForTests(`${base}/${quote}`),
  );
  // The mocked hook reads this while rendering, so it has to be set before `renderHook`. The spot
  // pair BTC/USDT doesn't match it: the tip appears only if the perpetual was added to the
  // symbols.
  maintenance.pair = 'BTC.PERP/USDT';
  const bot = convertToExchangeOrder({
    hm_order_id: '7',
    hm_order_type: 'fsa',
    ...spot,
    status: 'open',
    create_time: 1,
    hm_order_data: { status: 'running', swap_base: 'BTC.PERP', swap_quote: 'USDT' },
  });
  const { result } = renderHook(() => useMarketTips(bot));
  expect(result.current).toEqual([{ level: 'warning', text: maintenance.pair }]);
});
