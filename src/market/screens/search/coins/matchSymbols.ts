import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { getSymbolsCompareFn } from '@/market/screens/list/getSymbolsCompareFn';
import { SortMethod, SymbolSortKey } from '@/market/selection/sorting';
import { getSymbolShortNameCoin } from '@/market/tags/getSymbolShortNameCoin';
import { isUSStocksToken } from '@/market/tags/tagPredicates';
import type { LocalUSStockToken } from '@/market/tags/useUSStockTokenInfo';
import type { Ticker } from '@/market/ticker/Ticker';
import { displayCoinsOf } from '@/market/views/pair/displayCoinsOf';
import { isDemoSymbol } from './isDemoSymbol';

/** Names of stocks by the code of their token. */
export type TokenInfoMap = ReadonlyMap<string, Pick<LocalUSStockToken, 'short_name'>>;

/** Shorter texts are too ambiguous. */
const minQueryLength = 3;

/** Whether a text searches for US stock tokens in general: it is the start of one of their keywords. Expects upper case. */
export const isUsStockInput = (text: string, keywords: string): boolean =>
  text.length >= minQueryLength &&
  keywords
    .toUpperCase()
    .split(',')
    .some((keyword) => keyword.trim().startsWith(text));

/** Whether a word in the name of a token's stock starts with the text: "APPLE" finds AAPLX. Expects upper case. */
export const isReleativeToKeywords = (
  { symbol }: Pick<ExchangeSymbol, 'symbol'>,
  text: string,
  tokenInfoMap: TokenInfoMap,
): boolean => {
  const name = tokenInfoMap.get(getSymbolShortNameCoin(symbol))?.short_name.toUpperCase();
  return name !== undefined && ` ${name}`.includes(` ${text}`);
};

interface SearchData {
  /** Comma-separated keywords for US stock tokens. */
  keywords: string;
  tokenInfoMap: TokenInfoMap;
  tickerMap: ReadonlyMap<string, Ticker>;
  /** Full names of coins by code. */
  names: ReadonlyMap<string, string>;
}

const separators = /[\s/_-]+/;

/**
 * Finds pairs by a text. Pairs whose name starts with it, or that match it in another way, come first, sorted by volume. Pairs
 * that contain it follow, the earliest position first. "btc/u" and "btcusdt" include the quote coin. "bitcoin" is a full name.
 */
export const matchSymbols = (
  text: string,
  symbols: readonly ExchangeSymbol[],
  { keywords, tokenInfoMap, tickerMap, names }: SearchData,
): ExchangeSymbol[] => {
  const query = text.trim().toUpperCase();
  if (!query) return [];
  // A text that starts with a separator has an empty `coinText`, which matches all coins.
  const [coinText = '', quoteText = ''] = query.split(separators);
  const isStockSearch = isUsStockInput(query, keywords);
  const isFullNameMatching = (coin: string) =>
    query.length >= minQueryLength && names.get(coin)?.toUpperCase().startsWith(query);
  const isStockMatching = (symbol: ExchangeSymbol) =>
    (isStockSearch && isUSStocksToken(symbol)) || isReleativeToKeywords(symbol, query, tokenInfoMap);
  const bestMatches: ExchangeSymbol[] = [];
  const otherMatches: { symbol: ExchangeSymbol; index: number }[] = [];
  for (const symbol of symbols) {
    if (isDemoSymbol(symbol)) continue;
    const { coin, quote } = displayCoinsOf(symbol);
    // Position of the text in the coin. With a separator, as in "btc/u", the quote coin must match as well.
    const isQuoteMatching = quote.toUpperCase().startsWith(quoteText);
    const index = isQuoteMatching ? coin.toUpperCase().indexOf(coinText) : -1;
    // A text that is longer than the coin, such as "btcusdt", can continue with the quote coin.
    const isPairMatching = query.length > coin.length && `${coin}${quote}`.toUpperCase().startsWith(query);
    if (index === 0 || isPairMatching || isFullNameMatching(coin) || isStockMatching(symbol))
      bestMatches.push(symbol);
    else if (index > 0) otherMatches.push({ symbol, index });
  }
  const compare = getSymbolsCompareFn({
    sortKey: SymbolSortKey.vol,
    sortMethod: SortMethod.desc,
    tickerMap,
  });
  return [
    ...bestMatches.toSorted(compare),
    ...otherMatches.toSorted((a, b) => a.index - b.index).map(({ symbol }) => symbol),
  ];
};
