import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { ExchangeSymbolTags } from '@/market/tags/ExchangeSymbolTags';

/** "Snarlow" is the servers' name of the meme coin market. */
const topicPrefix = 'snarlow_topic_';

/** Tags of topics with special treatment. */
export const TopicTagType = {
  /** `snarlow_topic_ai`. Servers also use this tag for tokens of US stocks. */
  AIAgent: ExchangeSymbolTags.US_STOCK_TOKEN_SPOT_LEGACY,
  Vortan: ExchangeSymbolTags.SNAR_LOW_TOPIC_VORTAN,
  GMGNHot: 'snarlow_topic_gmgn_hot',
} as const;

/** Topics that are no longer shown, although pairs still have their tags. */
const deprecated: ReadonlySet<string> = new Set([TopicTagType.GMGNHot]);

export const SnarlowUtils = {
  /** Whether a pair belongs to the meme coin market. */
  isSnarlow: SymbolUtils.isMemeSymbol,
  /** These topics are listed first. */
  TOPIC_ORDER: [TopicTagType.AIAgent, TopicTagType.Vortan] as readonly string[],
  /** Topic tags of a pair. */
  getMemeTopic: (symbol?: Pick<ExchangeSymbol, 'tags'>): string[] =>
    (symbol?.tags ?? []).filter((tag) => tag.startsWith(topicPrefix) && !deprecated.has(tag)),
};

/** Creates a title from a topic's tag: "snarlow_topic_big_cats" becomes "Big cats". */
export const topicTitleOf = (tag: string): string => {
  const words = tag.slice(topicPrefix.length).replaceAll('_', ' ');
  return words.charAt(0).toUpperCase() + words.slice(1);
};
