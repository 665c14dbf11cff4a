import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { named } from '@/network/named';
import type { TagRule, TagRules } from './marketMenu';

/** The first of the pair's tags whose rule has something to say decides. */
const ruleOf =
  <Name extends keyof TagRule>(name: Name) =>
  (tags: readonly string[] = [], rules: TagRules = {}): TagRule[Name] => {
    const tag = tags.find((one) => rules[one]?.[name] !== undefined);
    return tag === undefined ? undefined : rules[tag]?.[name];
  };

/** Reads the market menu: which pairs belong to an entry, and what the rules say of a pair's tags. */
export const MarketMenuNS = {
  MarketMenuId: named(
    'PerpMainUsdtM',
    'PerpMainCoinM',
    'PerpMainCoinFutures',
    'PerpMainStockToken',
    'SpotMainStockToken',
    'SpotStockToken',
    'SpotSnarlow',
    'SpotInnovationZone',
  ),
  filterSymbolsByMarketTags: <T extends Pick<ExchangeSymbol, 'tags'>>(
    symbols: readonly T[],
    menuTags: readonly string[],
  ): T[] => symbols.filter(({ tags = [] }) => menuTags.every((tag) => tags.includes(tag))),
  getTradeTimeRule: ruleOf('trade_time'),
  getSymbolTagDisplayi18nKey: ruleOf('display_i18n_key'),
  getSymbolNonTradingDisplayi18nKey: ruleOf('non_trading_i18n_key'),
  getSpotLiteRejectFlag: ruleOf('spot_lite_reject'),
};
