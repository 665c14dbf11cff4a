/*
 * Checks the result that a stop would have, once through the stop-loss sheet and once by calling
 * `profitAtStop` directly. Both tests use a grid that hasn't started, made from `gridForTests`,
 * with a latest price of 150 and no fees.
 */
import { act, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { beforeEach, expect, test, vi } from 'vitest';
import { profitAtStop } from '@/bot/change/stops/profitAtStop';
import { unstartedSpotGrid } from '@/bot/create/unstartedGrid';
import { gridForTests } from '@/bot/grid/gridForTests';
import { SheetHost } from '@/component/sheet/SheetHost';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { noStop } from './copiedStops';
import { GridStops } from './GridStops';

// Zero fees keep the expected amounts exact. Vitest hoists this call above the imports, so
// `GridStops` already gets the mock.
vi.mock('@/bot/screens/components/useTradingFees', () => ({
  useTradingFees: () => ({ spotFee: 0, futuresFee: 0, futuresMakerFee: 0 }),
}));
// No server listens at this address.
beforeEach(() => setDependenciesForTests('http://127.0.0.1:9'));

test('the stop-loss of a new spot grid says what would be lost', async () => {
  const { symbol } = gridForTests;
  const { base: b, quote: q } = symbol;
  // The price must arrive before rendering, as it replaces a live connection. `act` applies the
  // updates that it causes.
  act(() =>
    getTickerSocket().handleTickerData([
      // Ticker in the format of the server: `b` and `q` are the pair, `p` is the price.
      { e: 'velkor.v2', b, q, p: 150, u: 150, c: 0, h: 1, l: 1, v: 1, w: 1 },
    ]),
  );
  // `value` stays at `noStop` and `onChange` does nothing, so the displayed result has to come
  // from the typed text.
  render(
    <>
      <GridStops
        symbol={symbol}
        grid={{ trend: 'long', trigger: '', bottom: '100', top: '200' }}
        bot={() => unstartedSpotGrid({ ...gridForTests, leverageRate: 1 }, {})}
        value={{ takeProfit: noStop, stopLoss: noStop }}
        onChange={() => {}}
      />
      <SheetHost />
    </>,
  );
  await userEvent.click(screen.getByText('Stop-loss'));
  const field = await screen.findByRole('textbox');
  // The grid holds 4 coins at 150, and buys 4 more at 100.
  await userEvent.type(field, '90');
  // The coins cost 4 × 150 + 4 × 100 = 1000. At 90, the 8 coins are worth 720, which is 280 less.
  expect(screen.getByText('-280.00 USDT')).toBeTruthy();
  // A price above the current one would end the bot immediately.
  await userEvent.type(field, '0');
  // `type` appends to the field, so the 0 turns 90 into 900.
  expect(screen.queryByText('Result at this price')).toBeNull();
});

test('the result above a range that will follow the price is unknown', () => {
  // The two calls below differ in the trailing parameter alone, so it must be what makes the
  // result unknown.
  const resultAt = (price: number, movingTrailingUpParam?: string) => {
    const bot = unstartedSpotGrid({ ...gridForTests, leverageRate: 1, movingTrailingUpParam }, {});
    const fees = { spotFee: 0, futuresFee: 0, futuresMakerFee: 0 };
    return bot && profitAtStop(bot, { price, latestPrice: 150, fees })?.profit;
  };
  expect(resultAt(220)).toBeGreaterThan(0);
  expect(resultAt(220, '0.01')).toBeUndefined();
});
