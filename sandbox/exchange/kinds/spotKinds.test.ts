/*
 * Tests the simulated bots of the spot account from their requests to their trades and balances.
 * The fixtures at the top derive their prices from the initial price of BTC, and are spread into
 * the requests of many tests. A typical test opens its own exchange, creates a bot with
 * `holdings.create`, moves the clock with `jump` or the price with `stepCoin`, and then reads the
 * bot's history or the ledger. The table of requests is run twice per entry, to compare one long
 * jump with many short steps; the tests after it check single rules of one bot type each.
 */
import { expect, test } from 'vitest';
import { day, hour } from '../../core/spans';
import { createMarket } from '../../market/market';
import type { JsonObject } from '../../market/wire';
import { readBot } from '../bots/botLists';
import type { Exchange } from '../exchange';
import { formatMoney, money } from '../money';
import { checkBooks, openExchange, start, user } from './forTests';
import { evenLadders } from './spotGrid/ladders';

/**
 * Sorted, so that two runs compare as equal even if their ledgers list the same holdings in a
 * different order.
 */
const balancesOf = ({ ledger }: Exchange) =>
  ledger
    .holdingsOf(user)
    .map(({ ledgerAccount, coin, amount }) => `${ledgerAccount} ${formatMoney(amount)} ${coin}`)
    .toSorted();

// 1 is the seed of the prices, as in `openExchange`.
const price = createMarket(1).price(createMarket(1).find('BTC/USDT')!, start);
/** The initial price of BTC times a factor. */
const at = (factor: number) => (price * factor).toFixed(2);
const btc = { base: 'BTC', quote: 'USDT' };
/**
 * The range reaches 5% to each side of the initial price. Requests that need another limit write
 * it after the spread, as the later key wins.
 */
const range = { ...btc, top: at(1.05), bottom: at(0.95), row: 30, grid_type: 'geometric' };
// Martingale bots buy more after each fall by 1%, and sell everything with a profit of 1%.
const step = { price_scale_type: 'percentage', price_scale_param: '0.01', take_profit_ratio: '0.01' };
/**
 * The coins differ in their settings on purpose: only ETH has a trailing take-profit, and only BTC
 * doubles its volume scale. Other tests take the first entry as a base for their own bots.
 */
const coins = [
  { base: 'BTC', ...step, safety_orders: 4, volume_scale: '2' },
  { base: 'ETH', ...step, safety_orders: 3, volume_scale: '1', take_profit_trailing_percent: '0.002' },
];
/**
 * The shares add up to 1, including the part that stays in USDT.
 */
const basket = {
  portfolio: [
    { base: 'BTC', percent: '0.5' },
    { base: 'ETH', percent: '0.3' },
    { base: 'USDT', percent: '0.2' },
  ],
};

