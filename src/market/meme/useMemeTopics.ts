import { useStr } from '@/base/texts/translate';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSymbolAll } from '@/market/catalogue/useSymbols';
import type { Ticker } from '@/market/ticker/Ticker';
import { useTickerBatch } from '@/market/ticker/useTickerBatch';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { SnarlowUtils, TopicTagType, topicTitleOf } from './SnarlowUtils';

export interface MemeTopic {
  key: string;
  title: string;
  symbols: readonly ExchangeSymbol[];
}

/** Returns one pair for each coin: the one in USDT, or else the first. */
export const pickPairPerCoin = (pairs: readonly ExchangeSymbol[]): ExchangeSymbol[] => {
  const pairsByCoin = new Map<string, ExchangeSymbol>();
  for (const pair of pairs)
    if (!pairsByCoin.has(pair.base) || pair.quote === 'USDT') pairsByCoin.set(pair.base, pair);
  return [...pairsByCoin.values()];
};

/** Groups pairs by topic, in the order of their first occurrence. */
export const symbolsByTopic = (symbols: readonly ExchangeSymbol[]): Map<string, ExchangeSymbol[]> => {
  const topics = new Map<string, ExchangeSymbol[]>();
  for (const symbol of symbols)
    for (const tag of SnarlowUtils.getMemeTopic(symbol))
      topics.set(tag, [...(topics.get(tag) ?? []), symbol]);
  return topics;
};

/** Topics of the meme coins, in display order. */
export const useMemeTopics = (): MemeTopic[] => {
  const st = useStr();
  const { symbols } = useSymbolAll().memeSymbolData;
  const positionOf = ({ key }: MemeTopic) => {
    const index = SnarlowUtils.TOPIC_ORDER.indexOf(key);
    return index < 0 ? SnarlowUtils.TOPIC_ORDER.length : index;
  };
  return [...symbolsByTopic(symbols)]
    .map(([key, topicSymbols]) => ({
      key,
      // Titles are derived from the tag, except for `snarlow_topic_ai`: servers use it for tokens of US stocks, so its text reads
      // "US stocks".
      title: key === TopicTagType.AIAgent ? st('snarlow.topic.name.snarlow_topic_ai') : topicTitleOf(key),
      symbols: topicSymbols,
    }))
    .toSorted((a, b) => positionOf(a) - positionOf(b));
};

export interface TopicMoves {
  /** Average over all pairs, as a fraction: 0.05 is 5%. Pairs without a price count as 0. */
  average: number;
  /** Number of pairs whose price has risen or is unchanged. Pairs without a price count neither here nor in `fallen`. */
  risen: number;
  fallen: number;
}

/** Price moves of a topic's pairs. Undefined if no price is known. */
export const topicMovesOf = (
  symbols: readonly ExchangeSymbol[],
  tickers: ReadonlyMap<string, Pick<Ticker, 'changePercent'>>,
): TopicMoves | undefined => {
  const changes = symbols
    .map(({ symbol }) => tickers.get(symbol)?.changePercent ?? Number.NaN)
    .filter((change) => Number.isFinite(change));
  if (!changes.length) return undefined;
  const fallen = changes.filter((change) => change < 0).length;
  return {
    average: SafeDecimal.sum(...changes)
      .div(symbols.length)
      .toNumber(),
    risen: changes.length - fallen,
    fallen,
  };
};

/** Milliseconds between updates. */
const updateInterval = 2000;

/** Price moves of one day by topic key. */
export const useMemeTopicStats = (topics: readonly MemeTopic[], isActive: boolean) => {
  const symbols = [...new Set(topics.flatMap((topic) => topic.symbols))];
  const tickers = useTickerBatch({ symbols, isActive, interval: updateInterval });
  return new Map(topics.map((topic) => [topic.key, topicMovesOf(topic.symbols, tickers)]));
};
