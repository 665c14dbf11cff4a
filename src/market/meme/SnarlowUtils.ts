import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { ExchangeSymbolTags } from '@/market/tags/ExchangeSymbolTags';

const topicStart = 'snarlow_topic_';

/** The topics that the app knows by name. */
export const TopicTagType = {
  /** Tokens of US stocks carry it too. */
  AIAgent: ExchangeSymbolTags.US_STOCK_TOKEN_SPOT_LEGACY,
  Vortan: ExchangeSymbolTags.SNAR_LOW_TOPIC_VORTAN,
  GMGNHot: 'snarlow_topic_gmgn_hot',
} as const;

const deprecated: ReadonlySet<string> = new Set([TopicTagType.GMGNHot]);

export const SnarlowUtils = {
  /** Whether a pair belongs to the meme-coin market. */
  isSnarlow: SymbolUtils.isMemeSymbol,
  /** These stand first among the topics. */
  TOPIC_ORDER: [TopicTagType.AIAgent, TopicTagType.Vortan] as readonly string[],
  /** What a pair is about. */
  getMemeTopic: (symbol?: Pick<ExchangeSymbol, 'tags'>): string[] =>
    (symbol?.tags ?? []).filter((tag) => tag.startsWith(topicStart) && !deprecated.has(tag)),
};

/** A topic that has no name of its own yet is told by its tag: "Animals". */
export const wordsOfTopic = (tag: string): string => {
  const words = tag.slice(topicStart.length).replaceAll('_', ' ');
  return words.charAt(0).toUpperCase() + words.slice(1);
};
