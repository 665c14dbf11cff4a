/*
 * Tests the two confirmation sheets and the functions that supply their content. The sheet tests
 * render a `SheetHost`, subscribe to the question inside `act`, operate the sheet as a user would
 * and compare the emitted answers. These are collected in an array, so a surplus answer before the
 * comparison fails the test too. The other tests call the functions for summaries and risks
 * directly with small requests, and check the returned rows, notes, shares or texts.
 */
import { act, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { $num } from '@/base/texts/numbers';
import { type Risk, riskTexts } from '@/bot/create/risk';
import { gridForTests } from '@/bot/grid/gridForTests';
import { getCreateOrderRequest } from '@/bot/grid/spotGrid';
import { SheetHost } from '@/component/sheet/SheetHost';
import { EmptyExchangeSymbolData } from '@/market/catalogue/ExchangeSymbolData';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { confirmBot } from './confirmBot';
import { confirmFarPrice } from './confirmFarPrice';
import { gridSummary, loanGridSummary } from './grid/gridSummary';
import { martingaleSummary } from './martingale/martingaleSummary';
import { smartCopySummary } from './orders/smartCopySummary';
import { basketSummary } from './rebalance/basketSummary';
import { recurringSummary } from './recurring/recurringSummary';

test('shows the summary of a request, and emits true after the confirmation', async () => {
  render(<SheetHost />);
  const form = { ...gridForTests, stopLostPrice: '90', stopLostDelay: '60' };
  const summary = gridSummary({ gridProParam: getCreateOrderRequest(form) }, form);
  const emitted: unknown[] = [];
  act(() => void confirmBot(summary).subscribe((answer) => emitted.push(answer)));
  expect(await screen.findByText('1,000 USDT')).toBeTruthy();
  expect(screen.getByText('90.00 USDT, held for 60 s')).toBeTruthy();
  // At a price of 150, coins to sell at 200 cost 150 each, and the order at 100 needs 100: 150 / 250 = 60%.
  expect(screen.getByText(/60%/)).toBeTruthy();
  expect(screen.queryByText('Take-profit')).toBeNull();
  await userEvent.click(screen.getByText('Start the bot'));
  expect(emitted).toEqual([true]);
});

/**
 * Of the two prices, only the first turns up in the expected texts; the 0 leaves no trace there.
 */
const stopAt = (price: string) => ({ prices: [price, 0] });
// All percentages count from the price of 70,700 passed below: 78,000 is 7,300 more, or 10.3%, and
// 68,000 is 2,700 less, or 3.8%. If there is a stop-loss price, only the level that a falling
// price reaches first is named: 68,000 comes before the liquidation at 64,045, but 60,000 comes
// after it. Two unknown liquidations give a single text.
test.each<[string, Omit<Risk, 'coin'>, string[]]>([
  ['falls', { liquidation: [{ at: '64045' }] }, ['Lost if BTC falls 9.4%, to 64,045']],
  ['rises', { liquidation: [{ at: '78000' }] }, ['Lost if BTC rises 10.3%, to 78,000']],
  [
    'goes either way',
    { liquidation: [{ at: '64045' }, { at: '78000' }] },
    ['Lost if BTC falls 9.4%, to 64,045', 'Lost if BTC rises 10.3%, to 78,000'],
  ],
  [
    'gets to a stop-loss first',
    { liquidation: [{ at: '64045' }], stopLoss: stopAt('68000') },
    ['Stop-loss if BTC falls 3.8%, to 68,000'],
  ],
  [
    'is liquidated before the stop-loss',
    { liquidation: [{ at: '64045' }], stopLoss: stopAt('60000') },
    ['Lost if BTC falls 9.4%, to 64,045'],
  ],
  ['has lost 20%', { liquidation: [{ at: '64045' }], stopLoss: { text: '20%' } }, ['Stop-loss: 20%']],
  ['is anywhere', { liquidation: ['never'] }, []],
  ['is unknown', { liquidation: ['unknown', 'unknown'] }, ['Liquidation price: --']],
])('says what a leveraged bot loses if the price %s', (_, risk, texts) => {
  expect(riskTexts({ coin: 'BTC', ...risk }, '70700', $num)).toEqual(texts);
});

test('a missing stop-loss leads to its field, and starts no bot', async () => {
  render(<SheetHost />);
  const emitted: unknown[] = [];
  // The expectation runs at the moment of the call, so it checks the order: the sheet must have
  // emitted false before the form is led to its stop-loss.
  const setStopLoss = vi.fn(() => expect(emitted).toEqual([false]));
  const risk = { coin: 'BTC', liquidation: [{ at: '64045' }] };
  act(
    () =>
      void confirmBot({ rows: [], risk, startPrice: '70700', setStopLoss }).subscribe((answer) =>
        emitted.push(answer),
      ),
  );
  await userEvent.click(await screen.findByRole('button', { name: 'No stop-loss' }));
  expect(setStopLoss).toHaveBeenCalledOnce();
});

test("displayed shares of a grid's initial balance add up to 100%", () => {
  // At this price, the shares aren't round.
  const form = { ...gridForTests, currentPrice: 143 };
  const { parts = [] } = gridSummary({ gridProParam: getCreateOrderRequest(form) }, form);
  // In hundredths of a percent. 1e-6 compensates for floating-point errors.
  const hundredths = parts.map(({ share }) => Math.floor(share * 10_000 + 1e-6));
  // Rounding down makes this strict: shares of 0.33335 and 0.66665 would give 3,333 + 6,666 =
  // 9,999. The sum is only right if the summary itself returns shares in whole hundredths of a
  // percent.
  expect(hundredths.reduce((sum, part) => sum + part, 0)).toBe(10_000);
});

test('the shares of a loan grid include its collateral', () => {
  const loan = { ...gridForTests, botType: 'gridLoan', earnCoin: 'BTC', leverageRate: 1 };
  const { parts = [] } = loanGridSummary({}, loan);
  // The grid holds 60% of the loan in coins, and as much collateral as the loan: (0.6 + 1) / 2.
  expect(parts[0]?.share).toBeCloseTo(0.8, 2);
  expect(parts.reduce((sum, { share }) => sum + share, 0)).toBeCloseTo(1);
});

test('requires the user to accept the terms of a loan on another exchange', async () => {
  render(<SheetHost />);
  const emitted: unknown[] = [];
  const summary = { rows: [{ title: 'Investment', value: '300 USDT' }], isLent: true };
  act(() => void confirmBot(summary).subscribe((answer) => emitted.push(answer)));
  // The terms are a lazily loaded view, so they can appear later than the sheet, and the query has
  // to wait.
  const terms = await screen.findByRole('checkbox', { name: /I have read and accept/ });
  // The sheet of the previous test may still be closing.
  const start = screen.getAllByRole('button', { name: 'Start the bot' }).at(-1);
  if (!start) throw new Error('Nothing starts the bot');
  expect(start.getAttribute('aria-disabled')).toBe('true');
  await userEvent.click(terms);
  await userEvent.click(start);
  expect(emitted).toEqual([true]);
});

test.each([
  // The default, which the sheet doesn't mention.
  ['TO_QUOTE', '90.00 USDT'],
  ['TO_USDT', '90.00 USDT · Sell everything for USDT'],
  ['NOT_SELL', '90.00 USDT · Keep the coins'],
])('for the close model %s, shows a stop as "%s"', (closeSellModelLossStop, text) => {
  const form = { ...gridForTests, stopLostPrice: '90', closeSellModelLossStop };
  const { rows } = gridSummary({ gridProParam: getCreateOrderRequest(form) }, form);
  // Relies on the stop-loss being the last row. The whole value is compared, so mentioning the
  // default close model would fail the first case.
  expect(rows.at(-1)?.value).toBe(text);
});

test.each([
  ['long', 'Long'],
  ['short', 'Short'],
])('names the direction of a %s grid', (trend, text) => {
  // The form is the same in both cases, so the direction must come from the `trend` of the
  // request.
  const { rows } = gridSummary({ gridProParam: { trend } }, gridForTests);
  expect(rows.map(({ value }) => value)).toContain(text);
});

test('warns about a grid that would start outside its range', () => {
  const notes = (currentPrice: number) => {
    const form = { ...gridForTests, currentPrice };
    return gridSummary({ gridProParam: {} }, form).notes?.[0];
  };
  // A price of 150 is within the grid's range, while 99 and 201 lie on either side of it. The
  // warning has to be the first note, as only that one is read.
  expect(notes(150)).not.toContain('outside this range');
  expect(notes(99)).toContain('outside this range');
  expect(notes(201)).toContain('outside this range');
});

test('shows a total for a plan only if all its coins are bought together', () => {
  const bitcoin = { base: 'BTC', interval: 86_400, per_volume: '60' };
  const ether = { base: 'ETH', interval: 86_400, per_volume: '40', price_limit: '3000' };
  // Drops empty values, which the confirmation sheet leaves out as well.
  const valuesOf = (plan: object) =>
    recurringSummary({ gridProParam: { quote: 'USDT', ...plan } }, { amount: '100', precision: 2 })
      .rows.map(({ value }) => value)
      .filter(Boolean);
  const rowValues = (...coins: object[]) => valuesOf({ coins });
  expect(rowValues(bitcoin, { ...ether, price_limit: '' })).toEqual([
    // All plans start with a purchase, regardless of their intervals.
    'At once, for 100 USDT',
    '100 USDT',
    '60 USDT',
    '40 USDT',
  ]);
  // With a price limit, the first purchase may be left out.
  expect(rowValues({ ...bitcoin, interval: 3600 }, ether)).toEqual(['60 USDT', '40 USDT', '3,000 USDT']);
  // For a plan with a start time, the first value names the amount of the first purchase. It is
  // the coin's own volume of 60, not the 100 of the form. The price limit of the other coin makes
  // that purchase uncertain, so its amount is missing.
  expect(valuesOf({ coins: [bitcoin], start_time: 1.9e12 })[0]).toContain('for 60 USDT');
  expect(valuesOf({ coins: [ether], start_time: 1.9e12 })[0]).not.toContain('USDT');
});

test('shows the take-profit and stop-loss of a smart copy, if set', () => {
  const rowValues = (settings: object) =>
    smartCopySummary({ gridProParam: { amount: '250', ...settings } }, { precision: 2, coin: 'USDT' })
      .rows.map(({ value }) => value)
      .filter(Boolean);
  // Ratios are fractions in text form, and a loss is negative: "0.2" becomes 20%, and "-0.125"
  // becomes 12.5% without its sign.
  const stops = { compound: true, profit_stop_ratio: '0.2', loss_stop_ratio: '-0.125' };
  // Investment, reinvestment of profits, take-profit and stop-loss.
  expect(rowValues(stops)).toEqual(['250 USDT', 'Yes', '20%', '12.5%']);
  // A ratio of "0" means that the stop isn't set. Without reinvestment, that row has no value
  // either, instead of a "No".
  expect(rowValues({ compound: false, profit_stop_ratio: '0', loss_stop_ratio: '0' })).toEqual(['250 USDT']);
});

test.each([
  [{ leverage: '3' }, ['At the liquidation price', 'There is no stop-loss']],
  [{ leverage: '3', loss_stop_ratio: '-0.1' }, ['At the liquidation price']],
  // Signals for the spot market.
  [{}, []],
])('warns of the liquidation of a smart copy with leverage: %j', (settings, warnings) => {
  const { notes } = smartCopySummary({ gridProParam: settings }, { precision: 2, coin: 'USDT' });
  // Compares the complete list in order, so a surplus warning fails too, and without leverage the
  // notes must be an empty array rather than undefined.
  expect(notes).toEqual(warnings.map((warning) => expect.stringContaining(warning)));
});

test.each([
  // Shares of the first order and of all safety orders. The first safety order equals the first order, and each later one is
  // twice as large as the last: 1 / 2^5 = 3.13%.
  ['5', [0.0313, 0.9687]],
  ['11', [0.0005, 0.9995]],
  // Smaller shares are shown as 0.01%.
  ['18', [0.0001, 0.9999]],
])("shows the share of a martingale's first order, with %s safety orders", (safety_orders, shares) => {
  const coins = [{ base: 'BTC', safety_orders, volume_scale: '2' }];
  const { parts } = martingaleSummary({ gridProParam: { coins } }, pairForTests('BTC/USDT'));
  // With 11 safety orders, the first share is 1 / 2^11 = 0.049%, rounded to 0.05%. With 18, it
  // would be about 0.0004%, and is raised to 0.01%. The second share is the rest, so that both add
  // up to 1.
  expect(parts?.map(({ share }) => share)).toEqual(shares);
});

test('shows display names of coins instead of server names', () => {
  // The symbol data is shared state, so the previous value is kept here and put back at the end
  // for later tests.
  const previousSymbols = SymbolDataProvider.data$.value;
  const pair = pairForTests('LUNC2/USDX', { baseDisplay: 'LUNA', quoteDisplay: 'USD', isSpot: true });
  SymbolDataProvider.data$.next({ ...EmptyExchangeSymbolData, allSymbols: [pair] });
  // The replaced data has no pair for BTC, which therefore keeps the name from the request.
  const coins = [{ base: 'LUNC2' }, { base: 'BTC' }];
  const martingale = martingaleSummary({ gridProParam: { coins } }, pair);
  const basket = basketSummary({
    smartRebalance: { quote: 'USDX', investment: '100', portfolio: [{ base: 'LUNC2', percent: '1' }] },
  });
  expect(martingale.rows.map(({ value }) => value)).toContain('LUNA, BTC');
  // The quote coin is renamed too, from USDX to USD, and a `percent` of "1" stands for the whole
  // basket.
  expect(basket.rows.slice(0, 2)).toMatchObject([{ value: '100 USD' }, { title: 'LUNA', value: '100%' }]);
  SymbolDataProvider.data$.next(previousSymbols);
});

test('emits false if the user wants to change a far price', async () => {
  render(<SheetHost />);
  const emitted: unknown[] = [];
  const warning = { type: 'tpNonCompliance', reason: 'Far away' } as const;
  act(() => void confirmFarPrice(warning, '150 USDT').subscribe((answer) => emitted.push(answer)));
  await userEvent.click(await screen.findByText('Change it'));
  // This button closes the sheet without an answer, so the false comes from `answerIfClosed`.
  expect(emitted).toEqual([false]);
});
