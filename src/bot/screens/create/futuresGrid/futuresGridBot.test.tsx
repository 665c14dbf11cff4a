/*
 * Checks the steps between the filled form and the confirmation: `build` validates the settings
 * and returns the request or throws, `checks` return warnings, and `summary` returns the rows and
 * notes to confirm. The tests pass the price and the state of the market by hand instead of
 * calling `now`, so each case controls them. All start from one valid long grid and change only
 * what they are about.
 */
import { beforeEach, expect, test } from 'vitest';
import { GridStopType } from '@/base/trade/orderTypes';
import { toLiquidationPrices } from '@/bot/futuresGrid/displayedLiquidation';
import { hedgeBot } from '@/bot/screens/create/hedgeGrid/hedgeBot';
import { StopSellModel } from '@/bot/terms';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { futuresGridBot } from './futuresGridBot';
import { futuresGridRequest, type FuturesGridSettings } from './futuresGridRequest';
import { futuresGridSummary } from './futuresGridSummary';
import { kinds } from './kind';

// No server listens at this address.
beforeEach(() => setDependenciesForTests('http://127.0.0.1:9'));

const symbol = pairForTests('BTC.PERP/USDT');
// The ordinary futures grid.
const [kind] = kinds;
/**
 * Complete estimates, with which `build` accepts `grid`: its investment of 100 lies between 10 and
 * 1000. Tests that expect an error remove or contradict a single value, so that no other check
 * fails first.
 */
const estimates = {
  fee: '0.0004',
  minInvestment: '10',
  maxInvestment: '1000',
  liquidation: '35,000 USDT',
  // "0": a long grid can't be liquidated by a higher price.
  liquidationPrices: toLiquidationPrices({ up: '0', down: '35000' }),
};

/**
 * The range contains the price of 50000 that most tests use, so the grid would start at once.
 */
const grid: FuturesGridSettings = {
  tab: 'long',
  range: { bottom: '40000', top: '80000', row: '20' },
  gridType: 'arithmetic',
  leverage: 3,
  invest: '100',
  extraMargin: '',
  trigger: '',
};

test('rejects a stop-loss beyond the liquidation price', () => {
  // Builds the request of a long grid with a stop-loss at this price; liquidation is at 35000.
  const requestWith = (price: string) => {
    const gridWithStop = { ...grid, stopLoss: { stop_type: GridStopType.price, price } };
    const bot = futuresGridBot(gridWithStop, { kind, symbol, displayedPair: symbol, estimates });
    // `build` receives the settings together with the current values. `isClosed` refers to the market.
    return bot.build({ ...gridWithStop, price: '50000', isClosed: false });
  };
  // 36000 is above the liquidation price, so a falling price reaches the stop first.
  expect(requestWith('36000')).toMatchObject({ gridProParam: { loss_stop: '36000' } });
  const message = expect.stringMatching(/liquidated/);
  // At 30000 the position would already be gone: the price passes 35000 before it reaches the
  // stop.
  expect(() => requestWith('30000')).toThrow(expect.objectContaining({ message }));
});

