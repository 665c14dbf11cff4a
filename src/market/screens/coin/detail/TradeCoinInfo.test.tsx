/*
 * Checks which rows `TradeCoinInfo` shows for the price step and the smallest order, with the
 * ticker replaced where the price matters.
 */
import { render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { pairForTests } from '@/market/catalogue/pairForTests';
import * as tickers from '@/market/ticker/useTicker';
import { TradeCoinInfo } from './TradeCoinInfo';

shareExchangeForTests();

test('shows the price step only if the server provides it', () => {
  const symbol = pairForTests('BTC/USDT', { precision: 4 });
  const { rerender } = render(<TradeCoinInfo symbol={symbol} />);
  expect(screen.getByText('0.0001')).toBeTruthy();
  // The copy keeps its precision of 4, so only the flag can make the row disappear.
  rerender(<TradeCoinInfo symbol={{ ...symbol, isPrecisionUnknown: true }} />);
  expect(screen.queryByText('0.0001')).toBeNull();
});

test.each([
  ['10000', '5 USDT'],
  ['60000', '0.0001 BTC'],
])('at a price of %s, the smallest order is %s', (latest, minOrder) => {
  const ticker = { latest: Number(latest) } as ReturnType<typeof tickers.useTicker>;
  vi.spyOn(tickers, 'useTicker').mockReturnValue(ticker);
  // 0.0001 BTC are worth 1 USDT at 10000, below the minimum of 5 USDT, but 6 USDT at 60000, above
  // it. The result changes at 50000.
  const limit = { cost: { min: '5' }, amount: { min: '0.0001' } };
  render(<TradeCoinInfo symbol={pairForTests('BTC/USDT', { isSpot: true, limit })} />);
  expect(screen.getByText(minOrder)).toBeTruthy();
});
