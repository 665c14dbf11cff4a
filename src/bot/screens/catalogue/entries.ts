import type { PlainMessageId } from '@/base/texts/translate';
import type { FormKey } from '@/bot/screens/create/botKinds';

/** Tabs of the catalogue. */
export type Market = 'spot' | 'futures' | 'dual';

/**
 * Keys of entries that don't open the form of a single kind. Their titles and icons are in `BotCatalogue`, what they open is in
 * `useOpenEntry`.
 */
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
/** `FormKey`: a single kind of bot, with its title, icon and form in `botKinds`. */
type EntryKey = FormKey | MenuKey;

/** Marked as new. */
export const newEntries: ReadonlySet<string> = new Set<EntryKey>(['LOAN_GRID', 'LEVERAGE_GRID']);

/** Entries of one tab. */
export interface TabEntries {
  /** Highlighted entries with illustrations. */
  cards: readonly EntryKey[];
  groups: readonly {
    title: PlainMessageId;
    keys: readonly EntryKey[];
    /** Expanded by default. */
    isOpen?: boolean;
    /** Additional entries for users with early access to stock tokens. */
    earlyKeys?: readonly EntryKey[];
  }[];
}

export const entriesByTab: Record<Market, TabEntries> = {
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
    // `future_hedge_grid` has a long and a short grid. `HEDGING_GRID` below keeps the dollar value of the user's coins stable.
    cards: ['future_grid_v4', 'future_hedge_grid', 'futures_martingale', menuKeys.copy],
    groups: [
      {
        title: 'bot_all_top_popular_1',
        keys: [
          'FuturesMoonGrid',
          // "EB" is ETH/BTC.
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
        // On-chain grids can trade stock tokens.
        earlyKeys: [menuKeys.onChainGrid],
      },
    ],
  },
};
