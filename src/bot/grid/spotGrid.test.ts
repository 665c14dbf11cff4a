import { expect, test } from 'vitest';
import { gridForTests } from './gridForTests';
import { calculateBasePercentage, getCreateOrderRequest, maxOrderSize } from './spotGrid';

/** A grid that invests both coins: `invest` is then the size of each order, here 4 coins. */
const bothCoinsForm = { ...gridForTests, useAllCoins: true, invest: '4' };

test('requires enough of both coins for orders of the entered size', () => {
  // 4 coins to sell at 200, and 400 dollars to buy 4 coins at 100.
  expect(getCreateOrderRequest({ ...bothCoinsForm, baseAvailable: 4, quoteAvailable: 400 })).toMatchObject({
    per_volume: '4',
    base_total_investment: '4',
    quote_total_investment: '400',
  });
  expect(() => getCreateOrderRequest({ ...bothCoinsForm, baseAvailable: 4, quoteAvailable: 399 })).toThrow(
    expect.objectContaining({ message: 'trade_error_balance_not_enough' }),
  );
  // An unknown balance may be sufficient, so the server decides.
  expect(getCreateOrderRequest(bothCoinsForm)).toMatchObject({ quote_total_investment: '400' });
});

test('sends the slippage, but no delay of 0', () => {
  const request = getCreateOrderRequest({ ...bothCoinsForm, takeProfitDelay: '0.0', slippage: '0.005' });
  expect(request.slippage).toBe('0.005');
  expect(request).not.toHaveProperty('profit_stop_delay');
});

test.each([
  // Each order needs one coin for the sale, and 100 dollars for the purchase.
  [3, 1000, '3'],
  [5, 250, '2.5'],
])('%s coins and %s dollars allow orders of %s', (baseAvailable, quoteAvailable, maxSize) => {
  const form = { ...bothCoinsForm, baseAvailable, quoteAvailable, invest: maxSize };
  expect(maxOrderSize(form)).toBe(maxSize);
  expect(getCreateOrderRequest(form)).toMatchObject({ per_volume: maxSize });
});

test('calculates the share of the investment that is in coins at the start', () => {
  // 4 coins at 150 and 400 dollars.
  expect(calculateBasePercentage(gridForTests)).toBe('0.6');
});
