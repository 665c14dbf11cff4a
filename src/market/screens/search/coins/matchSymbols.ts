import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { getSymbolsCompareFn } from '@/market/screens/list/getSymbolsCompareFn';
import { SortMethod, SymbolSortKey } from '@/market/selection/sorting';
import { getSymbolShortNameCoin } from '@/market/tags/getSymbolShortNameCoin';
import { isUSStocksToken } from '@/market/tags/tagPredicates';
import type { LocalUSStockToken } from '@/market/tags/useUSStockTokenInfo';
import type { Ticker } from '@/market/ticker/Ticker';
import { shownCoins } from '@/market/views/pair/shownCoins';
import { isDemoSymbol } from './isDemoSymbol';

/** By coin. */
export type TokenInfoMap = ReadonlyMap<string, Pick<LocalUSStockToken, 'short_name'>>;

/** The first letters of a word say too little. */
const fewestLetters = 3;

/** Whether a search is for US-stock tokens in general: its text begins one of the words that stand for them. */
export const isUsStockInput = (text: string, keywords: string): boolean =>
  text.length >= fewestLetters &&
  keywords
    .toUpperCase()
    .split(',')
    .some((keyword) => keyword.trim().startsWith(text));

/** Whether a pair is known by a word that begins so: AAPLX as "APPLE". */
export const isReleativeToKeywords = (
  { symbol }: Pick<ExchangeSymbol, 'symbol'>,
  text: string,
  tokenInfoMap: TokenInfoMap,
): boolean => {
  const name = tokenInfoMap.get(getSymbolShortNameCoin(symbol))?.short_name.toUpperCase();
  return name !== undefined && ` ${name}`.includes(` ${text}`);
};

interface Knowledge {
  /** The words that stand for US-stock tokens. */
  keywords: string;
  tokenInfoMap: TokenInfoMap;
  tickerMap: ReadonlyMap<string, Ticker>;
  /** The coins' full names, by code. */
  names: ReadonlyMap<string, string>;
}

const separators = /[\s/_-]+/;

/**
 * The pairs that a text means: those whose name begins with it, or that are known by it, the most traded first; then
 * those that contain it. "btc/u" and "btcusdt" ask for a quote coin too, and "bitcoin" is a coin's full name.
 */
export const matchSymbols = (
  text: string,
  symbols: readonly ExchangeSymbol[],
  { keywords, tokenInfoMap, tickerMap, names }: Knowledge,
): ExchangeSymbol[] => {
  const query = text.trim().toUpperCase();
  if (!query) return [];
  const [coinText = '', quoteText = ''] = query.split(separators);
  const asksForStocks = isUsStockInput(query, keywords);
  const best: ExchangeSymbol[] = [];
  const others: { symbol: ExchangeSymbol; place: number }[] = [];
  for (const symbol of symbols) {
    if (isDemoSymbol(symbol)) continue;
    const { coin, quote } = shownCoins(symbol);
    const isQuoted = quote.toUpperCase().startsWith(quoteText);
    const place = isQuoted ? coin.toUpperCase().indexOf(coinText) : -1;
    const isJoined = query.length > coin.length && `${coin}${quote}`.toUpperCase().startsWith(query);
    if (
      place === 0 ||
      isJoined ||
      (query.length > 2 && names.get(coin)?.toUpperCase().startsWith(query)) ||
      (asksForStocks && isUSStocksToken(symbol)) ||
      isReleativeToKeywords(symbol, query, tokenInfoMap)
    )
      best.push(symbol);
    else if (place > 0) others.push({ symbol, place });
  }
  const compare = getSymbolsCompareFn({
    sortKey: SymbolSortKey.vol,
    sortMethod: SortMethod.desc,
    tickerMap,
  });
  return [
    ...best.toSorted(compare),
    ...others.toSorted((a, b) => a.place - b.place).map(({ symbol }) => symbol),
  ];
};
