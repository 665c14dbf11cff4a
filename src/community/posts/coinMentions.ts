import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { ExchangeSymbolData } from '@/market/catalogue/ExchangeSymbolData';

/** Less preferred quote coins, starting with the least preferred. All other quote coins are preferred to them. */
const leastPreferredQuotes = ['BUSD', 'HUSD', 'USDC', 'BTC', 'ETH', 'BNB'];
const preferenceOf = ({ quote }: ExchangeSymbol) => {
  const index = leastPreferredQuotes.indexOf(quote);
  return index < 0 ? Infinity : index;
};

type Pairs = ReadonlyMap<string, ExchangeSymbol>;
const pairsByData = new WeakMap<ExchangeSymbolData, Pairs>();

/** The preferred pair of each coin, by the coin's displayed name. */
export const pairsByCoin = (data: ExchangeSymbolData): Pairs => {
  const cached = pairsByData.get(data);
  if (cached) return cached;
  const pairs = new Map<string, ExchangeSymbol>();
  for (const symbol of data.allSymbols) {
    const preferredPair = pairs.get(symbol.baseDisplay);
    if (!preferredPair || preferenceOf(symbol) > preferenceOf(preferredPair))
      pairs.set(symbol.baseDisplay, symbol);
  }
  pairsByData.set(data, pairs);
  return pairs;
};

interface TextPart<Pair> {
  text: string;
  /** Start index in the whole text. */
  at: number;
  /** Pair of the mentioned coin. */
  pair?: Pair;
}

/** Coins are written in capitals, as some are also words: "one" and "ONE". */
const candidates = /(?<![\p{L}\p{N}])([A-Z][A-Z0-9]{1,9})(?![\p{L}\p{N}])/u;

/** Splits a text at the coins that it mentions. */
export const splitAtMentions = <Pair>(text: string, pairs: ReadonlyMap<string, Pair>): TextPart<Pair>[] => {
  let end = 0;
  // `split` includes the matches of the group, at odd indexes.
  return text.split(candidates).map((part, index) => {
    const at = end;
    end += part.length;
    return { text: part, at, pair: index % 2 ? pairs.get(part) : undefined };
  });
};
