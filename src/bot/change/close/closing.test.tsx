import { firstValueFrom, of } from 'rxjs';
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { $st } from '@/base/texts/translate';
import { BotOrderCloseModel } from '@/base/trade/orderTypes';
import { leaderProfitShare } from '@/bot/copy/amountDueToLeader';
import { gridOf } from '@/bot/futuresGrid/gridsForTests';
import { calcGridOrderProfit } from '@/bot/profit/calcGridOrderProfit';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { EmptyExchangeSymbolData } from '@/market/catalogue/ExchangeSymbolData';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { withKeepingAdvised } from './closeOptions';
import { closeButtonOf } from './closingNotes';
import { closingProceeds } from './closingProceeds';
import { closeProblem, closingOf } from './closings';
import { closingSheetOf } from './closingSheet';

// No server runs at this address.
beforeEach(() => setDependenciesForTests('http://127.0.0.1:9'));

/** No withdrawn, reduced or reinvested profit. */
const untouched = { profit_withdrawn: '0', profit_reduce: '0', profit_reinvest: '0' };
const bot = (hm_order_type: string, data: object, quote = 'USDT') =>
  convertToExchangeOrder({
    hm_order_id: '1',
    hm_order_type,
    base: 'ETH',
    quote,
    status: 'open',
    hm_order_data: { status: 'running', ...untouched, ...data },
  }) as ExchangeOrder;

const sold = { convert_into_earn_coin: true };
// Name, bot, fields of the request, and what happens to its coins.
test.each([
  ['both grids of a hedge', bot('future_hedge_grid', { long: {}, short: {} }), { long: sold, short: sold }],
  ['the only grid of a hedge', bot('future_hedge_grid', { short: {} }), { short: sold }],
  // Without this field, an arbitrage would only stop changing its position.
  ['an arbitrage', bot('fsa', {}), sold],
  ['a coin-margined arbitrage', bot('cm_fsa', {}), sold],
  [
    'a futures grid with a slippage limit, whose triggered stop waits for its limit price',
    bot('future_grid_v4', { close_slippage: 0.01, tpsl_close_pending: true }),
    { close_sell_model: 'TO_QUOTE', close_slippage: '0.01', immediate: true },
  ],
  [
    'a rebalance whose coins are sold',
    bot('smart_rebalance', {
      portfolio: [
        { base: 'BTC', close_slippage: '0.01' },
        { base: 'SOL', is_deleted: true },
        { base: 'ETH' },
      ],
    }),
    { convert_into_earn_coin: true, portfolio: [{ base: 'BTC', close_slippage: '0.01' }, { base: 'ETH' }] },
    BotOrderCloseModel.TO_QUOTE,
  ],
  [
    'a rebalance whose coins are kept',
    bot('smart_rebalance', { portfolio: [{ base: 'BTC' }] }),
    { convert_into_earn_coin: false },
    BotOrderCloseModel.NOT_SELL,
  ],
])(
  'the closing request contains the right fields for: %s',
  (_, order, fields, model?: BotOrderCloseModel) => {
    expect(closingOf(order.orderType).fields(order, model)).toEqual(fields);
  },
);

test.each([
  // 0: tradable, 1: under maintenance, 2: bots can't be closed, either.
  // Expected: undefined without a problem, false for a warning that the user can ignore, true for a final rejection.
  [0, undefined],
  [1, false],
  [2, true],
])('for a pair in state %d, the problem with closing has the `isFinal` %s', async (state, isFinal) => {
  vi.spyOn(Network, 'get').mockReturnValue(of({ symbol: 'ETH/USDT', state }));
  expect((await firstValueFrom(closeProblem(bot('gridV4', {}))))?.isFinal).toBe(isFinal);
});

test.each([
  ['a coin-margined grid, by its displayed pair', 'future_grid_v4', 'BTC/USDT'],
  ['a copy of a trader, whose bots can trade other pairs: none', 'copy_bot', undefined],
  ['a lending bot, which trades no pair: none', 'bitfinex_certificate', undefined],
])("names a pair whose bots can't be closed for %s", async (_, type, name) => {
  vi.spyOn(Network, 'get').mockReturnValue(of({ symbol: 'USDT.PERP/BTC', state: 2 }));
  const record = { ...bot(type, {}, 'BTC').originOrderData, base: 'USDT.PERP' };
  const problem = await firstValueFrom(closeProblem(convertToExchangeOrder(record) as ExchangeOrder));
  expect(problem?.text.split(' ')[0]).toBe(name);
});

test.each([
  ['open', 'running', undefined],
  ['open', 'prepare', "This bot can't be closed now. Please try again later."],
  ['canceling', 'running', 'The bot is being closed'],
  ['open', 'unlockCurrency', 'The bot is being closed'],
  ['closed', 'canceled', 'This bot is closed already.'],
])('the problem with closing an arbitrage that is %s and %s is: %s', async (status, step, text) => {
  vi.spyOn(Network, 'get').mockReturnValue(of({}));
  const record = { ...bot('cm_fsa', { status: step }).originOrderData, status };
  const arbitrage = convertToExchangeOrder(record) as ExchangeOrder;
  expect((await firstValueFrom(closeProblem(arbitrage)))?.text).toBe(text);
});