/** Requests of all types, with the minimum number of trades within ten days. Prices are the same in each run. */
const requests: [type: string, what: string, request: JsonObject, trades: number][] = [
  ['spot_lite', 'to buy', { ...btc, type: 'market', side: 'buy', spending: '500', slippage: '0.005' }, 1],
  ['grid_v5', 'with USDT', { ...range, quote_total_investment: '5000' }, 50],
  [
    'gridV4',
    'with both coins',
    { ...range, base_total_investment: '0.05', quote_total_investment: '1000' },
    50,
  ],
  ['grid_v5', 'with a trigger price', { ...range, quote_total_investment: '5000', condition: at(1.01) }, 20],
  [
    'grid_v5',
    'with a moving range and reinvestment',
    {
      ...range,
      top: at(1.01),
      quote_total_investment: '900',
      profit_auto_reinvest: true,
      moving_trailing_up_param: '0.005',
    },
    50,
  ],
  [
    'grid_v5',
    'with a take-profit',
    {
      ...range,
      quote_total_investment: '5000',
      profit_stop: '0.01',
      profit_stop_type: 'profit_ratio',
      profit_stop_delay: 30,
    },
    20,
  ],
  ['gridShort', 'with BTC', { ...range, earn_coin: 'BTC', base_total_investment: '0.1' }, 50],
  [
    'gridLeverage',
    'with a loan',
    { ...range, trend: 'long', leverage: '3', quote_total_investment: '2000' },
    50,
  ],
  [
    'ig',
    'without an upper price',
    { ...btc, bottom: at(0.8), profit_per_grid: '0.006', quote_total_investment: '9000' },
    20,
  ],
  [
    'ig',
    'with arithmetic steps and both coins',
    {
      ...btc,
      grid_type: 'arithmetic',
      bottom: at(0.8),
      profit_per_grid: '0.006',
      base_total_investment: '0.05',
      quote_total_investment: '4000',
    },
    20,
  ],
  [
    'martingale',
    'with one coin',
    { quote: 'USDT', total_invest: '2000', coins: coins.slice(0, 1), unrealized_stop_loss_percentage: -0.01 },
    4,
  ],
  [
    'martingale',
    'with two coins in turn',
    { quote: 'USDT', total_invest: '2000', coins, max_active_coins: 1 },
    4,
  ],
  [
    'smart_rebalance',
    'every day',
    { ...basket, investment: '3000', rebalance_trigger_type: 'periodic', rebalance_param: '86400' },
    10,
  ],
  [
    'smart_rebalance',
    'by threshold',
    { ...basket, investment: '3000', rebalance_trigger_type: 'threshold', rebalance_param: '0.01' },
    4,
  ],
  [
    'smart_rebalance',
    'by momentum',
    {
      ...basket,
      investment: '3000',
      rebalance_trigger_type: 'momentum',
      rebalance_param: JSON.stringify({
        sub_type: 'momentum_periodic',
        interval: '14400',
        percents: ['0.6', '0.3', '0.1'],
      }),
    },
    10,
  ],
  // The sandbox calculates the signal from the prices.
  ['smart_copy', 'with a signal', { ...btc, amount: '1000', compound: true, loss_stop_ratio: '-0.5' }, 4],
  ['aip', 'every day', { ...btc, interval: 86_400, per_volume: '50' }, 10],
  [
    'enhanced_aip',
    'with two coins',
    {
      coins: [
        { base: 'BTC', interval: 14_400, per_volume: '20' },
        { base: 'ETH', interval: 86_400, per_volume: '10' },
      ],
    },
    60,
  ],
  ['twap', 'to buy', { ...btc, side: 'buy', interval: 600, total_times: 20, total_volume: '3000' }, 20],
  ['twap', 'to sell', { ...btc, side: 'sell', interval: 600, total_times: 7, total_volume: '0.1' }, 7],
  ['stopLimit', 'to buy', { ...btc, side: 'buy', stop: at(1.01), limit: at(1.005), amount: 0.02 }, 1],
  [
    'stop_limit_pro',
    'to sell at market price',
    { ...btc, type: 'market', side: 'sell', stop: at(0.99), amount: '0.02' },
    1,
  ],
  [
    'stop_limit_pro',
    'to buy for an amount at market price',
    { ...btc, type: 'market', side: 'buy', stop: at(0.99), quantity: '900' },
    1,
  ],
  [
    'trailingStop',
    'that buys first',
    {
      ...btc,
      buy: at(0.995),
      trigger: at(0.995),
      amount: '0.05',
      trailing_percentage: '0.01',
      loss_stop: '0',
    },
    2,
  ],
  [
    'trailingStop',
    'with existing coins',
    // Without a purchase price, it only sells.
    { ...btc, buy: '0', trigger: at(1.005), amount: '0.05', trailing_percentage: '0.01', loss_stop: '0' },
    1,
  ],
  [
    'smartTrade',
    'that only buys',
    {
      ...btc,
      smart_type: 'smart_trade_buy_only',
      buy: at(0.99),
      trigger: at(0.99),
      amount: '0.05',
      trailing_percentage: '0.005',
    },
    1,
  ],
  [
    'smartTrade',
    'that buys and sells',
    // Without a purchase price, it buys at market price, and the amount is in USDT.
    { ...btc, smart_type: 'smart_trade', buy: '0', amount: '500', profit_stop: at(1.01), loss_stop: at(0.9) },
    2,
  ],
];

