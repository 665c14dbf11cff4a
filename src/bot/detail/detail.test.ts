/*
 * Runs the calculations behind a bot's detail page on small hand-made records: links, lists of
 * open orders, profit charts, dollar profits, rounds of trades and copied positions. `bot` puts
 * the record of a type under a common header and sends it through the real converter, so a test
 * supplies raw fields. Where a total has to be a known number, the converted record is copied and
 * the total replaced before the function under test sees it. Trades take the same way through
 * `toTrade` and are then collected in a round. The expected values can be recalculated by hand
 * from the inputs.
 */
import { expect, test } from 'vitest';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import type { SpotOrder } from '@/spot/orders/SpotOrder';
import { type BalanceChart, queryGridProBalanceSequenceHandle } from './balanceChart';
import { parseBotAddress } from './botAddress';
import { hasDollarValue, profitInDollars, profitPartsInDollars } from './dollarProfit';
import { getBuySellInfoData } from './gridOrders';
import { copiedPosition } from './openPosition';
import { profitCurve } from './profitCurve';
import { currentRoundProfit, relevantTrades } from './records/rounds';
import { toTrade } from './records/trades';
import { positionOfRound, roundLadder } from './roundLadder';

/** `data` is the record of the bot type, `more` overrides fields that all types have. */
const bot = (type: string, data: object, more: object = {}) =>
  convertToExchangeOrder({
    hm_order_id: '7',
    hm_order_type: type,
    base: 'BTC',
    quote: 'USDT',
    status: 'open',
    hm_order_data: { status: 'running', ...data },
    ...more,
  }) as ExchangeOrder;

/** An open order for 2 coins. */
const waiting = (side: string, price: number) =>
  ({ exchangeCustomOrder: { side, price, amount: 2 } }) as SpotOrder;

// The type in the link comes first, then the default of the page. `gridProDetail` has no default,
// so an unknown `orderType` leaves nothing to fall back on. `transaction` is an older tab name
// that must still open `records`, and a link without a tab opens `report`.
test.each([
  ['gridProDetail', { orderId: '7', orderType: 'twap' }, { id: '7', type: 'twap', tab: 'report' }],
  ['SmartRebalanceDetail', { orderId: '7' }, { id: '7', type: 'smart_rebalance', tab: 'report' }],
  [
    'EnhancedAipOrderDetail',
    { hm_order_id: '7', initialRouteName: 'transaction' },
    { id: '7', type: 'enhanced_aip', tab: 'records' },
  ],
  ['gridProDetail', { orderId: '7', orderType: 'no such kind' }, undefined],
  ['gridV4FuturesDetail', {}, undefined],
  ['gridV4FuturesDetail', { orderId: '7/../8' }, undefined],
])('reads the bot from the address %s %j', (page, address, subject) => {
  expect(parseBotAddress(page, address)).toEqual(subject);
});

// Both sides start with the order nearest to the price: purchases fall from 1.15 to 1, sales rise
// from 2 to 3. Decimals are set per side, so 1.15 turns 1.1 into `1.10` while the sales stay whole
// numbers.
test('sorts orders by their distance to the price, with equal decimals on each side', () => {
  const orders = [waiting('buy', 1.1), waiting('sell', 3), waiting('buy', 1.15), waiting('sell', 2)];
  const rows = getBuySellInfoData(bot('grid_v5', {}), [...orders, waiting('buy', 1)]);
  // Three purchases face two sales, so the last row has no sale. The longer side sets the number
  // of rows.
  expect(rows.map(({ buyInfo, sellInfo }) => [buyInfo?.price, sellInfo?.price])).toEqual([
    ['1.15', '2'],
    ['1.10', '3'],
    ['1.00', undefined],
  ]);
});

// The orders are priced in BTC per dollar, but the page shows dollars per BTC. Inverting the price
// also swaps the sides: selling at 0.00002 appears as buying at 1 ÷ 0.00002 = 50,000, and buying
// at 0.00001 as selling at 100,000.
test('shows sell orders of a coin-margined grid as purchases, at the displayed price', () => {
  const grid = bot(
    'future_grid_v4',
    { ui_extra_data: '{"mode":"coin_margin"}' },
    { base: 'USDT.PERP', quote: 'BTC' },
  );
  const [row] = getBuySellInfoData(grid, [waiting('sell', 0.00002), waiting('buy', 0.00001)]);
  expect([row?.buyInfo?.price, row?.sellInfo?.price]).toEqual(['50,000', '100,000']);
});

