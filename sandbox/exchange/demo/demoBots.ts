// Lists the recent simulated bots of the demo account.

import { day } from '../../core/spans';
import { type Run, steps } from './demoRuns';

const btc = { base: 'BTC', quote: 'USDT' };
const perpetual = { base: 'BTC.PERP', quote: 'USDT' };
const dailyPurchases = { quote: 'USDT', coins: [{ base: 'ETH', interval: 86_400, per_volume: '20' }] };
/** Displays the coin-margined pair USDT.PERP/BTC as BTC/USDT. */
const displayedInverted = { ui_extra_data: JSON.stringify({ mode: 'coin_margin' }) };

/**
 * Recent bots of the demo account: a running one of each type, one that has ended, and special states. An entry starts one bot
 * for each of its `periods`, whose days count from the account's first day. The sandbox starts on day 30. Bots without an `endDay`
 * are still running then.
 *
 * The types have the names of the servers: `ig` is a grid without an upper limit, `fsa` and `cm_fsa` are arbitrage, `aip` is a
 * savings plan, `smart_copy` trades a coin by its signals, with or without a leader, and `bitfinex_certificate` lends money.
 * `range` takes a pair, the relative distance of both limits from their middle, the number of grid lines, and the middle as a
 * multiple of the price (1 by default). `copy` takes the name of a leader and the investment.
 */
