/*
 * Checks that the displayed profit of a locked futures grid is measured against its investment in
 * the quote coin.
 */
import { render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { botOf } from '@/bot/futuresGrid/gridsForTests';
import { calcGridOrderProfit } from '@/bot/profit/calcGridOrderProfit';
import { ProfitNow } from './ProfitNow';

vi.mock('@/bot/live/botsWithProfit', async (load) => ({
  ...(await load<object>()),
  // The margin balance of 110 less the investment of 100 is a profit of 10, or 10%. Measured
  // against the 50 dollars, the figures would differ and the test would fail.
  useBotWithProfit: () =>
    calcGridOrderProfit(
      botOf({
        status: 'running',
        locked_order: true,
        // The value of the locked coins in dollars, to which stops don't refer.
        usdt_investment: '50',
        quote_investment: '100',
        extra_margin: '0',
        margin_balance: '110',
        position: '0',
        position_open_price: '0',
      }),
      100,
    ),
}));

test('shows the profit of a locked grid as its stops count it', () => {
  render(<ProfitNow id="1" />);
  expect(screen.getByText(/\+10(\.0+)? USDT \(\+10/)).toBeTruthy();
});