test("the profit chart ends with the value on the bot's card, also if its points contain realized profit only", () => {
  setDependenciesForTests('http://127.0.0.1:9');
  // The bot closes after the only point of the chart, so the curve needs a second point for its
  // end.
  const ended = bot(
    'ig',
    { quote_total_investment: '100', total_cost: '100', profit_withdrawn: '0' },
    { status: 'closed', close_time: 9_000_000 },
  );
  // Fixes the profit of the card at 5, which the last point of each curve below has to reach
  // whatever the history says.
  const endedBot = {
    ...ended,
    exchangeIGOrder: { ...ended.exchangeIGOrder, totalProfit: 5, totalProfitPercent: 5 },
  };
  // The `profit` of 1 disagrees on purpose with 98 − 100 = −2. Without the dollar fields, the
  // curve has to ignore it and use the difference.
  const point = { timestamp: 3_000_000, balance: '98', investment: '100', profit: '1' };
  const chart: BalanceChart = queryGridProBalanceSequenceHandle([point], 'ig');
  const curve = profitCurve(chart, endedBot as ExchangeOrder);
  expect(curve.map(({ profit, balance }) => [Number(profit), Number(balance)])).toEqual([
    // The first profit is the balance minus the investment.
    [-2, 98],
    // The profit on the card. It is higher by 7, and therefore the balance, too.
    [5, 105],
  ]);
  // A withdrawal of 3 reduces the balance, but not the profit.
  const inDollars = { ...point, balance_in_usdt: '98', total_profit_in_usdt: '1' };
  // With the dollar fields, the profit of 1 is taken as it stands. The balance then lacks 3 (100 +
  // 1 − 98), and this gap must last to the end: the profit rises by 4, so the balance goes from 98
  // to 102, not to 105.
  const paidOut = profitCurve(
    queryGridProBalanceSequenceHandle([inDollars], 'ig'),
    endedBot as ExchangeOrder,
  );
  expect(paidOut.map(({ profit, balance }) => [Number(profit), Number(balance)])).toEqual([
    [1, 98],
    [5, 102],
  ]);
  // Without a history, the balance is the investment plus the profit.
  expect(profitCurve(undefined, endedBot as ExchangeOrder).at(-1)).toMatchObject({
    profit: '5',
    balance: '105',
  });
  // The record of arbitrage bots lacks margin that was added later.
  const unknown = bot(
    'fsa',
    { investment: '100', total_profit: '5' },
    { status: 'closed', close_time: 9_000 },
  );
  expect(profitCurve(undefined, unknown).at(-1)?.balance).toBe('');
});

test('the balance of a recurring plan includes purchases since the last point of its chart', () => {
  // 100 were invested at the last point, 150 are now.
  const point = { timestamp: 3_000_000, balance: '102', investment: '100', profit: '2' };
  const plan = bot('enhanced_aip', { total_invest: '150', profit: '3', coins: [] });
  const curve = profitCurve(queryGridProBalanceSequenceHandle([point], 'enhanced_aip'), plan);
  // The last balance grows by the new purchases and by the new profit: 102 + (150 − 100) + (3 − 2)
  // = 153. Adding only the change in profit would give 103 and show the purchases as missing
  // money.
  expect(curve.map(({ balance }) => balance)).toEqual(['102', '153']);
});

test('withdrawals do not increase the return of a bot', () => {
  const grid = bot('grid_v5', {}, { isPublished: true });
  // A profit of 60 on an investment of 100, with a withdrawal of 50.
  const point = { timestamp: 3_000_000, balance: '110', total_profit: '60' };
  // `values` replace or add fields of the point. Only the first point of the curve is read, as
  // that is the one made from the record.
  const shareOf = (values: object) =>
    profitCurve(queryGridProBalanceSequenceHandle([{ ...point, ...values }], 'grid_v5'), grid)[0]
      ?.balancePercent;
  // The recorded investment has to win over the calculated one. After the withdrawal, balance
  // minus profit is only 110 − 60 = 50, which would raise the return to 60 ÷ 50 = 1.2.
  expect(shareOf({ investment: '100' })).toBe(0.6);
  // Without the investment in the record, it is calculated as the balance minus the profit: 100.
  expect(shareOf({ total_profit: '10' })).toBe(0.1);
});

