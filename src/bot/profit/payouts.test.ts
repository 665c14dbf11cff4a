/*
 * Runs bots of many types for a simulated week on a sandbox exchange, and checks that the profit
 * shown to the user equals what reaches their balance. Each run starts an exchange of its own,
 * notes the balances, creates the bot, moves the clock, reads the displayed profit, and cancels
 * the bot if it is still open. The order matters: the balances must be read before the bot takes
 * its investment, and the running profit before the closing. Each bot goes through this twice,
 * with different time steps, and both runs must agree.
 */
import { expect, test } from 'vitest';
import { day } from '@/network/clock/spans';
import { requirePair } from '../../../sandbox/exchange/core';
import { formatMoney } from '../../../sandbox/exchange/money';
import type { JsonObject } from '../../../sandbox/market/wire';
import { btc, drawnProfit, grid, startExchange } from './botExchangeForTests';

/**
 * Pays in bitcoin, so prices are in BTC per dollar and the range is inverted: 1 ÷ 0.0000125 is
 * 80,000 dollars per bitcoin, while the `top` of 0.0000166 is about 60,241.
 */
const coinGrid = {
  base: 'USDT.PERP',
  quote: 'BTC',
  top: '0.0000166',
  bottom: '0.0000125',
  row: 20,
  grid_type: 'geometric',
  leverage: '2',
  quote_investment: '0.2',
  // An older name of "coin_margin".
  ui_extra_data: JSON.stringify({ mode: 'coin_m' }),
};

/** Settings of a martingale. */
const martingaleTerms = {
  leverage: '4',
  price_scale_param: '0.01',
  safety_orders: 4,
  volume_scale: '1.5',
  take_profit_ratio: '0.01',
};

/**
 * The bounds suit a price in dollars. A bot with another pair must set its own after the spread,
 * as the one in bitcoin does.
 */
const spotGrid = { top: '80000', bottom: '60000', row: 40, grid_type: 'geometric' };

/**
 * `earn_coin` takes precedence over `quote` in `payoutCoinOf`. The loan on coins replaces it by
 * BTC, so that its result is measured in the coin it invests.
 */
const loanGrid = { ...spotGrid, base: 'BTC', quote: 'USDT', earn_coin: 'USDT' };

const bots: [name: string, type: string, request: JsonObject][] = [
  [
    'a long futures grid',
    'future_grid_v4',
    { ...grid, trend: 'long', quote_investment: '3000', extra_margin_amount: '200' },
  ],
  ['a short futures grid', 'future_grid_v4', { ...grid, trend: 'short', quote_investment: '3000' }],
  [
    'a neutral futures grid',
    'future_grid_v4',
    { ...grid, trend: 'no_trend', quote_total_investment: '3000' },
  ],
  [
    'a hedge of two grids',
    'future_hedge_grid',
    {
      ...btc,
      extra_margin: '300',
      long: { ...grid, quote_investment: '2000' },
      short: { ...grid, row: 25, quote_investment: '1500', leverage: '5' },
    },
  ],
  [
    'a martingale',
    'futures_martingale',
    {
      ...btc,
      total_invest: '2000',
      portfolio: [{ ...btc, ...martingaleTerms, trend: 'long' }],
    },
  ],
  [
    'a short martingale',
    'futures_martingale',
    { ...btc, ...martingaleTerms, trend: 'short', total_invest: '2000' },
  ],
  ['a smart trade', 'futures_smart_trade', { ...btc, side: 'BUY', leverage: '5', quote_invest: '1000' }],
  ['an arbitrage', 'fsa', { base: 'BTC', quote: 'USDT', leverage: '3', investment: '5000' }],
  [
    'a coin-margined arbitrage',
    'cm_fsa',
    { base: 'BTC', quote: 'USDT', investment: '5000', auto_settlement: true },
  ],
  ['a coin-margined grid', 'future_grid_v4', { ...coinGrid, trend: 'short' }],
  ['a spot grid', 'grid_v5', { ...spotGrid, base: 'BTC', quote: 'USDT', quote_total_investment: '5000' }],
  [
    'a spot grid in bitcoin',
    'gridV4',
    { ...spotGrid, base: 'ETH', quote: 'BTC', top: '0.06', bottom: '0.03', quote_total_investment: '0.2' },
  ],
  [
    'a grid with borrowed dollars',
    'gridLeverage',
    { ...loanGrid, trend: 'long', leverage: '3', quote_total_investment: '2000' },
  ],
  [
    'a grid with borrowed coins',
    'gridLeverageShort',
    { ...loanGrid, trend: 'short', leverage: '3', quote_total_investment: '2000' },
  ],
  [
    'a loan on coins',
    'gridLoan',
    { ...loanGrid, earn_coin: 'BTC', trend: 'long', leverage: '1', base_total_investment: '0.1' },
  ],
  [
    'a spot martingale',
    'martingale',
    { quote: 'USDT', total_invest: '2000', coins: [{ base: 'BTC', ...martingaleTerms }] },
  ],
  [
    'a rebalance',
    'smart_rebalance',
    {
      quote: 'USDT',
      investment: '3000',
      portfolio: [
        { base: 'BTC', percent: '0.6' },
        { base: 'ETH', percent: '0.4' },
      ],
    },
  ],
];