test.each(requests)('%s %s trades the same whether time runs or jumps', (type, _what, request, trades) => {
  // Simulates the same ten days in the given number of equal jumps. Each run opens a new exchange,
  // so nothing carries over from the other run.
  const run = (steps: number) => {
    const { exchange, jump } = openExchange();
    const bot = exchange.holdings.create(user, type, request);
    // One step is a single jump of 864,000,000 ms; 1,680 steps are about 514,286 ms each, or
    // roughly eight and a half minutes.
    for (let i = 0; i < steps; i += 1) jump((10 * day) / steps);
    // Taken before the bot is cancelled below, so the comparison covers the state of bots that are
    // still running.
    const outcome = [balancesOf(exchange), exchange.holdings.toWire(bot)];
    checkBooks(exchange);
    // The books must also balance after the user has ended the bot.
    if (bot.status === 'open')
      exchange.holdings.act(user, bot.id, 'cancel', { close_sell_model: 'TO_QUOTE' });
    checkBooks(exchange);
    // The trades are counted after the cancellation, so those made while closing the bot are
    // included in the number.
    return { outcome, count: bot.history.trades.length };
  };
  const resultOfJump = run(1);
  // Checked before the comparison, because two runs without any trades would also be equal.
  expect(resultOfJump.count).toBeGreaterThanOrEqual(trades);
  // Seven steps an hour.
  expect(run(240 * 7).outcome).toEqual(resultOfJump.outcome);
});

test.each([
  // At market price, the amount is in USDT.
  ['0', '500'],
  // USDT is reserved for the amount at the trigger price: 0.4998 BTC cost 24,990 USDT, and a small fee.
  ['50000', '24990'],
])('a purchase at a price of %s initially charges %s USDT', (buy, charged) => {
  const { exchange } = openExchange();
  const trailingSettings = { smart_type: 'smart_trade_buy_only', trigger: '50000', trailing_percentage: '0' };
  // The unit of the amount depends on the purchase price: USDT if it is 0, otherwise BTC.
  const amount = buy === '0' ? '500' : '0.4998';
  const balanceBefore = exchange.ledger.balance(`${user}/spot`, 'USDT');
  exchange.holdings.create(user, 'smartTrade', { ...btc, ...trailingSettings, buy, amount });
  const actualCharge = Number(formatMoney(balanceBefore - exchange.ledger.balance(`${user}/spot`, 'USDT')));
  // Compares the ratio instead of the difference, so one tolerance fits both rows. Two digits
  // allow a deviation below 0.005, which is 2.50 USDT for 500 and about 125 USDT for 24,990. This
  // leaves room for the fee.
  expect(actualCharge / Number(charged)).toBeCloseTo(1, 2);
});

test('a purchase below its highest price returns the rest of the reserved amount', () => {
  const { exchange, jump } = openExchange();
  // Executed at once, as the current price is lower.
  const order = { ...btc, buy: at(1.1), amount: '0.05', trigger: at(2), trailing_percentage: '0.01' };
  // The bot may pay up to 1.1 times the initial price but buys at the lower current one, so part
  // of the reserved USDT is left over. The trigger at twice the price keeps the sale out of this
  // test.
  const bot = exchange.holdings.create(user, 'trailingStop', order);
  jump(2000);
  expect(bot.history.trades).toHaveLength(1);
  // The list has to match completely, so USDT left in the bot's account would appear as a second
  // entry and fail the test.
  expect(exchange.ledger.coinsOf(bot.ledgerAccount)).toEqual([['BTC', money('0.05')]]);
});

test('a grid counts a purchase and its sale as one trade', () => {
  const { exchange, jump } = openExchange();
  const bot = exchange.holdings.create(user, 'grid_v5', { ...range, quote_total_investment: '5000' });
  // Multiplies the current price by the factor, gives the grid ten seconds to trade, and returns
  // its completed pairs and its executed orders. Both numbers count from the start of the bot, not
  // from the previous call.
  const countsAfter = (factor: number) => {
    exchange.market.stepCoin('BTC', factor, exchange.events.now());
    jump(10_000);
    const { trx_history, closed_exchange_order_count } = exchange.holdings.toWire(bot).hm_order_data;
    return [trx_history, closed_exchange_order_count];
  };
  // Five purchases, and then four of their sales.
  expect(countsAfter(0.98)).toEqual([0, 5]);
  // The inverse factor takes back the fall. The 30 lines between 0.95 and 1.05 are about 0.35%
  // apart, so 2% passes five or six of them. The four sales complete four pairs, and raise the
  // number of orders from 5 to 9.
  expect(countsAfter(1 / 0.98)).toEqual([4, 9]);
});