// Trades with their filled amounts, and the indexes of those that are shown.
const order = (side: string, filled: number, status = 'open') => ({ side, filled, status, price: 5 });
// A running round keeps trades with a filled amount, and also the open order on the opposite side,
// which will close it. An unfilled order on the opening side is left out, as is a cancelled one:
// in the first row, index 2 goes and index 3 stays.
test.each([
  ['of a long', [order('buy', 2, 'closed'), order('buy', 1), order('buy', 0), order('sell', 0)], [0, 1, 3]],
  ['of a short', [order('sell', 2, 'closed'), order('sell', 0), order('buy', 0)], [0, 2]],
  ['with a cancelled sale', [order('buy', 2, 'closed'), order('sell', 0, 'canceled')], [0]],
])('a running round %s shows its trades and the closing order', (_, orders, expected) => {
  const trades = orders.map(toTrade);
  const round = { round: '1', base: 'BTC', quote: 'USDT', time: 1, startTime: 1, isFinished: false, trades };
  // `indexOf` compares objects by identity, so the function has to return the trades it was given.
  // A copy would show up as −1.
  expect(relevantTrades(round).map((trade) => trades.indexOf(trade))).toEqual(expected);
  // A finished round waits for no closing order, so the unfilled order on the opposite side has to
  // go as well.
  const finished = relevantTrades({ ...round, isFinished: true });
  expect(finished.every(({ amount }) => Number(amount) > 0)).toBe(true);
});

/** Settings of a grid that was opened with 1 BTC, when it was worth 50,000 dollars. */
const coins = { total_cost: '1', open_quote_price: '50000', top: '2', bottom: '1', row: '5' };
const closed = { status: 'canceled', close_sell_model: 'TO_USDT', quote_sell_price: '40000' };
// In the first row, (1 + 0.1) × 60,000 − 50,000 = 16,000, which is 32% of 50,000. In the second,
// the sale price replaces the current one, although 60,000 is passed: 1.1 × 40,000 − 50,000 =
// −6,000, or −12%.
test.each([
  // 1.1 BTC, minus the investment of 1 BTC, which was worth 50,000.
  ['runs: at the current price', {}, 'open', 60_000, { profit: 16_000, percent: 32 }],
  ['was sold for dollars: at the closing price', closed, 'canceled', 60_000, { profit: -6000, percent: -12 }],
  ['runs without a price', {}, 'open', undefined, undefined],
])('calculates the dollar profit of a grid that %s', (_, data, status, price, dollarProfit) => {
  const grid = bot('gridV4', { ...coins, ...data }, { base: 'ETH', quote: 'BTC', status });
  const record = { ...grid.exchangeGridV4Order, totalCost: 1, totalProfit: 0.1, latestPrice: 1 };
  const gridWithProfit = { ...grid, exchangeGridV4Order: record } as ExchangeOrder;
  // This check takes no price, so it is also true in the row without one, where the profit itself
  // is undefined. Callers have to expect both results together.
  expect(hasDollarValue(gridWithProfit)).toBe(true);
  expect(profitInDollars(gridWithProfit, price)).toEqual(dollarProfit);
  expect(hasDollarValue({ ...gridWithProfit, quote: 'USDT' })).toBe(false);
});

// A price counts only in the field that belongs to the closing setting, so the two rows with the
// other field give false. `NOT_SELL` needs no closing price.
test.each([
  // The price of coins that were sold for dollars is in `quote_sell_price`, otherwise in `closed_quote_price`.
  ['TO_QUOTE', { closed_quote_price: '40000' }, true],
  ['TO_QUOTE', { quote_sell_price: '40000' }, false],
  ['TO_USDT', { closed_quote_price: '40000' }, false],
  ['NOT_SELL', {}, true],
])(
  'checks whether a grid closed with %s and %j has a dollar value: %s',
  (close_sell_model, prices, hasValue) => {
    // `bot` writes the status `running` into the record before it adds `data`, so the closed
    // status has to be set here as well as in the header.
    const data = { ...coins, status: 'canceled', close_sell_model, ...prices };
    const grid = bot('gridV4', data, { base: 'ETH', quote: 'BTC', status: 'canceled' });
    expect(hasDollarValue(grid)).toBe(hasValue);
  },
);

