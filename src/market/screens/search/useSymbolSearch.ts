import { map } from 'rxjs';
import { useLocale, useStr } from '@/base/texts/translate';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useTickerSnapshot } from '@/market/screens/list/useTickerSnapshot';
import { useUSStockTokenInfoByLang } from '@/market/tags/useUSStockTokenInfo';
import { toRecordOrEmpty } from '@/network/answer/fields';
import { day } from '@/network/clock/spans';
import type { ServerQuery } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { Network } from '@/network/request/Network';
import { hosts } from '@/network/request/requests';
import { matchSymbols } from './coins/matchSymbols';

/** Full names of all coins by code, such as "Bitcoin" for BTC. */
const coinNames: ServerQuery<ReadonlyMap<string, string>> = {
  key: ['coinNames'],
  queryFn: () =>
    Network.post({
      url: `${hosts().quotation}/symbol/full_name`,
      // An empty list requests all coins.
      data: { symbols: [] },
    }).pipe(
      map(
        (names) =>
          new Map(Object.entries(toRecordOrEmpty(names)).map(([coin, name]) => [coin, String(name)])),
      ),
    ),
  staleTime: day,
};

const noNames: ReadonlyMap<string, string> = new Map();

/** Finds the pairs of a list that match a text. `tokenInfoMap` has the names of stocks, for the rows of the results. */
export const useSymbolSearch = (text: string, symbols: readonly ExchangeSymbol[]) => {
  const st = useStr();
  const { tokenInfoMap } = useUSStockTokenInfoByLang({ locale: useLocale() });
  // The best matches are sorted by trading volume.
  const tickerMap = useTickerSnapshot({ symbols });
  const { data: names = noNames } = useQuery(coinNames);
  // Search words that match all stock tokens, such as "stocks".
  const keywords = st('us_stock_token_keywords');
  return { results: matchSymbols(text, symbols, { keywords, tokenInfoMap, tickerMap, names }), tokenInfoMap };
};
