/*
 * Renders two parts of a bot's detail page with bots from the test exchange. One test changes only
 * the status of a futures grid and counts the tips that appear. The other reads the balance of a
 * martingale, posts a deposit, renders the same component with the bot fetched again, and compares
 * both balances.
 */
import { act, render, screen, waitFor } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { postChange } from '@/bot/change/changeBot';
import { firstOf } from '@/bot/change/changesForTests';
import { calcGridOrderProfit } from '@/bot/profit/calcGridOrderProfit';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { InvestmentTips } from '@/bot/screens/card/InvestmentTips';
import { withData } from '@/bot/screens/detail/botDataForTests';
import { TotalProfitWithChart } from './TotalProfitWithChart';

exchangeForTests();

test.each([
  ['lockCurrency', 0],
  ['running', 1],
])(
  'says that a grid exchanged its investment and has funding fees only once it runs (%s)',
  async (status, count) => {
    const grid = await firstOf('future_grid_v4');
    const data = { cate_type: 'FULLY_HEDGING', condition: '', invest_coin: 'BTC', status };
    render(<InvestmentTips bot={withData(grid, data)} />);
    await act(() => Promise.resolve());
    // `queryAllByText` returns an empty array if nothing matches, so one assertion covers both
    // absence (0) and presence (1).
    expect(screen.queryAllByText(/^Your BTC was exchanged/)).toHaveLength(count);
    expect(screen.queryAllByText(/funding fees/)).toHaveLength(count);
  },
);

test('the balance includes money that another device has just added', async () => {
  const martingale = await firstOf('martingale');
  // A constant price of 1 keeps price moves out of the comparison.
  const withPrices = (bot: ExchangeOrder) => calcGridOrderProfit(bot, 1, { get: () => ({ latest: 1 }) });
  const report = (bot: ExchangeOrder) => (
    <TotalProfitWithChart
      bot={withPrices(bot)}
      isVisible
      total={{ title: 'Total profit', value: '0', unit: bot.quote }}
      hasProfitChart
      inDollars={false}
      onUnit={() => {}}
    />
  );
  const readBalance = async () => {
    const text = (await screen.findByText(/Balance/)).textContent ?? '';
    // Drops all but digits and dots, including thousands separators: "1,234.50 USDT" becomes
    // 1234.5. A minus sign would get lost too.
    return Number(text.replaceAll(/[^\d.]/g, ''));
  };
  const { rerender } = render(report(martingale));
  const balance = await readBalance();
  // Unlike `transferFunds`, this doesn't clear the cache of this device.
  const deposit = { type: 'investment', direction: 'in', coin: martingale.quote, amount: '300' };
  await firstValueFrom(postChange(martingale, 'transfer', deposit));
  rerender(report(await firstOf('martingale')));
  // With 0 digits, `toBeCloseTo` accepts a difference below 0.5, which leaves room for rounding in
  // the shown text.
  await waitFor(async () => expect(await readBalance()).toBeCloseTo(balance + 300, 0));
});
