// Describes the simulated leader of a lock-fund grid.

import type { JsonObject } from '../../market/wire';

/** Leader of a lock-fund grid: a long-running, wide grid that holds both coins. */
export const lockFundLeader = {
  userId: 'leader11',
  nickname: 'Hugo Patience',
  bot: 'Long haul',
  type: 'grid_v5',
  base: 'ETH',
  // Started between 90 and 60 days ago.
  since: [90, 60] satisfies [number, number],
  request: (price: number): JsonObject => ({
    top: (price * 1.5).toFixed(2),
    bottom: (price * 0.6).toFixed(2),
    grid_type: 'geometric',
    row: 120,
    earn_coin: 'USDT',
    // Marks the bot as a lock-fund grid.
    cate_type: 'eb',
    quote_total_investment: '6000',
  }),
};
