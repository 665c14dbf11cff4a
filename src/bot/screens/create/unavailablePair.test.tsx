/*
 * Checks when the form for a new bot says that a pair or an arbitrage is unavailable, and when it
 * has to stay silent. The tests push market data into `SymbolDataProvider.data$`, open the form
 * and read its text. A missing pair may only be reported once its own market has loaded, so two of
 * the tests change the data while the form stays open.
 */
import { act, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { dispatch } from '@/base/store/store';
import { EmptyExchangeSymbolData } from '@/market/catalogue/ExchangeSymbolData';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { TYPE_FUTURE_USDT_PAIR_CHANGED } from '@/market/selection/selectedSymbols';
import { btcPair, btcPerpetual, catalogue, catalogueForTests } from './catalogueForTests';
import CreateBotDetails from './CreateBotDetails';

exchangeForTests();
catalogueForTests();
/**
 * Markets without pairs that haven't loaded, which replace single parts of the full catalogue
 * below.
 */
const { memeSymbolData, futurePSymbolData } = EmptyExchangeSymbolData;

test.each([
  [{ base: 'SOL.PERP', quote: 'USDT' }, 'SOL/USDT'],
  [{ base: 'USDT.PERP', quote: 'SOL' }, 'SOL/USDT Coin-M'],
])('explains why the form opens with another pair than %j', async (initSymbol, name) => {
  await openPageForTests({ CreateBotDetails }, 'CreateBotDetails', { botType: 'future_grid_v4', initSymbol });
  expect((await screen.findByRole('alert')).textContent).toBe(`${name} can't be traded right now.`);
});

test.each([
  ['the markets are', 'future_grid_v4', 'SOL.PERP', EmptyExchangeSymbolData],
  // Meme coins load separately from other spot pairs.
  ['the market of meme coins is', 'grid_v5', 'FROG', { ...catalogue, memeSymbolData }],
])('calls no pair untraded while %s loading', async (_, botType, base, loadingCatalogue) => {
  // Selected by default on the first start, before the markets have loaded.
  dispatch(TYPE_FUTURE_USDT_PAIR_CHANGED, btcPerpetual);
  // Has to precede opening the page, so that the form's first render already sees the incomplete
  // markets.
  SymbolDataProvider.data$.next(loadingCatalogue);
  await openPageForTests({ CreateBotDetails }, 'CreateBotDetails', {
    botType,
    initSymbol: { base, quote: 'USDT' },
  });
  // Waits until the form shows its pair. Without this, the next check would also pass on a page
  // that is still blank.
  await screen.findByRole('button', { name: /^BTC/ });
  expect(document.body.textContent).not.toContain("can't be traded");
  // Only the data changes here, so the same open form must now report the pair.
  act(() => SymbolDataProvider.data$.next(catalogue));
  expect(await screen.findByText(/can't be traded/)).toBeTruthy();
});

test('calls an arbitrage unavailable only if the futures market has loaded', async () => {
  // The list of futures is empty in both states, so only `isLoaded` can make the difference
  // between them.
  const showFutures = (isLoaded: boolean) =>
    SymbolDataProvider.data$.next({
      ...catalogue,
      symbolMap: new Map([['BTC/USDT', btcPair]]),
      futurePSymbolData: { ...futurePSymbolData, symbols: [], isLoaded },
    });
  showFutures(true);
  await openPageForTests({ CreateBotDetails }, 'CreateBotDetails', { botType: 'fsa' });
  await screen.findByText(/isn't available/);
  act(() => showFutures(false));
  // Can be checked at once, as `act` has already applied the update.
  expect(screen.queryByText(/isn't available/)).toBeNull();
  act(() => SymbolDataProvider.data$.next(catalogue));
  expect(await screen.findByText('What other pairs pay')).toBeTruthy();
});
