// Creates the simulated history of the demo account.

import { day } from '../../core/spans';
import type { Holdings } from '../bots/holdings';
import { type ExchangeCore, requirePair } from '../core';
import { houseAccount } from '../ledger';
import { money, multiply, roundDown } from '../money';
import type { createSpot } from '../spot/spotOrders';
import { demoBots } from './demoBots';
import { playRuns, type Run, steps } from './demoRuns';

/** Milliseconds of trading history that the demo account has when the sandbox starts. */
export const demoPastDuration = 30 * day;

const deposits = [
  ['USDT', '25000'],
  ['BTC', '0.35'],
  ['ETH', '4.2'],
  ['SOL', '60'],
  ['XRP', '1500'],
] as const;

/**
 * Most of these bots started long ago; `demoBots` has recent ones of all types. `range` takes a pair, the relative distance of
 * both limits from the price, and the number of grid lines.
 */
const olderBots: Run[] = [
  {
    type: 'grid_v5',
    periods: [{ startDay: 1 }],
    request: ({ range }) => ({ ...range('BTC/USDT', 0.12, 40), quote_total_investment: '5000' }),
  },
  {
    type: 'gridV4',
    periods: [{ startDay: 4, endDay: 19 }],
    request: ({ range }) => ({ ...range('ETH/USDT', 0.08, 40), quote_total_investment: '2000' }),
  },
  {
    type: 'martingale',
    periods: [{ startDay: 3 }],
    request: () => ({
      quote: 'USDT',
      total_invest: '1000',
      // `steps`: buys more after each fall of the price by 1.5%, and sells with a profit of 1.5%.
      coins: [{ base: 'BTC', ...steps, safety_orders: 5, volume_scale: '1.5' }],
    }),
  },
  {
    type: 'martingale',
    periods: [{ startDay: 8, endDay: 16 }],
    request: () => ({
      quote: 'USDT',
      total_invest: '600',
      coins: [{ base: 'SOL', ...steps, safety_orders: 4, volume_scale: '2' }],
    }),
  },
  {
    type: 'smart_rebalance',
    periods: [{ startDay: 6 }],
    request: () => ({
      quote: 'USDT',
      investment: '1500',
      portfolio: ['BTC', 'ETH', 'SOL'].map((base, i) => ({ base, percent: ['0.5', '0.3', '0.2'][i] })),
      rebalance_enabled: true,
      rebalance_trigger_type: 'periodic',
      // Three days in seconds.
      rebalance_param: '259200',
    }),
  },
  {
    type: 'aip',
    periods: [{ startDay: 7 }],
    // Buys for 50 USDT every three days. The interval is in seconds.
    request: () => ({ base: 'BTC', quote: 'USDT', interval: 259_200, per_volume: '50' }),
  },
  {
    type: 'twap',
    periods: [{ startDay: 13 }],
    request: () => ({
      base: 'ETH',
      quote: 'USDT',
      side: 'buy',
      interval: 600,
      total_times: 10,
      total_volume: '500',
    }),
  },
  {
    type: 'future_grid_v4',
    periods: [{ startDay: 10 }],
    request: ({ range }) => ({
      ...range('ETH.PERP/USDT', 0.15, 20),
      trend: 'long',
      leverage: '3',
      quote_investment: '800',
    }),
  },
  // Copies a leader whose bot has ended.
  {
    type: 'grid_v5',
    periods: [{ startDay: 24.5 }],
    deposit: ['USDT', '400'],
    request: ({ copy }) => copy('Nils Harbour', '400'),
  },
  {
    type: 'stop_limit_pro',
    periods: [{ startDay: 28 }],
    request: ({ range }) => {
      // 40% below the price at that time.
      const { bottom: stop } = range('SOL/USDT', 0.4, 2);
      return { base: 'SOL', quote: 'USDT', side: 'sell', stop, quantity: '10' };
    },
  },
];

/** Plays the demo account's history: ordinary actions at the market prices of their time. */
export const playDemoPast = (
  { core, spot, holdings }: { core: ExchangeCore; spot: ReturnType<typeof createSpot>; holdings: Holdings },
  userId: string,
) => {
  const { events, ledger, priceOf } = core;
  const start = events.now();
  const afterDays = (days: number, act: () => void) => events.at(start + days * day, act);

  for (const [coin, amount] of deposits)
    ledger.move(houseAccount, `${userId}/spot`, coin, money(amount), 'deposit');
  // "trader" is the futures account.
  ledger.move(`${userId}/spot`, `${userId}/trader`, 'USDT', money('4000'), 'transfer');
  const [btc, eth] = [requirePair(core, 'BTC', 'USDT'), requirePair(core, 'ETH', 'USDT')];
  playRuns(core, holdings, userId, [...olderBots, ...demoBots]);
  afterDays(9, () => spot.place({ userId, pair: eth, side: 'buy', type: 'market', spending: money('1200') }));
  afterDays(29, () => {
    const priceAt = (share: string) => roundDown(multiply(priceOf(btc), money(share)), btc.decimals);
    const limitOrder = { userId, pair: btc, type: 'limit', amount: money('0.02') } as const;
    // Far from the latest price, so that both orders stay open.
    spot.place({ ...limitOrder, side: 'buy', price: priceAt('0.8') });
    spot.place({ ...limitOrder, side: 'sell', price: priceAt('1.25') });
  });
};
