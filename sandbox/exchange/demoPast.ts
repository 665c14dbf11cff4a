/*
 * Gives an account 30 days of activity: balances are filled at once, while bots and spot orders
 * are queued as callbacks on the event timeline. The queued part runs when the caller advances the
 * events with `playTo`. Bot requests are built inside those callbacks, so their price ranges
 * follow the market on the day a bot starts.
 */
import type { Pair } from '../market/pairs';
import type { Core } from './core';
import type { Holdings } from './holdings';
import { house } from './ledger';
import { money } from './money';
import type { createSpot } from './spot/spotOrders';

const day = 86_400_000;
/** How long the account that the sandbox starts with has been trading. */
export const demoPastDuration = 30 * day;

const deposits = [
  ['USDT', '25000'],
  ['BTC', '0.35'],
  ['ETH', '4.2'],
  ['SOL', '60'],
  ['XRP', '1500'],
] as const;

const steps = { price_scale_type: 'percentage', price_scale_param: '0.015', take_profit_ratio: '0.015' };

/** What the demo account has done before the sandbox starts: ordinary actions, on the market as it was. */
export const playDemoPast = (
  { core, spot, holdings }: { core: Core; spot: ReturnType<typeof createSpot>; holdings: Holdings },
  userId: string,
) => {
  const { events, ledger, market, priceOf } = core;
  // Read once, because `now` moves on while the callbacks run. The bot that runs from day 4 to day
  // 19 thus ends 19 days after this time, not 19 days after its own start.
  const start = events.now();
  const after = (days: number, act: () => void) => events.at(start + days * day, act);
  const pairOf = (symbol: string) => {
    const pair = market.find(symbol);
    if (!pair) throw new Error(`The market has no ${symbol}`);
    return pair;
  };

  for (const [coin, amount] of deposits) ledger.move(house, `${userId}/spot`, coin, money(amount), 'deposit');
  // Has to follow the deposits it draws on: 21,000 of the 25,000 USDT stay in the spot account.
  ledger.move(`${userId}/spot`, `${userId}/trader`, 'USDT', money('4000'), 'transfer');
  const [btc, eth, sol] = [pairOf('BTC/USDT'), pairOf('ETH/USDT'), pairOf('SOL/USDT')];

  /** The user starts a bot on one day, and may end it on a later one. */
  const run = (from: number, to: number | undefined, type: string, request: () => object) =>
    after(from, () => {
      const { id } = holdings.create(userId, type, { quote: 'USDT', ...request() });
      // Queued from inside the start callback, as the `id` exists only then. Without `to`, no
      // cancellation is scheduled.
      if (to) after(to, () => holdings.act(userId, id, 'cancel', { close_sell_model: 'TO_QUOTE' }));
    });
  const rangeOf = (pair: Pair, width: number, row = 40) => {
    const price = market.price(pair, events.now());
    // At a price of 100, a width of 0.12 gives 112 and 88, written with the pair's decimals.
    const [top, bottom] = [price * (1 + width), price * (1 - width)].map((end) => end.toFixed(pair.decimals));
    return { base: pair.base, top, bottom, row, grid_type: 'geometric', trend: 'no_trend' };
  };

  run(1, undefined, 'grid_v5', () => ({
    ...rangeOf(btc, 0.12),
    earn_coin: 'USDT',
    quote_total_investment: '5000',
  }));
  run(4, 19, 'gridV4', () => ({
    ...rangeOf(eth, 0.08),
    earn_coin: 'USDT',
    quote_total_investment: '2000',
  }));
  run(3, undefined, 'martingale', () => ({
    total_invest: '1000',
    coins: [{ base: 'BTC', ...steps, safety_orders: 5, volume_scale: '1.5' }],
  }));
  run(8, 16, 'martingale', () => ({
    total_invest: '600',
    coins: [{ base: 'SOL', ...steps, safety_orders: 4, volume_scale: '2' }],
  }));
  // Shares are matched to coins by index and add up to 1, so both lists must change together.
  run(6, undefined, 'smart_rebalance', () => ({
    investment: '1500',
    coins: [btc, eth, sol].map(({ base }, i) => ({ base, percent: ['0.5', '0.3', '0.2'][i] })),
    rebalance_enabled: true,
    rebalance_trigger_type: 'periodic',
    rebalance_param: '259200',
  }));
  run(7, undefined, 'aip', () => ({ base: 'BTC', interval: 259_200, per_volume: '50' }));
  run(13, undefined, 'twap', () => ({
    base: 'ETH',
    side: 'buy',
    interval: 600,
    total_times: 10,
    total_volume: '500',
  }));
  // `trend` has to come after the spread: `rangeOf` already sets it to 'no_trend', and the later
  // key wins.
  run(10, undefined, 'future_grid_v4', () => ({
    ...rangeOf(pairOf('ETH.PERP/USDT'), 0.15, 20),
    trend: 'long',
    leverage: '3',
    quote_investment: '800',
  }));
  run(28, undefined, 'stop_limit_pro', () => ({
    base: 'SOL',
    side: 'sell',
    stop: (market.price(sol, events.now()) * 0.6).toFixed(sol.decimals),
    quantity: '10',
  }));

  after(9, () => spot.place({ userId, pair: eth, side: 'buy', type: 'market', spending: money('1200') }));
  after(29, () => {
    const price = priceOf(btc);
    const far = { userId, pair: btc, type: 'limit', amount: money('0.02') } as const;
    // Multiplies before dividing, as `80n / 100n` alone would be 0n. At a price of 100, the two
    // orders wait at 80 and 125.
    spot.place({ ...far, side: 'buy', price: (price * 80n) / 100n });
    spot.place({ ...far, side: 'sell', price: (price * 125n) / 100n });
  });
};