/** Prices without fees. */
const withoutFees = { price: 100, dollarPrice: 1, spotFee: 0, spotTakerFee: 0, futuresFee: 0 };
test('shows the proceeds of coins only once their price is known', () => {
  const grid = bot('grid_v5', { base_amount: '2', quote_amount: '1' }, 'BTC');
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
  const { rows, options } = closingSheetOf(order, withoutFees);
  return Object.fromEntries([...rows, ...(options[0]?.rows ?? [])].map(({ title, value }) => [title, value]));
};

describe("excludes the leader's share from the payout of a copy", () => {
  const share_ratio = '0.1';
  const copyOf = (...record: Parameters<typeof bot>) => ({
    ...bot(...record),
    copyType: 'copy_trade',
    copyFrom: '2',
  });
  beforeEach(() => pushPrice('ETH', 100));

  test.each([
    ['gridV4', { quote_amount: '110', base_amount: '0', total_cost: '100' }],
    ['grid_v5', { quote_amount: '110', base_amount: '0', total_cost: '100' }],
  ])('%s', (type, data) => {
    const copy = calcGridOrderProfit(copyOf(type, { ...data, share_ratio }), 100);
    expect(rowsOf(copy)).toMatchObject({ 'Total profit': '+10.00', 'Profit after sharing 10%': '+9.00' });
    expect(closingSheetOf(copy, withoutFees).options[0]?.text).toBe('About 109.00 USDT');
  });

  test('a futures grid, but not of a published one, whose `share_ratio` is what its copies pay', () => {
    const grid = { ...noPosition, margin_balance: '110', quote_investment: '100', share_ratio };
    const payoutOf = (order: ExchangeOrder) => rowsOf(calcGridOrderProfit(order, 100))['You get about'];
    expect(payoutOf(copyOf('future_grid_v4', grid))).toBe('109.00 USDT');
    expect(payoutOf(bot('future_grid_v4', grid))).toBe('110.00 USDT');
  });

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
      expect(leaderProfitShare(copy, withdrawal).toNumber()).toBeCloseTo(shared);
      // Half of a locked grid's withdrawals goes to a charity and the exchange, and nothing to the leader.
      const lockedCopy = calcGridOrderProfit(copyOf('future_grid_v4', { ...grid, locked_order: true }), 100);
      expect(leaderProfitShare(lockedCopy, withdrawal).toNumber()).toBe(0);
    },
  );

  test('a loan, whose coin has no price in itself', () => {
    const loan = { init_amount: '100', issue_profit_amount: '10', current_apy: '0.365', share_ratio };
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
    const released = { unlock_quote_amount: '90', quote_amount_sell: '0' };
    const short = { ...untouched, quote_investment: '100', ...released, order_status: 'canceled' };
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
  const grid = bot('future_grid_v4', { ...noPosition, margin_balance: '0.5', close_slippage: '0.01' }, 'BTC');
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
  const limit = { amount: { min: '0.1', max: '10' }, dumping: { min: '0.1', max: '1' } };
  const pair = pairForTests('ETH/USDT', { limit });
  SymbolDataProvider.data$.next({ ...EmptyExchangeSymbolData, symbolMap: new Map([[pair.symbol, pair]]) });
  const { notes } = closingSheetOf(bot('future_grid_v4', { position }));
  expect(notes.some((note) => note.startsWith('The position is too large for one order'))).toBe(isLarge);
  SymbolDataProvider.data$.next(before);
});

test('recommends to keep coins that can not be sold now', () => {
  const options = withKeepingAdvised(closingSheetOf(bot('smart_copy', {})).options);
  expect(options.map(({ key, title }) => [key, /Recommended/.test(title)])).toEqual([
    ['NOT_SELL', true],
    ['TO_QUOTE', false],
  ]);
});

test('signals traded with perpetuals have no coins to keep', () => {
  const modesOf = (trade_type?: string) =>
    closingSheetOf(bot('smart_copy', { trade_type })).options.map(({ key }) => key);
  expect([modesOf(), modesOf('futures')]).toEqual([['TO_QUOTE', 'NOT_SELL'], ['TO_QUOTE']]);
});

test.each([
  // 110, minus the fee of 0.1%.
  ['all in coins', { current_quote_amount: '0' }, 'About 109.89 USDT'],
  ['partly unknown', {}, undefined],
])('shows the payout of copied signals whose funds are %s', (_, funds, text) => {
  const copy = bot('smart_copy', { quote_original_investment: '100', total_profit: '10', ...funds });
  expect(closingSheetOf(copy, { ...withoutFees, spotFee: 0.001 }).options[0]?.text).toBe(text);
});

test('closing a short position pays out its profit, less the fee', () => {
  const grid = gridOf({ margin_balance: 100, position: -2, position_open_price: 50 });
  const result = closingProceeds(grid, { currentPrice: 40, feeRate: '0.001' });
  // The margin of 100, a profit of 20, and the fee of 0.08.
  expect(result.toFixed()).toBe('119.92');
});

test('shows the loss of a reduced position separately from withdrawn profit', () => {
  const grid = bot('future_grid_v4', { profit_withdrawn: '5', profit_reduce: '-11.23' });
  expect(rowsOf(grid)).toMatchObject({
    'Profit taken out before': '5.00',
    'Settled by earlier reductions': '-11.23',
  });
});

test('closing a one-click position does not call it a bot', () => {
  const position = bot('futures_lite', { side: 'BUY', leverage: '5', quote_invest: '200' });
  const { notes } = closingSheetOf(position);
  expect([$st(closeButtonOf(position)), ...notes]).toEqual(['Close position']);
});