test('the trades of a grid omit the final sale of its quote coin', () => {
  const { exchange } = openExchange();
  const grid = { base: 'ETH', quote: 'BTC', top: '0.08', bottom: '0.02', row: 10, grid_type: 'geometric' };
  const bot = exchange.holdings.create(user, 'gridV4', { ...grid, quote_total_investment: '0.1' });
  // The grid trades ETH for BTC, so ending it in USDT takes another sale, of BTC, which must not
  // show up among its own trades.
  exchange.holdings.act(user, bot.id, 'cancel', { close_sell_model: 'TO_USDT' });
  const symbols = JSON.stringify(readBot(exchange, bot, 'paired_exchange_orders', {})).match(
    /"ETH\/BTC"|"BTC\/USDT"/g,
  );
  // Without a match, the result is null and the set is empty, so a list without any trades fails,
  // too.
  expect(new Set(symbols)).toEqual(new Set(['"ETH/BTC"']));
});

test('an additional purchase is distributed over the coins of a savings plan', () => {
  const { exchange, jump } = openExchange();
  const purchases = [
    { base: 'BTC', interval: 86_400, per_volume: '30' },
    { base: 'ETH', interval: 86_400, per_volume: '10' },
  ];
  const plan = exchange.holdings.create(user, 'enhanced_aip', { quote: 'USDT', coins: purchases });
  jump(1000);
  // The plan may already have made its regular purchases, so only the trades after this index
  // belong to the additional one.
  const tradesBefore = plan.history.trades.length;
  const buy = (amount: string) =>
    exchange.holdings.act(user, plan.id, 'transfer', { type: 'investment', direction: 'in', amount });
  // ETH gets a quarter of the amount, and each purchase must be worth at least 1 USDT.
  expect(() => buy('3.9')).toThrow('at least 4');
  buy('400');
  const values = plan.history.trades.slice(tradesBefore).map(({ value }) => Number(formatMoney(value)));
  // The plan's amounts of 30 and 10 split 400 into 300 and 100. The trades must come in the order
  // of the coins, and each value may deviate by less than 0.5 USDT.
  expect(values).toEqual([expect.closeTo(300, 0), expect.closeTo(100, 0)]);
  checkBooks(exchange);
});

test('a savings plan waits for its start time', () => {
  const { exchange, jump } = openExchange();
  const request = { ...btc, interval: 86_400, per_volume: '50', start_time: start + 2 * day };
  const plan = exchange.holdings.create(user, 'aip', request);
  jump(1.5 * day);
  expect(plan.history.trades).toEqual([]);
  // Now 2.5 days have passed: the start after two days is over, but the next purchase is not due
  // before the third day. So exactly one trade is expected.
  jump(day);
  expect(plan.history.trades).toHaveLength(1);
});

test('a rebalancing bot keeps the minimum investment of a changed portfolio', () => {
  const { exchange } = openExchange();
  const request = {
    ...btc,
    ...basket,
    investment: '3000',
    rebalance_trigger_type: 'threshold',
    rebalance_param: '0.01',
  };
  const bot = exchange.holdings.create(user, 'smart_rebalance', request);
  // With a small share of ETH, the whole investment has to be larger.
  const portfolio = [
    { base: 'BTC', percent: '0.99' },
    { base: 'ETH', percent: '0.01' },
  ];
  // Asks for the terms of the new portfolio, because the minimum that counts after the change is
  // not that of the original request.
  const { minInvestment } = exchange.holdings.terms('smart_rebalance', { ...request, portfolio });
  exchange.holdings.act(user, bot.id, 'update_portfolio', { portfolio });
  const withdraw = (amount: string) =>
    exchange.holdings.act(user, bot.id, 'transfer', { type: 'investment', direction: 'out', amount });
  // Fees have reduced the bot's value below 3,000, so this would leave less than the minimum.
  expect(() => withdraw(formatMoney(money(3000) - minInvestment))).toThrow('at most');
  // A smaller withdrawal must still succeed, which shows that the refusal above depends on the
  // amount.
  withdraw('1000');
});

