import { ExchangeOrderType } from '@/base/trade/orderTypes';
import type { PlainMessageId } from '@/base/texts/translate';

/** The markets in which new bots are offered. */
export type Market = 'spot' | 'futures';

/** An entry that opens something else than the form of one kind. */
export const menuKeys = {
  martingale: 'martingale',
  onChainGrid: 'ON_CHAIN_GRID',
  stopLimitPro: 'stop_limit_pro',
  copy: 'copy',
} as const;

interface Offer {
  /** What most people come for, with a line about each. */
  cards: readonly string[];
  groups: readonly { title: PlainMessageId; keys: readonly string[] }[];
}

/** What the catalogue shows, by the keys of the kinds. Titles and pictures come from the kinds themselves. */
export const offers: Record<Market, Offer> = {
  spot: {
    cards: [
      ExchangeOrderType.gridV5,
      menuKeys.martingale,
      'smart_rebalance_multi_coins',
      ExchangeOrderType.aip,
      menuKeys.copy,
    ],
    groups: [
      {
        title: 'bot_all_top_popular_1',
        keys: [ExchangeOrderType.ig, 'btcUsdt', 'ethUsdt', menuKeys.onChainGrid],
      },
      { title: 'bot_all_top_advanced', keys: ['LOAN_GRID', 'LEVERAGE_GRID', ExchangeOrderType.gridShort] },
      {
        title: 'bot_all_top_trailing',
        keys: [
          'martingale_smart_trade',
          ExchangeOrderType.smartTrade,
          ExchangeOrderType.trailingSell,
          ExchangeOrderType.trailingBuy,
        ],
      },
      {
        title: 'bot_all_top_others',
        keys: [
          ExchangeOrderType.twap,
          ExchangeOrderType.enhanced_aip,
          ExchangeOrderType.SC,
          ExchangeOrderType.fsa,
          ExchangeOrderType.trailingStop,
          menuKeys.stopLimitPro,
        ],
      },
    ],
  },
  futures: {
    cards: [
      ExchangeOrderType.gridV4Futures,
      ExchangeOrderType.gridV4FuturesHedgeGrid,
      ExchangeOrderType.futures_martingale,
      menuKeys.copy,
    ],
    groups: [
      {
        title: 'bot_all_top_popular_1',
        keys: [
          'FuturesMoonGrid',
          'FuturesMoonGridForEB',
          'LOAN_GRID',
          'LEVERAGE_GRID',
          'HEDGING_GRID',
          ExchangeOrderType.cm_fsa,
        ],
      },
    ],
  },
};
