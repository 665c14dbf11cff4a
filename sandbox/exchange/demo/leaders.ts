import type { Item } from '../../market/wire';
import type { Share } from '../bots/bot';
import { type Core, pairIn } from '../core';
import type { Holdings } from '../bots/holdings';
import { house } from '../ledger';
import { money } from '../money';

const hour = 3_600_000;

const around = (price: number, width: number) => ({
  top: (price * (1 + width)).toFixed(2),
  bottom: (price * (1 - width)).toFixed(2),
  grid_type: 'geometric',
});

interface Leader extends Pick<Share, 'coins'> {
  userId: string;
  nickname: string;
  bot: string;
  type: string;
  base: string;
  request: (price: number) => Item;
}

/** Buys more of a coin with each step down. */
const stairs = (base: string, total_invest: string): Item => ({
  hm_order_type: 'martingale',
  base,
  quote: 'USDT',
  total_invest,
  coins: [
    {
      base,
      price_scale_type: 'percentage',
      price_scale_param: '0.015',
      take_profit_ratio: '0.015',
      safety_orders: 5,
      volume_scale: '1.5',
    },
  ],
});

const signal = JSON.stringify({ name: 'Daily breakout' });

/** People who let others copy their bots. Nobody signs in as one of them. */
const leaders: readonly Leader[] = [
  {
    userId: 'leader-1',
    nickname: 'Mira Tides',
    bot: 'Calm waters',
    type: 'grid_v5',
    base: 'ETH',
    request: (price) => ({
      ...around(price, 0.12),
      row: 30,
      earn_coin: 'USDT',
      quote_total_investment: '8000',
    }),
  },
  {
    userId: 'leader-2',
    nickname: 'Oskar Steps',
    bot: 'Down the stairs',
    type: 'copy_bot',
    base: 'SOL',
    request: () => ({
      quote_investment: '3000',
      strategies: [
        stairs('SOL', '1800'),
        {
          hm_order_type: 'smart_rebalance',
          base: 'BTC',
          quote: 'USDT',
          investment: '1200',
          portfolio: ['BTC', 'ETH'].map((base) => ({ base, percent: '0.5' })),
          rebalance_enabled: true,
          rebalance_trigger_type: 'threshold',
          rebalance_param: '0.02',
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
    request: () => ({
      investment: '6000',
      portfolio: ['BTC', 'ETH', 'SOL'].map((base, i) => ({ base, percent: ['0.5', '0.3', '0.2'][i] })),
      rebalance_enabled: true,
      rebalance_trigger_type: 'periodic',
      rebalance_param: '86400',
    }),
  },
  {
    userId: 'leader-4',
    nickname: 'Juno Rise',
    bot: 'Uphill',
    type: 'future_grid_v4',
    base: 'BTC.PERP',
    request: (price) => ({
      ...around(price, 0.15),
      row: 25,
      trend: 'long',
      leverage: '2',
      quote_investment: '4000',
    }),
  },
  {
    userId: 'leader-5',
    nickname: 'Theo Signal',
    bot: 'Breakouts',
    type: 'smart_copy',
    base: 'ETH',
    coins: [
      { base: 'ETH', ratio: '0.5', signal_param: signal },
      { base: 'BTC', ratio: '0.3', signal_param: signal },
      { base: 'SOL', ratio: '0.2', signal_param: signal },
    ],
    request: () => ({ amount: '2000', signal_param: signal, compound: true }),
  },
  {
    userId: 'leader-6',
    nickname: 'Luna Wide',
    bot: 'Moonwalk',
    type: 'future_grid_v4',
    base: 'ETH.PERP',
    request: (price) => ({
      ...around(price, 0.4),
      row: 80,
      trend: 'long',
      leverage: '1',
      cate_type: 'FUTURES_MOON',
      quote_investment: '5000',
    }),
  },
  {
    userId: 'leader-7',
    nickname: 'Vera Swift',
    bot: 'Fast lane',
    type: 'smart_copy',
    base: 'ETH.PERP',
    coins: [
      { base: 'ETH.PERP', ratio: '0.6', signal_param: signal },
      { base: 'BTC.PERP', ratio: '0.4', signal_param: signal },
    ],
    request: () => ({ amount: '2000', signal_param: signal, leverage: '3' }),
  },
];

/** Lets each of them run a shared bot, from now on. */
export const startLeaders = (core: Core, holdings: Holdings) => {
  const { events, ledger, market } = core;
  for (const [i, { userId, nickname, bot, type, base, request, coins }] of leaders.entries())
    events.at(events.now() + (i + 1) * hour, () => {
      const pair = pairIn(core, base, 'USDT');
      ledger.move(house, `${userId}/spot`, 'USDT', money(10_000), 'deposit');
      const about = { base, quote: 'USDT', bot_name: bot };
      const holding = holdings.create(userId, type, {
        ...about,
        ...request(market.price(pair, events.now())),
      });
      const settings = { nickname, share_ratio: '0.1', fee_rate: '0' };
      holding.share = { id: `leader${i + 1}`, settings, isListed: true, coins };
    });
};