export const demoBots: Run[] = [
  {
    type: 'grid_v5',
    periods: [{ startDay: 26.6, endDay: 27.5 }],
    deposit: ['USDT', '500'],
    request: ({ range }) => ({ ...range('SOL/USDT', 0.1, 20), quote_total_investment: '500' }),
  },
  // The price has left the range of this grid.
  {
    type: 'grid_v5',
    periods: [{ startDay: 28.3 }],
    deposit: ['USDT', '300'],
    request: ({ range }) => ({ ...range('SOL/USDT', 0.05, 10, 0.85), quote_total_investment: '300' }),
  },
  {
    type: 'grid_v5',
    periods: [{ startDay: 28.5 }],
    deposit: ['USDT', '300'],
    request: ({ range }) => ({ ...range('XRP/USDT', 0.1, 15), quote_total_investment: '300' }),
    firstAction: ['pause', {}],
  },
  // Waits for a start price that is far away.
  {
    type: 'grid_v5',
    periods: [{ startDay: 28.6 }],
    deposit: ['USDT', '400'],
    request: ({ range }) => {
      const details = range('ETH/USDT', 0.1, 20, 0.6);
      return { ...details, quote_total_investment: '400', condition: details.top, condition_direction: '-1' };
    },
  },
  // Its pair is under maintenance.
  {
    type: 'gridV4',
    periods: [{ startDay: 28.1 }],
    deposit: ['BTC', '0.01'],
    request: ({ range }) => ({ ...range('DOT/BTC', 0.15, 10), quote_total_investment: '0.01' }),
  },
  {
    type: 'ig',
    periods: [{ startDay: 26.8, endDay: 27.6 }, { startDay: 27.9 }],
    deposit: ['USDT', '2000'],
    request: ({ range }) => ({
      ...btc,
      bottom: range('BTC/USDT', 0.2, 2).bottom,
      profit_per_grid: '0.006',
      quote_total_investment: '2000',
    }),
  },
  // Keeps the invested coin, and trades with dollars borrowed against it.
  {
    type: 'gridLoan',
    periods: [{ startDay: 27.4 }],
    deposit: ['BTC', '0.01'],
    request: ({ range }) => ({
      ...range('BTC/USDT', 0.12, 20),
      earn_coin: 'BTC',
      trend: 'long',
      leverage: '1',
      base_total_investment: '0.01',
    }),
  },
  {
    type: 'gridLeverage',
    periods: [{ startDay: 26.7, endDay: 27.5 }],
    deposit: ['USDT', '300'],
    request: ({ range }) => ({
      ...range('ETH/USDT', 0.1, 15),
      trend: 'long',
      leverage: '3',
      quote_total_investment: '300',
    }),
  },
  {
    type: 'gridLeverageShort',
    periods: [{ startDay: 28.4 }],
    deposit: ['USDT', '300'],
    request: ({ range }) => ({
      ...range('SOL/USDT', 0.12, 15),
      trend: 'short',
      leverage: '2',
      quote_total_investment: '300',
    }),
  },
  {
    type: 'smart_rebalance',
    periods: [{ startDay: 26.5, endDay: 27.6 }],
    deposit: ['USDT', '400'],
    request: () => ({
      quote: 'USDT',
      investment: '400',
      portfolio: ['BTC', 'SOL'].map((base) => ({ base, percent: '0.5' })),
      rebalance_enabled: true,
      rebalance_trigger_type: 'threshold',
      rebalance_param: '0.02',
    }),
  },
  {
    type: 'smart_copy',
    periods: [{ startDay: 27.3 }],
    deposit: ['USDT', '300'],
    request: ({ copy }) => ({ ...copy('Theo Signal', '300'), base: 'ETH' }),
  },
  {
    type: 'smart_copy',
    periods: [{ startDay: 26.4, endDay: 27.2 }],
    deposit: ['USDT', '200'],
    request: () => ({ ...btc, amount: '200' }),
  },
  {
    type: 'smart_copy',
    periods: [{ startDay: 27.9 }],
    deposit: ['USDT', '200'],
    request: () => ({ base: 'ETH.PERP', quote: 'USDT', amount: '200', leverage: '2' }),
  },
  {
    type: 'enhanced_aip',
    periods: [{ startDay: 27.7 }],
    deposit: ['USDT', '300'],
    request: () => ({
      quote: 'USDT',
      coins: [
        { base: 'BTC', interval: 259_200, per_volume: '30' },
        { base: 'ETH', interval: 259_200, per_volume: '20' },
      ],
    }),
  },
  {
    type: 'bitfinex_certificate',
    periods: [{ startDay: 26.2, endDay: 27.9 }, { startDay: 27.1 }],
    deposit: ['USDT', '250'],
    request: () => ({ ...btc, amount: '250' }),
  },
  {
    type: 'twap',
    periods: [{ startDay: 28.8 }],
    deposit: ['USDT', '600'],
    request: () => ({ ...btc, side: 'buy', interval: 21_600, total_times: 20, total_volume: '600' }),
  },
  {
    type: 'fsa',
    periods: [{ startDay: 27.5 }],
    deposit: ['USDT', '800'],
    request: () => ({ ...btc, leverage: '2', investment: '800' }),
  },
  {
    type: 'fsa',
    periods: [{ startDay: 26.3, endDay: 27.4 }],
    deposit: ['USDT', '500'],
    request: () => ({ base: 'ETH', quote: 'USDT', leverage: '3', investment: '500' }),
  },
  {
    type: 'cm_fsa',
    periods: [{ startDay: 27.8 }],
    deposit: ['USDT', '700'],
    request: () => ({ ...btc, investment: '700', auto_settlement: true }),
  },
  {
    type: 'future_grid_v4',
    periods: [{ startDay: 27.6 }],
    deposit: ['USDT', '300'],
    request: ({ range }) => ({
      ...range('BTC.PERP/USDT', 0.12, 20),
      trend: 'no_trend',
      leverage: '2',
      quote_investment: '300',
    }),
  },
  {
    type: 'cm_fsa',
    periods: [{ startDay: 26.6, endDay: 27.3 }],
    deposit: ['USDT', '500'],
    request: () => ({ ...btc, investment: '500' }),
  },
  {
    type: 'aip',
    periods: [{ startDay: 26.3, endDay: 27.3 }],
    deposit: ['USDT', '60'],
    request: () => dailyPurchases,
  },
  {
    type: 'enhanced_aip',
    periods: [{ startDay: 26.3, endDay: 27.3 }],
    deposit: ['USDT', '60'],
    request: () => dailyPurchases,
  },
  {
    type: 'copy_bot',
    periods: [{ startDay: 27, endDay: 27.8 }, { startDay: 27.9 }],
    deposit: ['USDT', '400'],
    request: ({ copy }) => copy('Oskar Steps', '400'),
  },
  // `trend` is that of the traded pair. For the displayed one, BTC/USDT, this grid is short.
  {
    type: 'future_grid_v4',
    periods: [{ startDay: 28.2 }],
    deposit: ['BTC', '0.01'],
    request: ({ range }) => ({
      ...range('USDT.PERP/BTC', 0.15, 10),
      trend: 'long',
      leverage: '2',
      quote_investment: '0.01',
      ...displayedInverted,
    }),
  },
  {
    type: 'future_grid_v4',
    periods: [{ startDay: 28.7 }],
    deposit: ['USDT', '200'],
    request: ({ range }) => ({
      ...range('SOL.PERP/USDT', 0.15, 15),
      trend: 'short',
      leverage: '2',
      quote_investment: '200',
    }),
    firstAction: ['pause', { is_pause_immediate: true }],
  },
  // Waits for a start price that is far away.
  {
    type: 'future_grid_v4',
    periods: [{ startDay: 28.8 }],
    deposit: ['USDT', '250'],
    request: ({ range }) => {
      const details = range('BTC.PERP/USDT', 0.1, 15, 0.6);
      return { ...details, trend: 'long', leverage: '3', quote_investment: '250', condition: details.top };
    },
  },
  // A locked grid: its investment can't be changed until `lock_end_time`. Half of its profit goes to charity and the exchange.
  {
    type: 'future_grid_v4',
    periods: [{ startDay: 28 }],
    deposit: ['BTC', '0.008'],
    request: ({ range, now }) => ({
      ...range('USDT.PERP/BTC', 0.2, 10),
      trend: 'short',
      leverage: '1',
      quote_investment: '0.008',
      locked_order: true,
      lock_end_time: now + 60 * day,
      ...displayedInverted,
    }),
  },
  {
    type: 'future_grid_v4',
    periods: [{ startDay: 26.7, endDay: 27.3 }],
    deposit: ['USDT', '300'],
    request: ({ range }) => ({
      ...range('BTC.PERP/USDT', 0.1, 20),
      trend: 'short',
      leverage: '3',
      quote_investment: '300',
    }),
  },
  {
    type: 'future_grid_v4',
    periods: [{ startDay: 27.1, endDay: 27.7 }],
    loan: ['USDT', '60'],
    request: ({ range }) => ({
      ...range('ETH.PERP/USDT', 0.1, 10),
      trend: 'long',
      leverage: '2',
      quote_investment: '60',
      investment_from: 'FUTURE_GRID_BONUS',
    }),
  },
  {
    type: 'future_hedge_grid',
    periods: [{ startDay: 27, endDay: 27.9 }, { startDay: 28.3 }],
    deposit: ['USDT', '440'],
    request: ({ range }) => {
      const leg = { ...range('BTC.PERP/USDT', 0.1, 15), leverage: '2', quote_investment: '200' };
      return { ...perpetual, extra_margin: '40', long: leg, short: leg };
    },
  },
  {
    type: 'futures_martingale',
    periods: [{ startDay: 26.9, endDay: 27.8 }, { startDay: 28.1 }],
    deposit: ['USDT', '300'],
    request: () => ({
      ...perpetual,
      total_invest: '300',
      portfolio: [
        { ...perpetual, ...steps, trend: 'long', leverage: '3', safety_orders: 4, volume_scale: '1.5' },
      ],
    }),
  },
  {
    type: 'futures_smart_trade',
    periods: [{ startDay: 27.2, endDay: 27.4 }, { startDay: 28.9 }],
    deposit: ['USDT', '200'],
    request: () => ({ base: 'ETH.PERP', quote: 'USDT', side: 'BUY', leverage: '2', quote_invest: '200' }),
  },
];
