/*
 * Fills a new account's past with bots by scheduling deposits, starts, first actions and
 * cancellations on the simulated clock. The `runs` table holds settings and request builders, and
 * a request is built only when its run's start time comes. At that moment `playDemoBots` pays in
 * the run's money, hands the builder the current prices, creates the bot and applies a first
 * action if there is one. The end is scheduled after that, because cancelling needs the id of the
 * created bot. All days count from the clock's time at the call, so the call has to come when the
 * account begins.
 */
import type { Core } from './core';
import type { Holdings } from './holdings';
import { house } from './ledger';
import { money } from './money';
import type { Item } from '../market/wire';

const day = 86_400_000;
/**
 * Fractions as strings: both the price step and the profit target are 1.5%.
 */
const steps = { price_scale_type: 'percentage', price_scale_param: '0.015', take_profit_ratio: '0.015' };
const btc = { base: 'BTC', quote: 'USDT' };
const perpetual = { base: 'BTC.PERP', quote: 'USDT' };

interface About {
  /** A grid around a part of the price. */
  range: (symbol: string, width: number, row: number, middle?: number) => Item;
  /**
   * Clock time at which the bot starts, in milliseconds, not the time at which the account began.
   */
  now: number;
  /** Somebody's bot that can be copied. */
  leader: string;
}
interface Run {
  type: string;
  /** Days since the account began; a bot without an end still runs. */
  from: number;
  /**
   * Counts from the account's beginning like `from`, not from the bot's own start: 26.6 to 27.5 is
   * a run of 0.9 days.
   */
  to?: number;
  /** What is paid in for it. */
  pays: [coin: string, amount: string];
  /**
   * A function, because limits depend on a price that is only looked up when the run starts. The
   * sum it invests has to fit into `pays`, in the same coin.
   */
  request: (about: About) => Item;
  /** What its user does to it at once. */
  does?: [action: string, body: Item];
}

