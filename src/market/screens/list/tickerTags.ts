import type { PlainMessageId } from '@/base/texts/translate';
import { ExchangeSymbolTags } from '@/market/tags/ExchangeSymbolTags';
import { innovativeSymbolTag } from '@/market/tags/innovativeSymbols';
import { MarketMenuNS } from '@/market/tags/MarketMenuNS';

/** Selects all pairs of a list. */
export const tagAll = 'tagAll';
/** Id of the list of leveraged tokens. The pairs themselves have the tag "leveraged_tokens". */
export const leveragedTokens = 'menu.spot.leveraged_token';

/** "snarlow_topic_ai": US stock tokens were first listed as a topic of the meme coin market, which the servers call "snarlow". */
const usStockTokenTag = ExchangeSymbolTags.US_STOCK_TOKEN_SPOT_LEGACY;

/** Tags of special lists. */
export const TickerPageTag = {
  us_stocks_token: usStockTokenTag,
  meme_recommend: 'meme_recommend',
  // Spare: no list uses these two tags at present.
  us_stocks_token_landing: 'snarlow_us_stocks_token_landing',
  us_stocks_token_sr: 'snarlow_us_stocks_token_sr',
  // Spare: finds the name above by its tag.
  [usStockTokenTag]: 'us_stocks_token',
} as const;

const { SpotSnarlow, SpotStockToken, SpotInnovationZone } = MarketMenuNS.MarketMenuId;

interface TagTab {
  /** Tag of the pairs. For `tagAll` and `leveragedTokens`, which no pair has, `marketLists.ts` selects the pairs. */
  tag: string;
  /** Id of the list in the server's menus. Warnings refer to it. */
  menuId?: string;
  title: PlainMessageId;
}

/** Tags by which lists can be filtered, in the order of the tabs. */
export const tagConfig: readonly TagTab[] = [
  { tag: tagAll, title: 'market_page_type_all' },
  // The text of this id is "Top".
  { tag: 'top', title: 'ticker_tag_all' },
  { tag: 'new_listing', title: 'ticker_tag_new_listing' },
  { tag: 'ai', title: 'ticker_tag_ai' },
  { tag: 'layer_1', title: 'ticker_tag_layer_1' },
  { tag: 'layer_2', title: 'ticker_tag_layer_2' },
  { tag: 'de_fi', title: 'ticker_tag_de_fi' },
  { tag: 'game_fi', title: 'ticker_tag_game_fi' },
  { tag: 'nft', title: 'ticker_tag_nft' },
  { tag: 'fan_tokens', title: 'ticker_tag_fan_tokens' },
  { tag: 'meme', title: 'ticker_tag_meme' },
  { tag: 'pow', title: 'ticker_tag_pow' },
  { tag: 'storage', title: 'ticker_tag_storage' },
  { tag: 'inscriptions', title: 'ticker_tag_inscriptions' },
];

/** Tabs for special kinds of spot pairs. `tagAll` is repeated, as one of the pickers has only these tabs. */
export const spotTagConfig: readonly TagTab[] = [
  { tag: tagAll, title: 'market_page_type_all' },
  { tag: TickerPageTag.meme_recommend, menuId: SpotSnarlow, title: 'snarlow.topic.name.meme_recommend' },
  {
    tag: TickerPageTag.us_stocks_token,
    menuId: SpotStockToken,
    // The text is "US stocks". Its id ends with the tag.
    title: 'snarlow.topic.name.snarlow_topic_ai',
  },
  { tag: leveragedTokens, title: 'ticker_tag_leveraged_tokens' },
  { tag: innovativeSymbolTag, menuId: SpotInnovationZone, title: 'ticker_tag_innovative' },
];
