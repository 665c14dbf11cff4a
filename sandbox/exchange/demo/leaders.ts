// Lists the simulated leaders whose bots users can copy.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import { day } from '../../core/spans';
import type { JsonObject } from '../../market/wire';
import { copyOf } from '../bots/copies';
import type { Holdings } from '../bots/holdings';
import type { Share } from '../bots/share';
import { type ExchangeCore, requirePair } from '../core';
import { houseAccount } from '../ledger';
import { money } from '../money';
import { lockFundLeader } from './lockFundLeader';

const rangeAround = (price: number, width: number) => ({
  top: (price * (1 + width)).toFixed(2),
  bottom: (price * (1 - width)).toFixed(2),
  grid_type: 'geometric',
});

interface Leader extends Pick<Share, 'coins' | 'isInviteOnly'> {
  /** Unique among all users of the sandbox: other files define "leader11" to "leader13". */
  userId: string;
  nickname: string;
  /** Name of the bot. */
  bot: string;
  /** Bot type of the servers, such as "fsa" for arbitrage, "enhanced_aip" for savings plans, and "smart_copy" for signals. */
  type: string;
  base: string;
  /** Range of possible start dates, in days ago. The bot starts on the day of the lowest price. */
  since: [maxDaysAgo: number, minDaysAgo: number];
  /** Copied by the demo account or its friend. */
  isFollowed?: boolean;
  request: (price: number) => JsonObject;
  /** Later changes by the leader, in days ago. Action and body are those of the app's request, and differ between bot types. */
  does?: [daysAgo: number, action: string, body: JsonObject][];
}

