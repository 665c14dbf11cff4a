import { render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { TradeCoinInfo } from './TradeCoinInfo';

shareExchangeForTests();

test('shows the price step only if the server provides it', () => {
  const symbol = pairForTests('BTC/USDT', { precision: 4 });
  const { rerender } = render(<TradeCoinInfo symbol={symbol} />);
  expect(screen.getByText('0.0001')).toBeTruthy();
  rerender(<TradeCoinInfo symbol={{ ...symbol, isPrecisionUnknown: true }} />);
  expect(screen.queryByText('0.0001')).toBeNull();
});
