import { render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { EmptyExchangeSymbolData } from '@/market/catalogue/ExchangeSymbolData';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import { BotMultiCoinsInfoCard } from './BotMultiCoinsInfoCard';

exchangeForTests();

test('shows the owner of a shared portfolio, and the price changes of its coins since its start', async () => {
  const pairs = ['BTC/USDT', 'ETH/USDT', 'SOL/USDT'].map((symbol) => pairForTests(symbol));
  const { spotSymbolData, futurePSymbolData } = EmptyExchangeSymbolData;
  SymbolDataProvider.data$.next({
    ...EmptyExchangeSymbolData,
    spotSymbolData: { ...spotSymbolData, isLoaded: true },
    futurePSymbolData: { ...futurePSymbolData, isLoaded: true },
    allSymbols: pairs,
    symbolMap: new Map(pairs.map((pair) => [pair.symbol, pair])),
  });
  // The sandbox has a shared portfolio of this user, half of which is BTC.
  render(<BotMultiCoinsInfoCard shareId="leader3" />);
  expect(await screen.findByText('Ines Balance')).toBeTruthy();
  expect(screen.getByText('3 coins')).toBeTruthy();
  // No coin has a price yet.
  expect(screen.getAllByText('--')).toHaveLength(3);
  // Ticker of BTC in the format of the server. Its price, `p` in USDT and `u` in dollars, is above any historic one, so that the
  // change is positive.
  getTickerSocket().handleTickerData([{ e: 'velkor.v2', b: 'BTC', q: 'USDT', p: 1e7, u: 1e7, c: 0 }]);
  const priceChange = await screen.findByText(/^\+[\d,]+\.\d\d%$/);
  expect(priceChange.parentElement?.textContent).toContain('BTC 50%');
  // The other two coins still have no price.
  expect(screen.getAllByText('--')).toHaveLength(2);
});
