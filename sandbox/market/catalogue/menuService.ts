// Simulates the service for the layout of the market pages.

import { ok } from '../../core/envelope';
import type { Service } from '../../core/service';
import { stockHours } from './stockHours';

/** Entries of the market pages. Each shows the pairs with all of its tags; those without tags are selected by the app. */
const menus = {
  perp_main: [
    { id: 'PerpMainUsdtM', tags: [] },
    { id: 'PerpMainCoinM', tags: [] },
    { id: 'PerpMainStockToken', tags: ['us_token_contract'] },
  ],
  spot_main: [{ id: 'SpotMainStockToken', tags: ['us_token_spot'] }],
  spot_meme: [
    { id: 'SpotSnarlow', tags: ['snarlow'] },
    // The tag of US stock tokens, despite its name.
    { id: 'SpotStockToken', tags: ['snarlow_topic_ai'] },
  ],
};

/** Rules for pairs with a tag. `spot_lite_reject` excludes them from one-click trading. */
const tagRules = {
  us_token_contract: { trade_time: stockHours, non_trading_i18n_key: 'us_stock_market_closed' },
  leveraged_tokens: { spot_lite_reject: '1' },
};

export const menuService: Service = {
  hosts: ['menuApiHost'],
  register: (app) => {
    app.get('/market_customized', () => ok({ menus, tagRules }));
  },
};
