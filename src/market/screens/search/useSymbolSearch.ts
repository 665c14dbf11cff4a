import { useLocale, useStr } from '@/base/texts/translate';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useUSStockTokenInfoByLang } from '@/market/tags/useUSStockTokenInfo';
import { useQuery } from '@/network/query/useQuery';
import { coinNames } from './coins/coinNames';
import { matchSymbols } from './coins/matchSymbols';
import { useTickerSnapshot } from './coins/useTickerSnapshot';

const noNames: ReadonlyMap<string, string> = new Map();

/** The pairs of a list that the text means, worked out with each letter. */
export const useSymbolSearch = (text: string, symbols: readonly ExchangeSymbol[]) => {
  const st = useStr();
  const { tokenInfoMap } = useUSStockTokenInfoByLang({ locale: useLocale() });
  const tickerMap = useTickerSnapshot({ symbols });
  const { data: names = noNames } = useQuery(coinNames);
  const keywords = st('us_stock_token_keywords');
  return { results: matchSymbols(text, symbols, { keywords, tokenInfoMap, tickerMap, names }), tokenInfoMap };
};
