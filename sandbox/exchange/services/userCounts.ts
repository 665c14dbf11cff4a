// Simulates the service for the number of users by bot type.

import { ok } from '../../core/envelope';
import type { Service } from '../../core/service';

/** Number of users by bot type. */
const userCounts = {
  grid: 18_400,
  gridPro: 9_200,
  gridClassic: 4_100,
  gridV3: 21_300,
  gridV4: 86_500,
  grid_v5: 143_700,
  gridShort: 6_900,
  ig: 24_800,
  aip: 31_200,
  enhanced_aip: 12_600,
  twap: 8_300,
  martingale: 97_400,
  smart_rebalance: 28_900,
  smartTrade: 15_600,
  future_grid_v4: 112_300,
  future_hedge_grid: 7_800,
  futures_martingale: 43_100,
  futures_smart_trade: 5_400,
};

export const userCountService: Service = {
  hosts: ['tradingBotApiHost'],
  register: (app) => {
    const counts = Object.entries(userCounts).map(([hm_order_type, num]) => ({ hm_order_type, num }));
    app.get('/orders/statistical/users/', () => ok(counts));
  },
};