/** A bot of each kind that runs, one that has ended, and some in a state of their own. */
const runs: Run[] = [
  {
    type: 'grid_v5',
    from: 26.6,
    to: 27.5,
    pays: ['USDT', '500'],
    request: ({ range }) => ({ ...range('SOL/USDT', 0.1, 20), quote_total_investment: '500' }),
  },
  // The price has left its range.
  {
    type: 'grid_v5',
    from: 28.3,
    pays: ['USDT', '300'],
    // With a price of 100 the middle is 85 and the limits are 80.75 and 89.25, so the price is
    // above the range from the start.
    request: ({ range }) => ({ ...range('SOL/USDT', 0.05, 10, 0.85), quote_total_investment: '300' }),
  },
  {
    type: 'grid_v5',
    from: 28.5,
    pays: ['USDT', '300'],
    request: ({ range }) => ({ ...range('XRP/USDT', 0.1, 15), quote_total_investment: '300' }),
    does: ['pause', {}],
  },
  // It waits for a price that is far away.
  {
    type: 'grid_v5',
    from: 28.6,
    pays: ['USDT', '400'],
    request: ({ range }) => {
      // With a price of 100 the middle is 60 and the limits are 54 and 66. The top also serves as
      // the condition, so the price would first have to fall by 34%.
      const about = range('ETH/USDT', 0.1, 20, 0.6);
      return { ...about, quote_total_investment: '400', condition: about.top, condition_direction: '-1' };
    },
  },
  // Its pair is under maintenance.
  {
    type: 'gridV4',
    from: 28.1,
    pays: ['BTC', '0.01'],
    request: ({ range }) => ({ ...range('DOT/BTC', 0.15, 10), quote_total_investment: '0.01' }),
  },
  {
    type: 'ig',
    from: 27.9,
    pays: ['USDT', '2000'],
    // Only the lower limit is used, 20% below the price. The row count of 2 is dropped with the
    // rest of the result.
    request: ({ range }) => ({
      ...btc,
      bottom: range('BTC/USDT', 0.2, 2).bottom,
      profit_per_grid: '0.006',
      quote_total_investment: '2000',
    }),
  },
  {
    type: 'smart_rebalance',
    from: 26.5,
    to: 27.6,
    pays: ['USDT', '400'],
    request: () => ({
      quote: 'USDT',
      investment: '400',
      coins: ['BTC', 'SOL'].map((base) => ({ base, percent: '0.5' })),
      rebalance_enabled: true,
      rebalance_trigger_type: 'threshold',
      rebalance_param: '0.02',
    }),
  },
  {
    type: 'smart_copy',
    from: 27.3,
    pays: ['USDT', '300'],
    request: () => ({ base: 'ETH', quote: 'USDT', amount: '300' }),
  },
  {
    type: 'smart_copy',
    from: 26.4,
    to: 27.2,
    pays: ['USDT', '200'],
    request: () => ({ ...btc, amount: '200' }),
  },
  {
    type: 'enhanced_aip',
    from: 27.7,
    pays: ['USDT', '300'],
    request: () => ({
      quote: 'USDT',
      coins: [
        { base: 'BTC', interval: 259_200, per_volume: '30' },
        { base: 'ETH', interval: 259_200, per_volume: '20' },
      ],
    }),
  },
  {
    type: 'twap',
    from: 28.8,
    pays: ['USDT', '600'],
    // The interval is in seconds: 20 buys six hours apart take about five days, at 30 USDT each on
    // average.
    request: () => ({ ...btc, side: 'buy', interval: 21_600, total_times: 20, total_volume: '600' }),
  },
  {
    type: 'fsa',
    from: 27.5,
    pays: ['USDT', '800'],
    request: () => ({ ...btc, leverage: '2', investment: '800' }),
  },
  {
    type: 'fsa',
    from: 26.3,
    to: 27.4,
    pays: ['USDT', '500'],
    request: () => ({ base: 'ETH', quote: 'USDT', leverage: '3', investment: '500' }),
  },
  {
    type: 'cm_fsa',
    from: 27.8,
    pays: ['USDT', '700'],
    request: () => ({ ...btc, investment: '700', auto_settlement: true }),
  },
  {
    type: 'future_grid_v4',
    from: 27.6,
    pays: ['USDT', '300'],
    request: ({ range }) => ({
      ...range('BTC.PERP/USDT', 0.12, 20),
      trend: 'no_trend',
      leverage: '2',
      quote_investment: '300',
    }),
  },
  {
    type: 'cm_fsa',
    from: 26.6,
    to: 27.3,
    pays: ['USDT', '500'],
    request: () => ({ ...btc, investment: '500' }),
  },
  {
    type: 'ig',
    from: 26.8,
    to: 27.6,
    pays: ['USDT', '2000'],
    request: ({ range }) => ({
      ...btc,
      bottom: range('BTC/USDT', 0.2, 2).bottom,
      profit_per_grid: '0.006',
      quote_total_investment: '2000',
    }),
  },
  ...['aip', 'enhanced_aip'].map((type): Run => ({
    type,
    from: 26.3,
    to: 27.3,
    pays: ['USDT', '60'],
    // Both types get the same request. Buying for 20 USDT once a day, the deposit of 60 covers
    // three buys, enough for a run of one day.
    request: () => ({ quote: 'USDT', coins: [{ base: 'ETH', interval: 86_400, per_volume: '20' }] }),
  })),
  ...[{ from: 27, to: 27.8 }, { from: 27.9 }].map((when): Run => ({
    type: 'copy_bot',
    ...when,
    pays: ['USDT', '400'],
    request: ({ leader }) => ({ copy_from: leader, quote_investment: '400' }),
  })),
  // Shown by the coin that it earns; falling for its user, it rises in the traded pair.
  {
    type: 'future_grid_v4',
    from: 28.2,
    pays: ['BTC', '0.01'],
    // The quote coin is BTC here, so the limits, the investment and the deposit are all in BTC.
    request: ({ range }) => ({
      ...range('USDT.PERP/BTC', 0.15, 10),
      trend: 'long',
      leverage: '2',
      quote_investment: '0.01',
      ui_extra_data: JSON.stringify({ mode: 'coin_margin' }),
    }),
  },
  {
    type: 'future_grid_v4',
    from: 28.7,
    pays: ['USDT', '200'],
    request: ({ range }) => ({
      ...range('SOL.PERP/USDT', 0.15, 15),
      trend: 'short',
      leverage: '2',
      quote_investment: '200',
    }),
    does: ['pause', { is_pause_immediate: true }],
  },
  {
    type: 'future_grid_v4',
    from: 28.8,
    pays: ['USDT', '250'],
    request: ({ range }) => {
      const about = range('BTC.PERP/USDT', 0.1, 15, 0.6);
      return { ...about, trend: 'long', leverage: '3', quote_investment: '250', condition: about.top };
    },
  },
  // Its money is locked, and counted in dollars.
  {
    type: 'future_grid_v4',
    from: 28,
    pays: ['BTC', '0.008'],
    // The lock ends 60 days after the bot's start, which is why this request needs `now`.
    request: ({ range, now }) => ({
      ...range('USDT.PERP/BTC', 0.2, 10),
      trend: 'short',
      leverage: '1',
      quote_investment: '0.008',
      locked_order: true,
      lock_end_time: now + 60 * day,
      ui_extra_data: JSON.stringify({ mode: 'coin_margin' }),
    }),
  },
  {
    type: 'future_grid_v4',
    from: 26.7,
    to: 27.3,
    pays: ['USDT', '300'],
    request: ({ range }) => ({
      ...range('BTC.PERP/USDT', 0.1, 20),
      trend: 'short',
      leverage: '3',
      quote_investment: '300',
    }),
  },
  ...[{ from: 27, to: 27.9 }, { from: 28.3 }].map((when): Run => ({
    type: 'future_hedge_grid',
    ...when,
    pays: ['USDT', '440'],
    // The deposit of 440 is 200 for each side plus the extra margin of 40. Both sides share one
    // object and so have identical limits; a change to one would also change the other.
    request: ({ range }) => {
      const leg = { ...range('BTC.PERP/USDT', 0.1, 15), leverage: '2', quote_investment: '200' };
      return { ...perpetual, extra_margin: '40', long: leg, short: leg };
    },
  })),
  ...[{ from: 26.9, to: 27.8 }, { from: 28.1 }].map((when): Run => ({
    type: 'futures_martingale',
    ...when,
    pays: ['USDT', '300'],
    request: () => ({
      ...perpetual,
      total_invest: '300',
      portfolio: [
        { ...perpetual, ...steps, trend: 'long', leverage: '3', safety_orders: 4, volume_scale: '1.5' },
      ],
    }),
  })),
  ...[{ from: 27.2, to: 27.4 }, { from: 28.9 }].map((when): Run => ({
    type: 'futures_smart_trade',
    ...when,
    pays: ['USDT', '200'],
    request: () => ({ base: 'ETH.PERP', quote: 'USDT', side: 'BUY', leverage: '2', quote_invest: '200' }),
  })),
];

