import { expect, test, vi } from 'vitest';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { findConvertibleCoin } from './useConvertibleCoin';

test.each<[free: string, prices: Record<string, number>, coin?: string, missing?: string]>([
  ['0.05', { BTC: 60_000, USDC: 1 }, 'BTC'],
  // Worth 3 dollars, which is below the minimum order of 5 USDC.
  ['0.00005', { BTC: 60_000, USDC: 1 }, undefined],
  // Without the price of USDC, the minimum order value is unknown, and the coin is suggested anyway.
  ['0.05', { BTC: 60_000 }, 'BTC'],
  // Worth 12 dollars.
  ['0.0002', { BTC: 60_000, USDC: 1 }, 'BTC', '11'],
  ['0.0002', { BTC: 60_000, USDC: 1 }, undefined, '13'],
])('with %s BTC and prices of %o, suggests to buy USDC with %s', (free, prices, coin, missing) => {
  const pair = pairForTests('BTC/USDC', { limit: { spending: { min: '5' } } });
  vi.spyOn(SymbolDataProvider, 'getSymbol').mockImplementation((base, quote) =>
    base === 'BTC' && quote === 'USDC' ? pair : undefined,
  );
  const list = [{ coin: 'BTC', free, assets: free }];
  const snapshot = {
    prices: Object.fromEntries(
      Object.entries(prices).map(([name, price]) => [name, { price_in_usd: String(price) }]),
    ),
    // Despite its name, it also contains the spot balances.
    bot_account: { detail: [{ type: 'spot', timestamp: 1, list }] },
  };
  expect(findConvertibleCoin('USDC', snapshot, missing)?.coin).toBe(coin);
  vi.restoreAllMocks();
});
