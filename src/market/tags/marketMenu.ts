import {
  type Data,
  dataOf,
  defineRecord,
  id,
  list,
  optionalPart,
  part,
  text,
  textList,
} from '@/network/answer/fields';
import { readTradeTimeRule, type TradeTimeRule } from './tradeTimeRule';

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

const readRule: (data: Data) => TagRule = defineRecord({
  trade_time: optionalPart(readTradeTimeRule),
  display_i18n_key: text('display_i18n_key'),
  non_trading_i18n_key: text('non_trading_i18n_key'),
  spot_lite_reject: text(),
});

/** A menu that isn't told stays away: the app's own arrangement takes its place. */
const menu = {
  read: (menus: unknown) =>
    Array.isArray(menus) ? list(defineRecord({ id: id(), tags: textList() })).read(menus) : undefined,
};

export const readMarketMenu: (reply: unknown) => MarketMenuConfig = defineRecord({
  menus: part(defineRecord({ perp_main: menu, spot_main: menu, spot_meme: menu })),
  tagRules: {
    from: 'tagRules',
    read: (rules) =>
      Object.fromEntries(Object.entries(dataOf(rules)).map(([tag, rule]) => [tag, readRule(dataOf(rule))])),
  },
});
