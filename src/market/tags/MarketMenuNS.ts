import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { stringEnum } from '@/network/stringEnum';
import type { TagRule, TagRules } from './marketMenu';

/** Returns a field of the first rule that defines it, in the order of the pair's tags. */
const ruleOf =
  <Name extends keyof TagRule>(name: Name) =>
  (tags: readonly string[] = [], rules: TagRules = {}): TagRule[Name] => {
    const tag = tags.find((candidate) => rules[candidate]?.[name] !== undefined);
    return tag === undefined ? undefined : rules[tag]?.[name];
  };

/** Functions for the server's market menu: filter pairs by tags, and find the rules for the tags of a pair. */
export const MarketMenuNS = {
  MarketMenuId: stringEnum(
    'PerpMainUsdtM',
    'PerpMainCoinM',
    // Perpetuals that are priced in another coin, such as "ETH.PERP/BTC".
    'PerpMainCoinFutures',
    'PerpMainStockToken',
    // Two lists of the same stocks: in the menu of the spot market, and in that of the meme coins.
    'SpotMainStockToken',
    'SpotStockToken',
    // Meme coins.
    'SpotSnarlow',
    // New coins with a higher risk, which the user has to confirm.
    'SpotInnovationZone',
  ),
  filterSymbolsByMarketTags: <T extends Pick<ExchangeSymbol, 'tags'>>(
    symbols: readonly T[],
    menuTags: readonly string[],
  ): T[] => symbols.filter(({ tags = [] }) => menuTags.every((tag) => tags.includes(tag))),
  getTradeTimeRule: ruleOf('trade_time'),
  getSymbolTagDisplayi18nKey: ruleOf('display_i18n_key'),
  getSymbolNonTradingDisplayi18nKey: ruleOf('non_trading_i18n_key'),
  /** "1" excludes a pair from one-click orders. */
  getSpotLiteRejectFlag: ruleOf('spot_lite_reject'),
};
