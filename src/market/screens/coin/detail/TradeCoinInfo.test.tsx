import { render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { TradeCoinInfo } from './TradeCoinInfo';

shareExchangeForTests();

test('the step of the price is told only where the exchange has told it', () => {
  const symbol = pairForTests('BTC/USDT', { precision: 4 });
  const { rerender } = render(<TradeCoinInfo symbol={symbol} />);
  expect(screen.getByText('0.0001')).toBeTruthy();
  rerender(<TradeCoinInfo symbol={{ ...symbol, isPrecisionUntold: true }} />);
  expect(screen.queryByText('0.0001')).toBeNull();
});
