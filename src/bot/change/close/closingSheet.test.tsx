/*
 * Builds bots from small records with `botForTests` and checks the rows, option texts and notes
 * that `closingSheetOf` derives from them. Where profits or amounts depend on a price, the bot
 * first passes through `calcGridOrderProfit`, and the rates of the sheet are given separately, so
 * a test must keep the two prices consistent. Expected values are the displayed English texts,
 * including their rounding. The pair catalogue and the ticker are shared by the tests, so a test
 * that replaces the catalogue puts the former value back at its end.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import { $st } from '@/base/texts/translate';
import { dueToLeaderAtWithdrawal } from '@/bot/copy/amountDueToLeader';
import { calcGridOrderProfit } from '@/bot/profit/calcGridOrderProfit';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { EmptyExchangeSymbolData } from '@/market/catalogue/ExchangeSymbolData';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { botForTests, untouched } from './botForTests';
import { withKeepingAdvised } from './closeOptions';
import { closeButtonOf } from './closingNotes';
import { closingSheetOf } from './closingSheet';

// No server runs at this address.
beforeEach(() => setDependenciesForTests('http://127.0.0.1:9'));

/** Prices without fees. */
const withoutFees = { price: 100, dollarPrice: 1, spotFee: 0, spotTakerFee: 0, futuresFee: 0 };
test('shows the proceeds of coins only once their price is known', () => {
  // The last argument is the quote coin, so `price` is in BTC, and `dollarPrice` turns the 1.1 BTC
  // into 1.1 × 50,000 = 55,000 USDT.
  const grid = botForTests('grid_v5', { base_amount: '2', quote_amount: '1' }, 'BTC');
  // 0: the price is unknown.
  const optionTextsAt = (price: number) =>
    closingSheetOf(calcGridOrderProfit(grid, price), {
      ...withoutFees,
      dollarPrice: 50_000,
      price: price || Number.NaN,
    }).options.map(({ key, text }) => [key, text]);
  // The third option keeps the coins.
  expect(optionTextsAt(0).slice(0, 2)).toEqual([
    ['TO_USDT', undefined],
    ['TO_QUOTE', undefined],
  ]);
  // 2 × 0.05 + 1 is 1.1 BTC.
  expect(optionTextsAt(0.05).slice(0, 2)).toEqual([
    ['TO_USDT', 'About 55,000.00 USDT'],
    ['TO_QUOTE', 'Sells 2 ETH at about 0.05 BTC\nAbout 1.1 BTC'],
  ]);
});

/**
 * A futures grid without an open position is worth just its margin, so tests can set its value
 * with `margin_balance`. These fields must follow the spread of `untouched` to take precedence
 * over it.
 */
const noPosition = {
  ...untouched,
  extra_margin: '0',
  position: '0',
  position_open_price: '0',
};
/** Pushes the price of a coin. `WireTicker` explains the field names. */
const pushPrice = (base: string, price: number) =>
  getTickerSocket().handleTickerData([{ e: 'velkor.v2', b: base, q: 'USDT', p: price, u: price, c: 0 }]);
/** Displayed values by title: the general ones, and those of the first way to close. */
const rowsOf = (order: ExchangeOrder) => {
  // A bot without options has its payout among the general rows, and other bots have it in the
  // rows of each option. If a title occurs in both, the value of the option wins, as it comes
  // later.
  const { rows, options } = closingSheetOf(order, withoutFees);
  return Object.fromEntries([...rows, ...(options[0]?.rows ?? [])].map(({ title, value }) => [title, value]));
};

