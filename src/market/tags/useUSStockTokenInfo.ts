import { useEffect } from 'react';
import { getSymbolShortNameCoin } from './getSymbolShortNameCoin';
import {
  refreshUSStockTokenInfo,
  type TradeInfo,
  type USStockToken,
  useKnownUSStockTokenInfo,
} from './usStockTokenInfo';

/** What the exchange tells of its US-stock tokens, asked for while active. */
export const useUSStockTokenInfo = ({ isActive }: { isActive: boolean }) => {
  useEffect(() => {
    if (isActive) refreshUSStockTokenInfo();
  }, [isActive]);
  return { state: useKnownUSStockTokenInfo() };
};

/** A token in one language. */
export interface LocalUSStockToken {
  coin: string;
  /** Of the stock behind it. */
  short_name: string;
  trade_info?: TradeInfo;
  [further: string]: unknown;
}

/** Whether a field holds a text for each language. */
const isUSStocksTokenInfoProtectedKey = (key: string) =>
  ['short_name', 'full_name', 'description'].includes(key);

const localize = (
  { coin, short_name, trade_info, ...further }: USStockToken,
  locale: string,
): LocalUSStockToken => {
  const textOf = (value: unknown) => {
    const texts = new Map(Object.entries(value ?? {}));
    return String(texts.get(locale) ?? texts.get('en') ?? '');
  };
  const fields = Object.entries(further).map(([key, value]) => [
    key,
    isUSStocksTokenInfoProtectedKey(key) ? textOf(value) : value,
  ]);
  return { ...Object.fromEntries(fields), coin, short_name: textOf(short_name), trade_info };
};

interface Question {
  locale: string;
  /** Keys of pairs. The list then holds a token, or null, for each. */
  symbols?: readonly string[];
  isActive?: boolean;
}

const answer = (
  { data, map, general }: ReturnType<typeof useKnownUSStockTokenInfo>,
  locale: string,
  symbols: readonly string[] = [],
) => {
  const tokens = data && map ? data.flatMap((coin) => map.get(coin) ?? []) : [];
  const all = tokens.map((token) => localize(token, locale));
  const tokenInfoMap = new Map(all.map((token) => [token.coin, token]));
  const tokenInfoList: readonly (LocalUSStockToken | null)[] = symbols.length
    ? symbols.map((key) => tokenInfoMap.get(getSymbolShortNameCoin(key)) ?? null)
    : all;
  return { tokenInfoList, tokenInfoMap, generalInfo: general };
};

/** The same in one language. */
export const useUSStockTokenInfoByLang = ({ locale, symbols, isActive = true }: Question) => {
  const { state } = useUSStockTokenInfo({ isActive });
  return answer(state, locale, symbols);
};
