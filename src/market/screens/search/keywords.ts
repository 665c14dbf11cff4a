import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { getSymbolShortNameCoin } from '@/market/tags/getSymbolShortNameCoin';
import type { LocalUSStockToken } from '@/market/tags/useUSStockTokenInfo';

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
