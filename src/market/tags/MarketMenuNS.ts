import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { stringEnum } from '@/network/stringEnum';
import type { TagRule, TagRules } from './marketMenu';

// The server marks groups of pairs with tags, such as the tokens of stocks. For some tags it also sends a rule, which applies to
// all pairs of the group: for example their trading hours.

/** Returns a field of the first rule that defines it, in the order of the pair's tags. */
const ruleOf =
  <Name extends keyof TagRule>(name: Name) =>
  (tags: readonly string[] = [], rules: TagRules = {}): TagRule[Name] => {
    const tag = tags.find((candidate) => rules[candidate]?.[name] !== undefined);
    return tag === undefined ? undefined : rules[tag]?.[name];
  };

/** Functions for the server's market menu: filter pairs by tags, and find the rules for the tags of a pair. */
export const MarketMenuNS = {
  /** Ids of the lists on the market pages. */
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
  /** Pairs of a list: those that have all of its tags. */
  filterSymbolsByMarketTags: <T extends Pick<ExchangeSymbol, 'tags'>>(
    symbols: readonly T[],
    menuTags: readonly string[],
  ): T[] => symbols.filter(({ tags = [] }) => menuTags.every((tag) => tags.includes(tag))),
  /** Trading hours of pairs whose market closes at times, such as that of stock tokens. */
  getTradeTimeRule: ruleOf('trade_time'),
  /** Id of the text that labels the pair's group. Pairs with a label are always traded, even if a rule has trading hours. */
  getSymbolTagDisplayi18nKey: ruleOf('display_i18n_key'),
  /** Id of the text that explains why the pair's market is closed. */
  getSymbolNonTradingDisplayi18nKey: ruleOf('non_trading_i18n_key'),
  /** "1" excludes a pair from one-click orders. */
  getSpotLiteRejectFlag: ruleOf('spot_lite_reject'),
};
