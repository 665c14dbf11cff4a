/*
 * Schedules three simulated users who each run one shared bot. Each start is an event of the
 * exchange, so account and bot don't exist before simulated time reaches it. The event then pays
 * in USDT, creates the holding from the entry's own request, and attaches the share settings.
 */
import { type Core, pairIn } from './core';
import type { Holdings } from './holdings';
import { house } from './ledger';
import { money } from './money';

const hour = 3_600_000;

/** People who let others copy their bots. Nobody signs in as one of them. */
const leaders = [
  {
    userId: 'leader-1',
    nickname: 'Mira Tides',
    bot: 'Calm waters',
    type: 'grid_v5',
    base: 'ETH',
    // The bounds are set from the price at the start of the bot: at 2000, `top` is 2240.00 and
    // `bottom` 1760.00.
    request: (price: number) => ({
      top: (price * 1.12).toFixed(2),
      bottom: (price * 0.88).toFixed(2),
      row: 30,
      grid_type: 'geometric',
      earn_coin: 'USDT',
      quote_total_investment: '8000',
    }),
  },
  {
    userId: 'leader-2',
    nickname: 'Oskar Steps',
    bot: 'Down the stairs',
    type: 'martingale',
    base: 'SOL',
    request: () => ({
      total_invest: '3000',
      coins: [
        {
          base: 'SOL',
          price_scale_type: 'percentage',
          price_scale_param: '0.015',
          take_profit_ratio: '0.015',
          safety_orders: 5,
          volume_scale: '1.5',
        },
      ],
    }),
  },
  {
    userId: 'leader-3',
    nickname: 'Ines Balance',
    bot: 'Three pillars',
    type: 'smart_rebalance',
    base: 'BTC',
    // Percentages belong to the coins by index and add up to 1, so both lists must change
    // together.
    request: () => ({
      investment: '6000',
      coins: ['BTC', 'ETH', 'SOL'].map((base, i) => ({ base, percent: ['0.5', '0.3', '0.2'][i] })),
      rebalance_enabled: true,
      rebalance_trigger_type: 'periodic',
      rebalance_param: '86400',
    }),
  },
] as const;

/** Lets each of them run a shared bot, from now on. */
export const startLeaders = (core: Core, holdings: Holdings) => {
  const { events, ledger, market } = core;
  for (const [i, { userId, nickname, bot, type, base, request }] of leaders.entries())
    events.at(events.now() + (i + 1) * hour, () => {
      const pair = pairIn(core, base, 'USDT');
      // Funds the account before the bot is created. 10,000 USDT covers the largest investment in
      // the list, 8000.
      ledger.move(house, `${userId}/spot`, 'USDT', money(10_000), 'deposit');
      const about = { base, quote: 'USDT', bot_name: bot };
      const holding = holdings.create(userId, type, {
        ...about,
        ...request(market.price(pair, events.now())),
      });
      // The share id comes from the position in the list, so reordering the entries changes it.
      holding.share = { id: `leader${i + 1}`, settings: { nickname, share_ratio: '0.1', fee_rate: '0' } };
    });
};