test('adds investment to a running grid from the minimum on', () => {
  const { exchange } = openExchange();
  const request = { ...range, quote_total_investment: '5000' };
  const grid = exchange.holdings.create(user, 'grid_v5', request);
  const { minInvestment } = exchange.holdings.terms('grid_v5', request);
  const add = (amount: string) =>
    exchange.holdings.act(user, grid.id, 'adjust_params', { ...range, quote_invest: amount });
  // The refused amount must not leave a charge behind, which the exact balance below confirms.
  expect(() => add('1')).toThrow('at least');
  // Of the initial 100,000 USDT, only the first investment has been spent.
  expect(exchange.ledger.balance(`${user}/spot`, 'USDT')).toBe(money(95_000));
  // Exactly the minimum is accepted, so the limit itself is included.
  add(formatMoney(minInvestment));
  checkBooks(exchange);
});

// The nearest line changes at 125 and 175, halfway between two lines. At 124 the nearest is 100,
// which leaves sales at 150 and 200; at 125 it is already 150, which leaves only 200. Prices
// outside the range behave like the outermost line: two sales at 90, none at 250.
test.each([
  [90, 2],
  [124, 2],
  [125, 1],
  [150, 1],
  [174, 1],
  [176, 0],
  [250, 0],
])(
  'at %s, a grid with lines at 100, 150 and 200 has %s sell orders, and none at the nearest line',
  (currentPrice, sellOrders) => {
    // `row` counts the lines and not the gaps, so 3 rows from 100 to 200 are 50 apart.
    const lines = { top: '200', bottom: '100', row: 3, grid_type: 'arithmetic' };
    const { count, partsBelow } = evenLadders(lines, createMarket(1).find('BTC/USDT')!).build(
      money(currentPrice),
      money(1000),
    );
    // Each part above the price has a sell order.
    expect(count - partsBelow(money(currentPrice))).toBe(sellOrders);
  },
);

test('a martingale bot still waits for its trigger price after a change of its price range', () => {
  const { exchange, jump } = openExchange();
  const [coin] = coins;
  const bot = exchange.holdings.create(user, 'martingale', {
    quote: 'USDT',
    total_invest: '2000',
    coins: [{ ...coin, condition: at(0.5) }],
  });
  // The trigger is at half the initial price and stays out of reach. The new limit is far above
  // the current price, so it does not hold back the purchase itself, and only the trigger can.
  exchange.holdings.act(user, bot.id, 'stop_scaling_price', { base: 'BTC', stop_scaling_price: at(2) });
  jump(1000);
  expect(bot.history.trades).toEqual([]);
});

test('a trailing purchase of a martingale bot waits while the price is below its range', () => {
  const { exchange, jump } = openExchange();
  const [coin] = coins;
  // The take-profit of 50% is too far away to sell during the test, so the trades counted below
  // are purchases.
  const bot = exchange.holdings.create(user, 'martingale', {
    quote: 'USDT',
    total_invest: '2000',
    coins: [
      {
        ...coin,
        price_scale_param: '0.02',
        price_scale_trailing_percent: '0.001',
        take_profit_ratio: '0.5',
        stop_scaling_price_bottom: at(0.95),
      },
    ],
  });
  // The hour after each change lets the price fluctuate, so that it can turn by the 0.1% for which
  // the trailing purchase waits.
  const move = (factor: number) => {
    exchange.market.stepCoin('BTC', factor, exchange.events.now());
    jump(hour);
  };
  jump(1000);
  // The price falls past the second order, which is within the range, and reverses below the range.
  move(0.9);
  expect(bot.history.trades).toHaveLength(1);
  // 0.9 times 1.08 is 0.972 of the initial price. That is above the lower limit of 0.95 again, and
  // still below the second order at about 0.98, so the delayed purchase can happen now.
  move(1.08);
  expect(bot.history.trades).toHaveLength(2);
});
