import {
  type Data,
  defineRecord,
  id,
  list,
  nested,
  optionalNested,
  text,
  textList,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { readTradeTimeRule, type TradeTimeRule } from './tradeTimeRule';

/** Rules for pairs with a tag, which marks a group such as stock tokens. */
export interface TagRule {
  trade_time?: TradeTimeRule;
  /** Text ids: label of the tag, and the explanation while the market is closed. */
  display_i18n_key?: string;
  non_trading_i18n_key?: string;
  /** "1" excludes the pair from one-click trading. */
  spot_lite_reject?: string;
}

/** Rules by tag. */
export type TagRules = Readonly<Record<string, TagRule | undefined>>;

interface MenuEntry {
  /** Determines the title, such as `PerpMainUsdtM`: see `MarketMenuId`. */
  id: string;
  /** Tags that pairs of this entry must have. Without any, it lists all pairs, or those with the kind of margin in its id. */
  tags: string[];
}

/** The server's menu of the market pages. */
export interface MarketMenuConfig {
  menus: Partial<Record<'perp_main' | 'spot_main' | 'spot_meme', MenuEntry[]>>;
  tagRules: TagRules;
}

const readRule: (data: Data) => TagRule = defineRecord({
  trade_time: optionalNested(readTradeTimeRule),
  display_i18n_key: text(),
  non_trading_i18n_key: text(),
  spot_lite_reject: text(),
});

/** Undefined if the server omits a menu. The default menu is used then. */
const menu = {
  read: (menus: unknown) =>
    Array.isArray(menus) ? list(defineRecord({ id: id(), tags: textList() })).read(menus) : undefined,
};

export const readMarketMenu: (response: unknown) => MarketMenuConfig = defineRecord({
  menus: nested(defineRecord({ perp_main: menu, spot_main: menu, spot_meme: menu })),
  tagRules: {
    // Other fields have names in snake case, which is the default.
    from: 'tagRules',
    read: (rules) =>
      Object.fromEntries(
        Object.entries(toRecordOrEmpty(rules)).map(([tag, rule]) => [tag, readRule(toRecordOrEmpty(rule))]),
      ),
  },
});