test.each([
  ['money was added', '2', false],
  ['only fees were paid', '1.0005', true],
])('a grid has a dollar value if %s since its start: %s', (_, total_cost, hasValue) => {
  // The opening amounts are worth 10 × 0.05 + 0.5 = 1 BTC. A total cost of 2 therefore means added
  // money, while 1.0005 is near enough to 1 to be taken for fees.
  const opening = { open_base_amount: '10', open_quote_amount: '0.5', open_init_price: '0.05' };
  const grid = bot('gridV4', { ...coins, ...opening }, { base: 'ETH', quote: 'BTC', status: 'open' });
  const record = { ...grid.exchangeGridV4Order, totalCost: Number(total_cost) };
  expect(hasDollarValue({ ...grid, exchangeGridV4Order: record } as ExchangeOrder)).toBe(hasValue);
});

test('the dollar profit of the trades and of the coins add up to the total', () => {
  const grid = bot('gridV4', coins, { base: 'ETH', quote: 'BTC', status: 'open' });
  const profits = { totalCost: 1, totalProfit: 0.1, gridProfit: 0.05, latestPrice: 1 };
  const gridWithProfit = {
    ...grid,
    exchangeGridV4Order: { ...grid.exchangeGridV4Order, ...profits },
  } as ExchangeOrder;
  // The trades made 0.05 × 60,000 = 3,000. Both parts have to add up to 16,000, the total of the
  // same grid in the test of `profitInDollars` above.
  expect(profitPartsInDollars(gridWithProfit, 60_000)).toEqual({
    invested: 50_000,
    gridProfit: 3000,
    // The rest of the profit in BTC (0.05, worth 3,000), and the rise of the invested BTC by 10,000.
    floating: 13_000,
  });
});

// Subtracting the proceeds from the cost would give (100 − 55) ÷ 0.5 = 90. The average has to come
// from the purchase alone and stay at 100.
test('a partial sale does not change the average price of the remaining coins', () => {
  const filled = (side: string, average: string, amount: string) =>
    toTrade({
      side,
      average,
      filled: amount,
      cost: String(Number(average) * Number(amount)),
      status: 'closed',
    });
  const awaited = toTrade({ side: 'sell', price: '120', amount: '1', status: 'open' });
  // The unfilled sale comes first in the list and covers a whole coin, yet it must change neither
  // the amount nor the average.
  const trades = [awaited, filled('buy', '100', '1'), filled('sell', '110', '0.5')];
  const round = { round: '1', base: 'BTC', quote: 'USDT', time: 1, startTime: 1, isFinished: false, trades };
  expect(positionOfRound(round)).toEqual({ amount: 0.5, average: 100 });
});

// For the long, the order at 80 gives (100 + 160) ÷ 3 ≈ 87, and the one at 70 then gives (260 +
// 140) ÷ 5 = 80. For the short, it is (100 + 240) ÷ 3 ≈ 113, then (340 + 260) ÷ 5 = 120. The open
// orders are passed out of order, so the ladder has to sort them before it adds them up.
test.each([
  // Price and average price of each step. Each further order is twice as large as the first. The closing order has no average.
  ['buy', [waiting('buy', 70), waiting('sell', 110), waiting('buy', 80)], '100:100 110:- 80:87 70:80'],
  ['sell', [waiting('sell', 130), waiting('sell', 120)], '100:100 120:113 130:120'],
])(
  'a round that starts with a %s shows the average price after each further step',
  (side, open, expected) => {
    const first = toTrade({ side, average: '100', filled: '1', cost: '100', status: 'closed' });
    const round = { round: '1', base: 'BTC', quote: 'USDT', time: 1, startTime: 1, isFinished: false };
    const steps = roundLadder({ ...round, trades: [first] }, open).map(
      ({ price, avgDealPrice: average }) => `${price}:${average === undefined ? '-' : Math.round(average)}`,
    );
    expect(steps.join(' ')).toBe(expected);
  },
);