describe("excludes the leader's share from the payout of a copy", () => {
  const share_ratio = '0.1';
  // The two fields are set on the converted bot, not in its record. The same record without them
  // is a bot of the user's own, which owes nothing to a leader.
  const copyOf = (...record: Parameters<typeof botForTests>) => ({
    ...botForTests(...record),
    copyType: 'copy_trade',
    copyFrom: '2',
  });
  // Runs after the `beforeEach` at the top, so the price arrives once the dependencies are
  // replaced.
  beforeEach(() => pushPrice('ETH', 100));

  test.each([
    ['gridV4', { quote_amount: '110', base_amount: '0', total_cost: '100' }],
    ['grid_v5', { quote_amount: '110', base_amount: '0', total_cost: '100' }],
  ])('%s', (type, data) => {
    // The grid holds no coins, so its value is 110 at any price. The profit is 110 − 100 = 10, of
    // which the leader gets 1.
    const copy = calcGridOrderProfit(copyOf(type, { ...data, share_ratio }), 100);
    expect(rowsOf(copy)).toMatchObject({ 'Total profit': '+10.00', 'Profit after sharing 10%': '+9.00' });
    expect(closingSheetOf(copy, withoutFees).options[0]?.text).toBe('About 109.00 USDT');
  });

  test('a futures grid, but not of a published one, whose `share_ratio` is what its copies pay', () => {
    const grid = { ...noPosition, margin_balance: '110', quote_investment: '100', share_ratio };
    const payoutOf = (order: ExchangeOrder) => rowsOf(calcGridOrderProfit(order, 100))['You get about'];
    expect(payoutOf(copyOf('future_grid_v4', grid))).toBe('109.00 USDT');
    expect(payoutOf(botForTests('future_grid_v4', grid))).toBe('110.00 USDT');
  });

  // Margin, withdrawal, and the leader's share of it. A withdrawal of 5 costs 5 × 0.1 = 0.5. With
  // a margin of 90 the grid has lost 10, so nothing is due.
  test.each([
    ['110', '5', 0.5],
    // The total profit of 10 limits the shared amount.
    ['110', '50', 1],
    ['90', '5', 0],
  ])(
    'a futures grid worth %s after an investment of 100, with a withdrawal of %s',
    (margin_balance, withdrawal, shared) => {
      const grid = { ...noPosition, margin_balance, quote_investment: '100', share_ratio };
      const copy = calcGridOrderProfit(copyOf('future_grid_v4', grid), 100);
      expect(dueToLeaderAtWithdrawal(copy, withdrawal).toNumber()).toBeCloseTo(shared);
      // Half of a locked grid's withdrawals goes to a charity and the exchange, and nothing to the leader.
      const lockedCopy = calcGridOrderProfit(copyOf('future_grid_v4', { ...grid, locked_order: true }), 100);
      // Must hold for the rows with a profit too: the lock takes precedence over the share ratio.
      expect(dueToLeaderAtWithdrawal(lockedCopy, withdrawal).toNumber()).toBe(0);
    },
  );

  test('a loan, whose coin has no price in itself', () => {
    // A yearly rate of 0.365 is 0.001 a day, so the 0.11 is one day of interest on 110. The payout
    // is 110.11 − 1.011 = 109.099.
    const loan = { init_amount: '100', issue_profit_amount: '10', current_apy: '0.365', share_ratio };
    // Loans have no options, so the payout is in `rows`.
    const { rows } = closingSheetOf(copyOf('bitfinex_certificate', loan, 'ETH'), {
      ...withoutFees,
      price: Number.NaN,
    });
    // 110 and 0.11 of interest, less a tenth of the profit of 10.11.
    expect(rows.find(({ about }) => about === 'returned')?.value).toMatch(/^109\.099/);
  });

  test('a hedge with one closed grid', () => {
    const long = {
      ...noPosition,
      quote_investment: '100',
      margin_balance: '130',
      order_status: 'open',
      trend: 'long',
    };
    // The value of a closed grid comes from the amount that it released: 90 − 100 is the loss of
    // 10.
    const released = { unlock_quote_amount: '90', quote_amount_sell: '0' };
    const short = { ...untouched, quote_investment: '100', ...released, order_status: 'canceled' };
    // The leader shares the net profit of both grids: 20 − 2 = 18. Sharing the gain of the long
    // grid alone would leave 17.
    const hedge = copyOf('future_hedge_grid', { long, short: { ...short, trend: 'short' }, share_ratio });
    // The long grid has gained 30, and the closed short grid has lost 10.
    expect(rowsOf(calcGridOrderProfit(hedge, 100))).toMatchObject({
      'Total profit': '+20.00',
      'Profit after sharing 10%': '+18.00',
    });
  });
});

