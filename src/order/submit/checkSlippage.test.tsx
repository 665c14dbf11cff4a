/*
 * Runs the slippage check of a coin-margined order against a mocked order book, then opens the
 * resulting warning in a real sheet and reads its text.
 */
import { render, screen } from '@testing-library/react';
import { firstValueFrom, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { SheetHost } from '@/component/sheet/SheetHost';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import * as books from '@/market/depth/requestOrderBook';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { checkSlippageWithWarning } from './checkSlippage';

const level = (price: number, quantity: number) => ({ price, quantity, volume: quantity });

test('shows the inverted prices of a coin-margined pair in the slippage warning', async () => {
  const pair = pairForTests('USDT.PERP/BTC', { options: { futuresMode: GridFuturesMode.coin_m } });
  // `toDisplayed` looks the pair up here, and would leave the prices as they are if it found none.
  vi.spyOn(SymbolDataProvider, 'getSymbol').mockReturnValue(pair);
  // Prices are in bitcoin per dollar, cheapest first: 0.00002, then 0.000025. That is a rise of
  // 25%, but inverted it is a fall from 50,000 to 40,000, or 20%, which the warning must state.
  const book = { asks: [level(1 / 50_000, 1), level(1 / 40_000, 100)], bids: [] };
  vi.spyOn(books, 'requestOrderBook').mockReturnValue(of({ ...book, base: pair.base, quote: pair.quote }));
  // Buys 50 dollars: 1 at a price of 50,000, and the rest at 40,000. The app displays this as selling bitcoin.
  const order = { pair, side: 'BUY', quantity: '50', quantityType: 'base', tradeType: 'futures' } as const;
  const warning = await firstValueFrom(checkSlippageWithWarning(order));
  render(<SheetHost />);
  // `true` would mean that there is nothing to warn about.
  if (warning !== true) warning.ask().subscribe();
  const sheet = await screen.findByRole('dialog');
  expect(sheet.textContent).toMatch(/Best price50,000.*40,000/);
  // 40,000 instead of 50,000.
  expect(sheet.textContent).toContain('may be sold 20.00% below');
});
