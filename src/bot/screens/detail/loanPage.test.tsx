import { render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { firstOf } from '@/bot/change/changesForTests';
import { PaymentRow } from './records/Payments';
import { BitfinexLendingLineChart } from './report/BitfinexLendingLineChart';

exchangeForTests();

test('shows the latest interest rate of a loan, and its history as a chart', async () => {
  render(<BitfinexLendingLineChart bot={await firstOf('bitfinex_certificate')} isVisible />);
  expect(await screen.findByRole('img', { name: 'Interest rate so far' })).toBeTruthy();
  // The sandbox's rate varies around 5%.
  expect(screen.getByText(/^[4-6]\.\d+%$/)).toBeTruthy();
});

// Payments are rounded down to 8 decimals. Collected interest isn't rounded.
test.each([
  [false, '0.5', '+0.50'],
  [false, '-0.123456789', '-0.12345678'],
  // Without a sign, as this interest already counted as a profit when it was paid.
  [true, '0.123456789', '0.123456789'],
])('shows interest (collected: %s) of %s as %s', async (isCollected, amount, text) => {
  const payment = { time: 1, amount, coin: 'USDT', yearlyRate: undefined, isCollected };
  render(<PaymentRow bot={await firstOf('bitfinex_certificate')} record={payment} />);
  expect(screen.getByText(text)).toBeTruthy();
});
