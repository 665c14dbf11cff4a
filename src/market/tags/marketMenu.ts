import type { TradeTimeRule } from './tradeTimeRule';

/** What the market pages do with pairs that carry a tag. */
export interface TagRule {
  trade_time?: TradeTimeRule;
  /** Text ids: the tag's label, and what is said while the pair does not trade. */
  display_i18n_key?: string;
  non_trading_i18n_key?: string;
  /** "1" keeps the pair out of one-click trading. */
  spot_lite_reject?: string;
}

/** By tag. */
export type TagRules = Readonly<Record<string, TagRule | undefined>>;

interface MarketMenu {
  id: string;
  /** The tags of the pairs that belong here. Every pair of the market does when there are none. */
  tags: string[];
}

/** The menu of the market pages, as the exchange arranges it. */
export interface MarketMenuConfig {
  menus: Partial<Record<'perp_main' | 'spot_main' | 'spot_meme', MarketMenu[]>>;
  tagRules: TagRules;
}
