import type { PlainMessageId } from '@/base/texts/translate';
import type { FormKey } from '@/bot/screens/create/botKinds';

/** The markets in which new bots are offered. */
export type Market = 'spot' | 'futures' | 'dual';

/** An entry that opens something else than the form of one kind. */
export const menuKeys = {
  martingale: 'martingale',
  onChainGrid: 'ON_CHAIN_GRID',
  stopLimitPro: 'stop_limit_pro',
  copy: 'copy',
  lead: 'lead',
  dualBuy: 'dualBuy',
  dualSell: 'dualSell',
  dualBoth: 'dualBoth',
} as const;

export type MenuKey = (typeof menuKeys)[keyof typeof menuKeys];
type EntryKey = FormKey | MenuKey;

/** What not everybody knows yet. */
export const newEntries: ReadonlySet<string> = new Set<EntryKey>(['LOAN_GRID', 'LEVERAGE_GRID']);

/** The exchange's own strategies: nobody gets a share of what they gain. */
export const freeEntries: ReadonlySet<string> = new Set<EntryKey>([
  'btcUsdt',
  'ethUsdt',
  'FuturesMoonGrid',
  'FuturesMoonGridForEB',
]);

export interface Offer {
  /** What most people come for, with a line about each. */
  cards: readonly EntryKey[];
  groups: readonly {
    title: PlainMessageId;
    keys: readonly EntryKey[];
    /** It stands below the cards at once; the others wait behind a tap. */
    isOpen?: boolean;
    /** What only those find here who get tokens of stocks before others. */
    earlyKeys?: readonly EntryKey[];
  }[];
}

/** What the catalogue shows, by the keys of the kinds. Titles and pictures come from the kinds themselves. */
export const offers: Record<Market, Offer> = {
  spot: {
    cards: ['grid_v5', 'aip', menuKeys.copy],
    groups: [
      {
        title: 'bot_all_top_popular_1',
        keys: [menuKeys.martingale, 'smart_rebalance_multi_coins', 'ig', menuKeys.onChainGrid],
        isOpen: true,
      },
      { title: 'bot_all_top_advanced', keys: ['LOAN_GRID', 'LEVERAGE_GRID', 'gridShort'] },
      {
        title: 'bot_all_top_trailing',
        keys: ['martingale_smart_trade', 'smartTrade', 'trailingSell', 'trailingBuy'],
      },
      {
        title: 'bot_all_top_others',
        keys: [
          'btcUsdt',
          'ethUsdt',
          'twap',
          'enhanced_aip',
          'smart_copy',
          'fsa',
          'trailingStop',
          menuKeys.stopLimitPro,
        ],
      },
    ],
  },
  futures: {
    cards: ['future_grid_v4', 'future_hedge_grid', 'futures_martingale', menuKeys.copy],
    groups: [
      {
        title: 'bot_all_top_popular_1',
        keys: [
          'FuturesMoonGrid',
          'FuturesMoonGridForEB',
          'LOAN_GRID',
          'LEVERAGE_GRID',
          'HEDGING_GRID',
          'cm_fsa',
        ],
      },
    ],
  },
  dual: {
    cards: [],
    groups: [
      {
        title: 'bot_financial_title',
        isOpen: true,
        keys: [menuKeys.dualBuy, menuKeys.dualSell, menuKeys.dualBoth],
        // It begins with a stock.
        earlyKeys: [menuKeys.onChainGrid],
      },
    ],
  },
};