/** The coin in which a bot pays out. */
const payoutCoinOf = (request: JsonObject) => String(request.earn_coin ?? request.quote);

/** Decimals to which the displayed profit must equal the one that is paid out. */
const exactDecimalsOf = (request: JsonObject) => {
  // `toBeCloseTo` with 3 decimals accepts a difference below 0.0005. In bitcoin that would be
  // about 35 dollars at a price of 70,000, hence the stricter limits below.
  if (payoutCoinOf(request) !== 'BTC') return 3;
  // Bots that earn bitcoin also pay out dollars that are too few to buy bitcoin. The test doesn't count them.
  return request.earn_coin === 'BTC' ? 6 : 8;
};

test.each(bots)(
  '%s has the same result for short and long time steps, and shows the profit that is paid out',
  (_name, type, request) => {
    const coin = payoutCoinOf(request);
    // A single step jumps over the whole week at once, 168 steps take an hour each.
    const runForWeek = (steps: number) => {
      const { exchange, create, jump, shown, balance } = startExchange();
      const [before, bitcoinBefore] = [balance(coin), balance('BTC')];
      const bot = create(type, request);
      const invested = before - balance(coin);
      for (let i = 0; i < steps; i += 1) jump((7 * day) / steps);
      const { profit: runningProfit } = shown(bot);
      expect(drawnProfit(exchange, bot)).toBeCloseTo(runningProfit, coin === 'BTC' ? 7 : 2);
      const data = exchange.holdings.toWire(bot).hm_order_data;

      if (bot.status === 'open')
        exchange.holdings.act('1', bot.id, 'cancel', { convert_into_earn_coin: true });
      // Bots that pay out dollars also pay out bitcoin that is too little to be sold.
      const unsoldBitcoin = coin === 'USDT' ? balance('BTC') - bitcoinBefore : 0;
      const bitcoinPrice = Number(formatMoney(exchange.priceOf(requirePair(exchange, 'BTC', 'USDT'))));
      // The investment cancels out: with 10,000 before, 7,000 after investing and 10,050 at the
      // end, the profit is 50. For bots paid in bitcoin, `unsoldBitcoin` is 0, so nothing counts
      // twice.
      const paidProfit = balance(coin) - before + unsoldBitcoin * bitcoinPrice;
      expect(shown(bot).profit).toBeCloseTo(paidProfit, exactDecimalsOf(request));
      // Anything left in the bot's own account would be missing from `paidProfit`.
      expect(exchange.positions.heldBy(bot.ledgerAccount)).toEqual([]);
      expect(exchange.ledger.coinsOf(bot.ledgerAccount)).toEqual([]);
      expect(exchange.ledger.check()).toEqual([]);
      // The cost of closing is little more than the fee.
      expect(Math.abs(runningProfit - paidProfit)).toBeLessThan(invested * 0.01);
      return { data, runningProfit, paidProfit };
    };
    const resultOfSingleStep = runForWeek(1);
    // `toEqual` has no tolerance for numbers, so even a rounding difference that depends on the
    // number of steps fails.
    expect(runForWeek(7 * 24)).toEqual(resultOfSingleStep);
  },
);