// A price is needed only while coins remain, which is why the first row does without one. If the
// price or a trade's size is missing, the result has to be `NaN`, not a number that looks right.
test.each([
  // 110 − 100, minus fees of 0.75.
  ['has sold all coins', ['1', '1'], undefined, 9.25],
  // 55 from the sale and 45 for the remaining coins, minus the cost of 100 and the fees.
  ['holds half of its coins after a fall', ['1', '0.5'], '90', -0.75],
  ['holds half of its coins without a price', ['1', '0.5'], undefined, Number.NaN],
  ['has a trade of unknown size', ['1', undefined], '90', Number.NaN],
])('calculates the current profit of a running round that %s', (_, [bought, sold], price, expectedProfit) => {
  // The fees are paid in the quote coin, so they can be subtracted without a conversion.
  const common = { base: 'BTC', quote: 'USDT', fee_coin: 'USDT', status: 'closed' };
  const trades = [
    toTrade({ ...common, side: 'buy', filled: bought, cost: '100', fee: '0.5' }),
    toTrade({ ...common, side: 'sell', filled: sold, cost: sold && String(110 * Number(sold)), fee: '0.25' }),
  ];
  // `toBe` treats `NaN` as equal to `NaN`, so the rows with an unknown profit can use the same
  // check.
  expect(currentRoundProfit({ trades }, price).toNumber()).toBe(expectedProfit);
});

// The amount comes from the record of the copied signal, not from the trades. They leave 0.5 coins
// in each row, yet a record with none has to give an empty position. Its average is 0 then, as
// there is no quantity to divide by.
test.each([
  [
    'keeps its average price after a partial sale',
    { market: 'spot' },
    { current_base_amount: '0.5' },
    [0.5, 100],
  ],
  ['is empty without coins', { market: 'spot' }, { current_base_amount: '0' }, [0, 0]],
  [
    'uses the costs of its perpetual, without earlier results',
    { market: 'perpFutures' },
    { qty_long: '0.5', amount_long: '-40', amount_settle: '-20' },
    // `amount_settle` offsets the results of closed parts: (40 + 20) ÷ 0.5.
    [0.5, 120],
  ],
  [
    'is empty without a perpetual quantity',
    { market: 'perpFutures' },
    { qty_long: '0', amount_long: '5' },
    [0, 0],
  ],
])('the position of a signal %s', (_, copy, coin, expected) => {
  const filled = (side: string, price: number, amount: number) =>
    toTrade({ side, average: price, filled: amount, cost: price * amount, status: 'closed' });
  const trades = [filled('buy', 100, 1), filled('sell', 150, 0.5)];
  const round = { round: '1', base: 'BTC', quote: 'USDT', time: 1, startTime: 1, isFinished: false, trades };
  const copied = bot('smart_copy', {
    ...copy,
    quote_original_investment: '500',
    coins: [{ base: 'BTC', ...coin }],
  });
  if (!copied.exchangeSCOrder) throw new Error('This is no copied signal');
  const { amount, average } = copiedPosition(copied, round) ?? {};
  expect([amount, average]).toEqual(expected);
  // A finished round holds nothing, so it has no position even though the record still lists the
  // coin.
  expect(copiedPosition(copied, { ...round, isFinished: true })).toBeUndefined();
});

test('calculates the profit of a single position if a signal has several', () => {
  const purchase = toTrade({ side: 'buy', average: 100, filled: 1, cost: 100, fee: 0, status: 'closed' });
  const round = { round: '1', base: 'BTC', quote: 'USDT', time: 1, startTime: 1, isFinished: false };
  const gainWith = (ethAmount: string) => {
    const held = [
      { base: 'BTC', current_base_amount: '1' },
      { base: 'ETH', current_base_amount: ethAmount },
    ];
    const copied = bot('smart_copy', { market: 'spot', unrealized_profit: '70', coins: held });
    if (!copied.exchangeSCOrder) throw new Error('This is no copied signal');
    // `unrealized_profit` covers the whole signal. With BTC alone it is the profit of this
    // position, 70. As soon as ETH is held too, it can't be assigned to one coin, and the profit
    // is calculated from the trades and the price: 1 × 120 − 100 = 20.
    return copiedPosition(copied, { ...round, trades: [purchase] }, '120')?.profit;
  };
  expect([gainWith('0'), gainWith('2')]).toEqual([70, 20]);
});