/** Lets a user run all of them, whose account begins now. */
export const playDemoBots = (core: Core, holdings: Holdings, userId: string) => {
  const { events, ledger, market } = core;
  const start = events.now();
  // Reads the price at the time of the call, so it has to be called from within a run's start
  // event. For a price of 200 and a width of 0.1, the limits are 220 and 180, as strings with the
  // pair's number of decimals.
  const range: About['range'] = (symbol, width, row, middle = 1) => {
    const pair = market.find(symbol);
    if (!pair) throw new Error(`The market has no ${symbol}`);
    const price = market.price(pair, events.now()) * middle;
    const [top, bottom] = [price * (1 + width), price * (1 - width)].map((end) => end.toFixed(pair.decimals));
    return {
      base: pair.base,
      quote: pair.quote,
      top,
      bottom,
      row,
      grid_type: 'geometric',
      earn_coin: pair.quote,
    };
  };
  // Only schedules here. The table isn't sorted by time, so the order of starts comes from `from`,
  // not from the position in the list.
  for (const { type, from, to, pays, request, does } of runs)
    events.at(start + from * day, () => {
      const [coin, amount] = pays;
      // Has to precede the creation, so that the account can cover the investment.
      ledger.move(house, `${userId}/spot`, coin, money(amount), 'deposit');
      // The leader is looked up at this moment too, so a copying bot follows whichever shared bot
      // is first in the list by then.
      const bot = holdings.create(
        userId,
        type,
        request({ range, now: events.now(), leader: holdings.allShared()[0]?.id ?? '' }),
      );
      if (does) holdings.act(userId, bot.id, ...does);
      const end = () => {
        // The status is checked when the end comes, as a bot may have closed by itself in the
        // meantime and then needs no cancelling.
        if (bot.status === 'open') holdings.act(userId, bot.id, 'cancel', { close_sell_model: 'TO_QUOTE' });
      };
      if (to) events.at(start + to * day, end);
    });
};
