// Simulates the server files that describe bots for dual investments.

import type { Service } from '../../../core/service';

/** By file name. "pro1" stands for strategies that choose a new target price for each round, "bb" for pairs of two coins. */
const strategies = {
  buy_the_dip_base: 'Buys the coin when its price has fallen to yours, and can earn interest until then.',
  buy_the_dip_pro1: 'Buys the coin when its price has fallen to yours, and can earn interest until then.',
  covered_gain_base: 'Sells your coin when its price has risen to yours, and can earn interest until then.',
  covered_gain_pro1: 'Sells your coin when its price has risen to yours, and can earn interest until then.',
  dual_buy_sell_config_v2: 'Buys low and sells high, again and again, and can earn interest in between.',
  dual_buy_sell_bb_config:
    'Exchanges one coin for the other at your prices, and can earn interest in between.',
};

/** The maximum investment in a bot, by coin. */
const invest_limit = { USDT: '50000', BTC: '1', ETH: '20' };

/** Descriptions of bot types by language, for their forms. */
export const dualFileService: Service = {
  hosts: ['CONFIG_HOST'],
  register: (app) => {
    for (const [name, note] of Object.entries(strategies))
      app.get(`/${name}.json`, () => ({ en: { notes: [note] }, invest_limit }));
  },
};
