import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { ExchangeSymbolData } from '@/market/catalogue/ExchangeSymbolData';

/** Coins that are paid for a coin, the least wanted first. Dollars, and whatever is not listed here, come before them. */
const quotes = ['BUSD', 'HUSD', 'USDC', 'BTC', 'ETH', 'BNB'];
const weightOf = ({ quote }: ExchangeSymbol) => quotes.indexOf(quote) + 1 || Infinity;

type Pairs = ReadonlyMap<string, ExchangeSymbol>;
const known = new WeakMap<ExchangeSymbolData, Pairs>();

/** The best pair of each coin, by the name that users know. */
export const pairsByCoin = (data: ExchangeSymbolData): Pairs => {
  const earlier = known.get(data);
  if (earlier) return earlier;
  const pairs = new Map<string, ExchangeSymbol>();
  for (const symbol of data.allSymbols) {
    const best = pairs.get(symbol.baseDisplay);
    if (!best || weightOf(symbol) > weightOf(best)) pairs.set(symbol.baseDisplay, symbol);
  }
  known.set(data, pairs);
  return pairs;
};

interface Part<Pair> {
  text: string;
  /** Where it begins. */
  at: number;
  /** Of the coin that it names. */
  pair?: Pair;
}

/** Coins are written in capitals: "one" is a word, and "ONE" a coin. */
const candidates = /(?<![\p{L}\p{N}])([A-Z][A-Z0-9]{1,9})(?![\p{L}\p{N}])/u;

/** A text, taken apart where it names coins. */
export const mentionsIn = <Pair>(text: string, pairs: ReadonlyMap<string, Pair>): Part<Pair>[] => {
  let end = 0;
  return text.split(candidates).map((part, index) => {
    const at = end;
    end += part.length;
    return { text: part, at, pair: index % 2 ? pairs.get(part) : undefined };
  });
};
