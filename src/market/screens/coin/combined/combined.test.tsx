/*
 * Checks the calculations behind combined prices with plain numbers, then the sheet for selecting
 * two coins through its buttons. The calculations need no rendering. The sheet test publishes its
 * own symbols and renders the open sheets itself, so the observable of `CombineKlineShow` can be
 * followed from opening to its result.
 */
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { Fragment } from 'react';
import { firstValueFrom } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { useSheets } from '@/component/sheet/appSheet';
import { EmptyExchangeSymbolData } from '@/market/catalogue/ExchangeSymbolData';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { combineCandles, updateLastCandle } from './combineCandles';
import { CombineKlineShow } from './CombineKlineShow';
import { combinedDecimals, combineTickers } from './combineTickers';

// Vitest moves this call above the imports, so the components already get the empty image when
// they load.
vi.mock('expo-image', () => ({ Image: () => null }));

/**
 * `changePercent` is a fraction: 0.02 means 2%.
 */
const leg = (base: string, latest: number, changePercent = 0) => ({ base, latest, changePercent });

test('calculates the price and the change of one coin in another', () => {
  // 600 ÷ 30, and 1.02 ÷ 0.99 − 1. The last argument is the number of decimals of the price.
  expect(combineTickers(leg('A', 600, 0.02), leg('B', 30, -0.01), 4)).toMatchObject({
    symbol: 'A/B',
    latest: 20,
    changePercent: 0.0303,
  });
  // The ratio is 3.23e-9, with an exponent of −9. That gives 2 × ceil(12 ÷ 2) = 12 decimals, while
  // 8 would round the price to 0.
  const tiny = leg('A', 0.000323, -0.0026);
  expect(combineTickers(tiny, leg('B', 100_000), combinedDecimals(tiny, leg('B', 100_000)))).toMatchObject({
    latest: 3.23e-9,
    changePercent: -0.0026,
  });
});

// The limits themselves belong to the next step, as the comparison is strict: 100 gets 4 decimals,
// not 2.
test.each([
  [101, 2],
  [100, 4],
  [0.01, 6],
  [0.00011, 6],
  [0.0001, 8],
  [0.000001, 10],
  [3.2345e-8, 12],
  [3.2345e-9, 12],
])('a price of %s has %s decimals', (ratio, decimals) => {
  expect(combinedDecimals(leg('A', ratio), leg('B', 1))).toBe(decimals);
});

test('combines candles that both coins have, and continues the last one', () => {
  const candle = (time: number, open: number, high: number, low: number, close: number) => ({
    time,
    open,
    high,
    low,
    close,
    volume: 1,
  });
  // The second coin has no candle at time 0, so that time is left out. `toEqual` would also fail
  // if the volume were carried over.
  const combined = combineCandles(
    [candle(0, 10, 10, 10, 10), candle(60, 10, 30, 8, 20)],
    [candle(60, 2, 4, 2, 4)],
  );
  // Prices of the first coin divided by those of the second, such as 10 ÷ 2 and 30 ÷ 4.
  expect(combined).toEqual([{ time: 60, open: 5, high: 7.5, low: 4, close: 5 }]);
  const [last] = combined;
  if (!last) throw new Error('No candle is left');
  // A price of 9 at the times 119 and 250, with a candle length of 60. The later one starts a new candle at the last close.
  expect(updateLastCandle(last, 9, 119, 60)).toMatchObject({ time: 60, open: 5, high: 9, low: 4, close: 9 });
  // 190 after the last candle's start, three whole lengths have passed: 60 + 3 × 60 = 240. No
  // candles are added for 120 and 180.
  expect(updateLastCandle(last, 9, 250, 60)).toMatchObject({ time: 240, open: 5, high: 9, low: 5, close: 9 });
});

/**
 * Leaves out sheets that are closing, so that queries don't find their buttons.
 */
const OpenSheets = () =>
  useSheets()
    .filter(({ isClosing }) => !isClosing)
    .map(({ id, content }) => <Fragment key={id}>{content}</Fragment>);

const coin = (base: string) => pairForTests(`${base}/USDT`);

test('opens the page of the two selected coins, and emits an empty list if the sheet is closed', async () => {
  const user = userEvent.setup();
  const navigate = vi.fn();
  const symbols = ['BTC', 'ETH', 'SOL'].map(coin);
  SymbolDataProvider.data$.next({
    ...EmptyExchangeSymbolData,
    spotSymbolData: { ...EmptyExchangeSymbolData.spotSymbolData, symbols },
  });
  render(<OpenSheets />);
  // The content of the second argument isn't used, but it must be given.
  const show = () => firstValueFrom(CombineKlineShow({ navigate }, {}));
  // The rejection is the bare string, not an `Error`, so `toBe` can compare it.
  await expect(firstValueFrom(CombineKlineShow({ navigate }, undefined))).rejects.toBe('not trade API');

  // Not awaited yet: the promise only settles after the click on Cancel.
  const closed = show();
  await user.click(await screen.findByRole('button', { name: 'Cancel' }));
  await expect(closed).resolves.toEqual([]);
  expect(navigate).not.toHaveBeenCalled();

  // The order of the clicks counts: the first coin becomes `base`, the second `quote`.
  const selection = show();
  await user.click(await screen.findByRole('button', { name: 'SOL' }));
  await user.type(screen.getByRole('textbox'), 'bt');
  expect(screen.queryByRole('button', { name: 'ETH' })).toBeNull();
  await user.click(screen.getByRole('button', { name: 'BTC' }));
  await user.click(screen.getByRole('button', { name: 'Show the chart' }));
  await expect(selection).resolves.toEqual([symbols[2], symbols[0]]);
  // Comparing all calls also proves that there was only one navigation.
  expect(navigate.mock.calls).toEqual([
    ['CombinedMarket', { symbol: { base: 'SOL', quote: 'BTC' }, from: 'create' }],
  ]);
});
