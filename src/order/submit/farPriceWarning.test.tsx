/*
 * Opens the warning about a far limit price with mocked tickers, and checks which market price it
 * shows beside the limit.
 */
import { render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { SheetHost } from '@/component/sheet/SheetHost';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import * as tickers from '@/market/ticker/useTicker';
import { farPriceWarning } from './farPriceWarning';

test('compares the limit of a coin-margined order with the price of its own pair', async () => {
  const pair = pairForTests('USDT.PERP/BTC', { options: { futuresMode: GridFuturesMode.coin_m } });
  const displayedPair = pairForTests('BTC.PERP/USDT', { precision: 1 });
  // The two pairs get different prices, so that a mix-up shows: the order's own pair gives 1 ÷
  // 50,000, displayed as 50,000, while the displayed pair would give 51,000.
  vi.spyOn(tickers, 'useTicker').mockImplementation(
    ({ base }) =>
      // The pair with a margin in USDT has another price.
      ({ latest: base === pair.base ? 1 / 50_000 : 51_000 }) as never,
  );
  render(<SheetHost />);
  farPriceWarning({ pair, displayedPair, side: 'BUY', price: '60000' }).ask().subscribe();
  expect((await screen.findByRole('dialog')).textContent).toMatch(/60,000.*50,000/);
});