test('a coin-margined grid shows the sold amount, the price and the slippage limit of a payout in dollars', () => {
  const before = SymbolDataProvider.data$.value;
  const pair = pairForTests('BTC/USDT', { precision: 3 });
  SymbolDataProvider.data$.next({ ...EmptyExchangeSymbolData, symbolMap: new Map([[pair.symbol, pair]]) });
  const grid = botForTests(
    'future_grid_v4',
    { ...noPosition, margin_balance: '0.5', close_slippage: '0.01' },
    'BTC',
  );
  // The payout in dollars is 0.5 × 60,000.12 = 30,000.06. The price is shown with the three
  // decimals of the pair in the catalogue, the amount with two.
  const { rows, options } = closingSheetOf(grid, { ...withoutFees, dollarPrice: 60_000.12 });
  expect(options.map(({ text }) => text)).toEqual([
    'About 0.5 BTC',
    'Sells 0.5 BTC at about 60,000.120 USDT\nAbout 30,000.06 USDT',
  ]);
  expect(rows).toContainEqual(expect.objectContaining({ title: 'Slippage limit', value: '1%' }));
  SymbolDataProvider.data$.next(before);
});

// Bots close their positions by market orders, whose limit can be lower than that of limit orders.
test.each([
  ['-2', true],
  ['1', false],
])('a position of %s is closed by several orders: %s', (position, isLarge) => {
  const before = SymbolDataProvider.data$.value;
  // The two maximums differ so that the test notices which one is used: a position of 2 is above 1
  // but below 10. A position of exactly 1 still fits into one order.
  const limit = { amount: { min: '0.1', max: '10' }, dumping: { min: '0.1', max: '1' } };
  const pair = pairForTests('ETH/USDT', { limit });
  SymbolDataProvider.data$.next({ ...EmptyExchangeSymbolData, symbolMap: new Map([[pair.symbol, pair]]) });
  // No rates are passed, as the notes don't depend on prices.
  const { notes } = closingSheetOf(botForTests('future_grid_v4', { position }));
  expect(notes.some((note) => note.startsWith('The position is too large for one order'))).toBe(isLarge);
  SymbolDataProvider.data$.next(before);
});

test('recommends to keep coins that can not be sold now', () => {
  // Selling normally comes first. Keeping must move to the front, not just get the label, because
  // the first option is preselected.
  const options = withKeepingAdvised(closingSheetOf(botForTests('smart_copy', {})).options);
  expect(options.map(({ key, title }) => [key, /Recommended/.test(title)])).toEqual([
    ['NOT_SELL', true],
    ['TO_QUOTE', false],
  ]);
});

test('signals traded with perpetuals have no coins to keep', () => {
  // Without a `trade_type`, the signals count as spot trades, whose coins can be kept.
  const modesOf = (trade_type?: string) =>
    closingSheetOf(botForTests('smart_copy', { trade_type })).options.map(({ key }) => key);
  expect([modesOf(), modesOf('futures')]).toEqual([['TO_QUOTE', 'NOT_SELL'], ['TO_QUOTE']]);
});

test.each([
  // 110, minus the fee of 0.1%.
  ['all in coins', { current_quote_amount: '0' }, 'About 109.89 USDT'],
  ['partly unknown', {}, undefined],
])('shows the payout of copied signals whose funds are %s', (_, funds, text) => {
  // A `current_quote_amount` of 0 means that all 110 must be sold, so the fee applies to the whole
  // amount. If the field is missing, the sheet shows no payout instead of assuming 0.
  const copy = botForTests('smart_copy', { quote_original_investment: '100', total_profit: '10', ...funds });
  expect(closingSheetOf(copy, { ...withoutFees, spotFee: 0.001 }).options[0]?.text).toBe(text);
});
test('shows the loss of a reduced position separately from withdrawn profit', () => {
  const grid = botForTests('future_grid_v4', { profit_withdrawn: '5', profit_reduce: '-11.23' });
  // Adding both up would show −6.23 and hide that the user has already received 5.
  expect(rowsOf(grid)).toMatchObject({
    'Profit taken out before': '5.00',
    'Settled by earlier reductions': '-11.23',
  });
});

test('closing a one-click position does not call it a bot', () => {
  const position = botForTests('futures_lite', { side: 'BUY', leverage: '5', quote_invest: '200' });
  const { notes } = closingSheetOf(position);
  // The comparison covers the whole list, so it also fails if a position gets any note, such as
  // the general one about closing bots.
  expect([$st(closeButtonOf(position)), ...notes]).toEqual(['Close position']);
});