// Only the text is removed, while `liquidationPrices` stays. The confirmation shows the text, so
// `build` needs it even if the numbers are there. This is the last check in `problemOf`, so the
// grid has to pass all the others to get here.
test('rejects a grid without a known liquidation price', () => {
  const bot = futuresGridBot(grid, {
    kind,
    symbol,
    displayedPair: symbol,
    estimates: { ...estimates, liquidation: undefined },
  });
  const message = expect.stringMatching(/liquidation price isn't known/);
  expect(() => bot.build({ ...grid, price: '50000', isClosed: false })).toThrow(
    expect.objectContaining({ message }),
  );
});

test('warns about a far trigger price of a suggested grid, unless the form has preset prices', () => {
  // 18 times the current price of 50000.
  const farGrid = { ...grid, trigger: '900000' };
  const request = { copyType: 'ai' };
  const context = { kind, symbol, displayedPair: symbol, estimates, copied: request };
  // Runs the checks directly, without `build`, so the result doesn't depend on the validation.
  // There is one check, hence one entry in each result.
  const warningOf = (arePricesPreset: boolean) =>
    futuresGridBot(farGrid, { ...context, arePricesPreset }).checks?.map((check) =>
      check(request, { ...farGrid, price: '50000', isClosed: false }),
    );
  expect(warningOf(false)).toMatchObject([{ about: expect.stringContaining('triggerPriceNonCompliance') }]);
  // The check still runs but returns undefined, which means that there is nothing to confirm.
  expect(warningOf(true)).toEqual([undefined]);
});

// Covers both bots that open futures grids, the plain one and the hedge, as each has its own
// `build`.
test('rejects a grid without a known fee rate', () => {
  // Only the hedge has a `warning`, the text about its liquidation.
  const estimatesWithoutFee = { ...estimates, fee: '', warning: '' };
  const currentValues = { ...estimatesWithoutFee, price: '50000', isClosed: false };
  // `isCustom`: the range was typed, not suggested.
  const hedge = { long: { ...grid, tab: 'long' as const, isCustom: true }, extraMargin: '' };
  const message = expect.stringMatching(/fees/);
  // The calls are wrapped in functions because `expect` has to make them itself to catch the
  // error.
  for (const build of [
    () =>
      futuresGridBot(grid, { kind, symbol, displayedPair: symbol, estimates: estimatesWithoutFee }).build({
        ...grid,
        ...currentValues,
      }),
    () =>
      hedgeBot(hedge, { kind, symbol, estimates: estimatesWithoutFee }).build({ ...hedge, ...currentValues }),
  ])
    expect(build).toThrow(expect.objectContaining({ message }));
});

// The price of 90000 is above the top of the range, 80000. What differs is whether the start price
// is known: a closed market without a trigger price can open anywhere, also within the range, so a
// warning could be wrong.
test.each([
  ['an open market', { isClosed: false }, true],
  ['a closed market, which can open at another price', { isClosed: true }, false],
  ['a closed market with a trigger price', { isClosed: true, trigger: '90000' }, true],
])('warns about a start outside of the range for %s', (_, settings, isWarned) => {
  const bot = futuresGridBot(grid, { kind, symbol, displayedPair: symbol, estimates });
  // `settings` comes last, so that a case can add a trigger price to the shared grid.
  const selectedGrid = { ...grid, price: '90000', ...settings };
  const notes = bot.summary?.(bot.build(selectedGrid), selectedGrid).notes ?? [];
  // Searches all notes, since a closed market adds one of its own.
  expect(notes.some((note) => /outside this range/.test(String(note)))).toBe(isWarned);
});

test('the summary includes all settings of the stops', () => {
  const stops = {
    takeProfit: {
      stop_type: GridStopType.price_limit,
      price: '90000',
      limitPrice: '89900',
      profitStopSellModel: StopSellModel.TO_USDT,
    },
    stopLoss: {
      stop_type: GridStopType.price,
      price: '45000',
      delay: '10',
      lossStopSellModel: StopSellModel.TO_QUOTE,
    },
  };
  // Returns the texts of both stops for a pair. The same stops are used for each pair, so
  // differences come from the pair alone.
  const stopRowsOf = (pair: ExchangeSymbol) => {
    const { rows } = futuresGridSummary(
      { gridProParam: futuresGridRequest(kind.type, { ...grid, ...stops }, pair, '60000') },
      { symbol: pair, displayedPair: pair },
    );
    // The last rows are the take-profit and the stop-loss.
    return rows.slice(-2).map(({ value }) => value);
  };
  // Pairs in USDT always pay out USDT, so the coin is not named.
  expect(stopRowsOf(symbol)).toEqual(['90,000, limit 89,900', '45,000, held for 10 s']);
  // Here the payout can be in either coin, so each row names its own: `TO_USDT` gives USDT, and
  // `TO_QUOTE` gives BTC, the quote coin of this pair.
  expect(stopRowsOf(pairForTests('ETH.PERP/BTC'))).toEqual([
    '90,000, limit 89,900 · paid in USDT',
    '45,000, held for 10 s · paid in BTC',
  ]);
});

test('the summary includes the spacing of the levels, which a copied grid can bring along', () => {
  // Overrides the `arithmetic` spacing of the shared grid, so the expected row can only come from
  // the copied value.
  const copied = { ...grid, gridType: 'geometric' };
  const { rows } = futuresGridSummary(
    { gridProParam: futuresGridRequest(kind.type, copied, symbol, '60000') },
    { symbol, displayedPair: symbol },
  );
  expect(rows).toContainEqual({ title: 'Distance of the grids', value: 'Equal ratio' });
});