/** Settings of a martingale bot, which buys more with each price drop. */
const martingale = (base: string, total_invest: string): JsonObject => ({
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

/** Users whose bots can be copied. They can't sign in. */
export const leaders: readonly Leader[] = [
  {
    userId: 'leader1',
    nickname: 'Mira Tides',
    bot: 'Calm waters',
    type: 'grid_v5',
    base: 'ETH',
    since: [115, 85],
    isFollowed: true,
    request: (price) => ({
      ...rangeAround(price, 0.25),
      row: 30,
      earn_coin: 'USDT',
      quote_total_investment: '8000',
    }),
  },
  {
    userId: 'leader2',
    nickname: 'Oskar Steps',
    bot: 'Down the stairs',
    type: 'copy_bot',
    base: 'SOL',
    since: [95, 70],
    isFollowed: true,
    // The strategies use 3000 USDT. The leader withdraws the rest later.
    request: () => ({
      quote_investment: '3400',
      strategies: [
        martingale('SOL', '1800'),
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
    does: [[0.1, 'transfer', { type: 'invest', direction: 'out', amount: '400' }]],
  },
  {
    userId: 'leader3',
    nickname: 'Ines Balance',
    bot: 'Three pillars',
    type: 'smart_rebalance',
    base: 'BTC',
    since: [115, 35],
    request: () => ({
      investment: '6000',
      portfolio: ['BTC', 'ETH', 'SOL'].map((base, i) => ({ base, percent: ['0.5', '0.3', '0.2'][i] })),
      rebalance_enabled: true,
      rebalance_trigger_type: 'periodic',
      rebalance_param: '86400',
    }),
  },
  {
    userId: 'leader4',
    nickname: 'Juno Rise',
    bot: 'Uphill',
    type: 'future_grid_v4',
    base: 'BTC.PERP',
    since: [110, 35],
    request: (price) => ({
      ...rangeAround(price, 0.25),
      row: 25,
      trend: 'long',
      leverage: '2',
      quote_investment: '4000',
    }),
    does: [[21, 'adjust_params', { row: 30 }]],
  },
  {
    userId: 'leader5',
    nickname: 'Theo Signal',
    bot: 'Breakouts',
    type: 'smart_copy',
    base: 'SOL',
    since: [60, 60],
    isFollowed: true,
    coins: [
      { base: 'ETH', ratio: '0.5', signal_param: signal },
      { base: 'BTC', ratio: '0.3', signal_param: signal },
      { base: 'SOL', ratio: '0.2', signal_param: signal },
    ],
    request: () => ({ amount: '2000', signal_param: signal, compound: true }),
  },
  {
    userId: 'leader6',
    nickname: 'Luna Wide',
    bot: 'Moonwalk',
    isInviteOnly: true,
    type: 'future_grid_v4',
    base: 'ETH.PERP',
    since: [90, 35],
    request: (price) => ({
      ...rangeAround(price, 0.4),
      row: 80,
      trend: 'long',
      leverage: '1',
      cate_type: 'FUTURES_MOON',
      quote_investment: '5000',
    }),
  },
  {
    userId: 'leader7',
    nickname: 'Vera Swift',
    bot: 'Fast lane',
    type: 'smart_copy',
    base: 'ETH.PERP',
    since: [45, 35],
    coins: [
      { base: 'ETH.PERP', ratio: '0.6', signal_param: signal },
      { base: 'BTC.PERP', ratio: '0.4', signal_param: signal },
    ],
    request: () => ({ amount: '2000', signal_param: signal, leverage: '3' }),
  },
  {
    userId: 'leader8',
    nickname: 'Pavel Rain',
    bot: 'Drop by drop',
    type: 'enhanced_aip',
    base: 'BTC',
    since: [115, 115],
    request: () => ({
      coins: [
        // Every three days.
        { base: 'BTC', interval: 259_200, per_volume: '60' },
        { base: 'ETH', interval: 259_200, per_volume: '40' },
      ],
    }),
    does: [[50, 'adjust_param', { base: 'ETH', per_volume: '60' }]],
  },
  {
    userId: 'leader9',
    nickname: 'Hana Still',
    bot: 'Between two prices',
    type: 'fsa',
    base: 'BTC',
    since: [80, 80],
    request: () => ({ leverage: '2', investment: '5000' }),
  },
  {
    userId: 'leader-12',
    nickname: 'Greta Quay',
    bot: 'Quiet money',
    type: 'bitfinex_certificate',
    base: 'BTC',
    since: [75, 75],
    request: () => ({ amount: '3000' }),
  },
  // This leader's bot has ended, but a copy of it still runs.
  {
    userId: 'leader10',
    nickname: 'Nils Harbour',
    bot: 'Ebb and flow',
    type: 'grid_v5',
    base: 'SOL',
    since: [60, 40],
    isFollowed: true,
    request: (price) => ({
      ...rangeAround(price, 0.2),
      row: 25,
      earn_coin: 'USDT',
      quote_total_investment: '2500',
    }),
    does: [[0.5, 'cancel', { close_sell_model: 'TO_QUOTE' }]],
  },
  lockFundLeader,
];

/** Creates the request for copying a leader's bot with this investment. */
export const copyOfLeader = (holdings: Holdings, nickname: string, sum: string): JsonObject => {
  const { userId = '' } = leaders.find((leader) => leader.nickname === nickname) ?? {};
  const [bot] = holdings.of(userId);
  if (!bot) throw new Error(`${nickname} runs nothing yet`);
  return copyOf(bot, sum);
};

/** The day with the lowest price in the leader's range of start dates, so that most leaders have a profit. */
const startOf = (
  { market }: ExchangeCore,
  { base, since: [maxDaysAgo, minDaysAgo] }: Leader,
  now: number,
) => {
  const pair = market.find(`${base}/USDT`);
  const times = Array.from({ length: maxDaysAgo - minDaysAgo + 1 }, (_, i) => now - (maxDaysAgo - i) * day);
  const priceAt = (time: number) => (pair ? market.price(pair, time) : 0);
  return times.reduce((best, time) => (priceAt(time) < priceAt(best) ? time : best));
};

/** Starts a leader's bot and shares it. */
const startAndShareBot = (core: ExchangeCore, holdings: Holdings, leader: Leader, now: number) => {
  const { events, ledger, market } = core;
  const { userId, nickname, bot, type, base, request, coins, isInviteOnly, does = [] } = leader;
  const pair = requirePair(core, base, 'USDT');
  ledger.move(houseAccount, `${userId}/spot`, 'USDT', money(10_000), 'deposit');
  const details = { base, quote: 'USDT', bot_name: bot };
  const holding = holdings.create(userId, type, { ...details, ...request(market.price(pair, events.now())) });
  const settings = { nickname, share_ratio: '0.1', fee_rate: '0' };
  holding.share = { id: userId, settings, isListed: true, isInviteOnly, coins };
  for (const [daysAgo, action, body] of does)
    events.at(now - daysAgo * day, () => {
      try {
        holdings.act(userId, holding.id, action, body);
      } catch (error) {
        // Depending on the day's prices, the exchange can reject the change. The demo doesn't need it.
        if (!(error instanceof RejectedRequestError)) throw error;
      }
    });
};

/**
 * Schedules all leaders' bots. Bots without copies are only created when shared bots are first requested. `now`: end of the
 * simulated history, which starts at `events.now()`.
 */
export const startLeaders = (core: ExchangeCore, holdings: Holdings, now: number) => {
  const { events } = core;
  const earliest = events.now();
  const scheduleBots = (leadersToStart: readonly Leader[]) => {
    for (const leader of leadersToStart)
      events.at(startOf(core, leader, now), () => startAndShareBot(core, holdings, leader, now));
  };
  scheduleBots(leaders.filter(({ isFollowed }) => isFollowed));
  holdings.publishLater(() =>
    events.replayPast(earliest, () => scheduleBots(leaders.filter(({ isFollowed }) => !isFollowed))),
  );
};
