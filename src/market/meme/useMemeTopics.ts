import { useStr } from '@/base/texts/translate';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSymbolAll } from '@/market/catalogue/useSymbols';
import type { Ticker } from '@/market/ticker/Ticker';
import { useTickerBatch } from '@/market/ticker/useTickerBatch';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { SnarlowUtils, TopicTagType, wordsOfTopic } from './SnarlowUtils';

export interface MemeTopic {
  key: string;
  title: string;
  symbols: readonly ExchangeSymbol[];
}

/** A coin may be traded against several: its pair in USDT stands for it, or else the first. */
export const onePairEach = (pairs: readonly ExchangeSymbol[]): ExchangeSymbol[] => {
  const chosen = new Map<string, ExchangeSymbol>();
  for (const pair of pairs) if (!chosen.has(pair.base) || pair.quote === 'USDT') chosen.set(pair.base, pair);
  return [...chosen.values()];
};

/** The pairs of each topic, the topics in the order in which they are first met. */
export const symbolsByTopic = (symbols: readonly ExchangeSymbol[]): Map<string, ExchangeSymbol[]> => {
  const topics = new Map<string, ExchangeSymbol[]>();
  for (const symbol of symbols)
    for (const tag of SnarlowUtils.getMemeTopic(symbol))
      topics.set(tag, [...(topics.get(tag) ?? []), symbol]);
  return topics;
};

/** What the meme coins are about, the best known topics first. */
export const useMemeTopics = (): MemeTopic[] => {
  const st = useStr();
  const { symbols } = useSymbolAll().memeSymbolData;
  const placeOf = ({ key }: MemeTopic) => {
    const place = SnarlowUtils.TOPIC_ORDER.indexOf(key);
    return place < 0 ? SnarlowUtils.TOPIC_ORDER.length : place;
  };
  return [...symbolsByTopic(symbols)]
    .map(([key, listed]) => ({
      key,
      title: key === TopicTagType.AIAgent ? st('snarlow.topic.name.snarlow_topic_ai') : wordsOfTopic(key),
      symbols: listed,
    }))
    .toSorted((a, b) => placeOf(a) - placeOf(b));
};

export interface TopicMoves {
  /** Of all its pairs: those without a price count as unmoved. */
  average: number;
  risen: number;
  fallen: number;
}

/** How a topic's pairs have moved; nothing while no price is known. One that stands still has not fallen. */
export const movesOf = (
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

/** Figures that change more often can't be read. */
const readableGap = 2000;

/** How each topic has moved in a day, by its key. */
export const useMemeTopicStats = (topics: readonly MemeTopic[], isActive: boolean) => {
  const symbols = [...new Set(topics.flatMap((topic) => topic.symbols))];
  const tickers = useTickerBatch({ symbols, isActive, interval: readableGap });
  return new Map(topics.map((topic) => [topic.key, movesOf(topic.symbols, tickers)]));
};
