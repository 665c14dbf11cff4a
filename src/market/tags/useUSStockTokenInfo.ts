import { useEffect } from 'react';
import { getSymbolShortNameCoin } from './getSymbolShortNameCoin';
import {
  refreshUSStockTokenInfo,
  type TradeInfo,
  type USStockToken,
  useKnownUSStockTokenInfo,
} from './usStockTokenInfo';

/** Information about US stock tokens. Loads it while active. */
export const useUSStockTokenInfo = ({ isActive }: { isActive: boolean }) => {
  useEffect(() => {
    if (isActive) refreshUSStockTokenInfo();
  }, [isActive]);
  return { state: useKnownUSStockTokenInfo() };
};

/** A token with texts in one language. */
export interface LocalUSStockToken {
  coin: string;
  /** Name of the stock. */
  short_name: string;
  trade_info?: TradeInfo;
  [otherFields: string]: unknown;
}

/** Whether a field contains texts by language. */
const isLocalizedField = (key: string) => ['short_name', 'full_name', 'description'].includes(key);

const localize = (
  { coin, short_name, trade_info, ...otherFields }: USStockToken,
  locale: string,
): LocalUSStockToken => {
  const textOf = (value: unknown) => {
    const texts = new Map(Object.entries(value ?? {}));
    return String(texts.get(locale) ?? texts.get('en') ?? '');
  };
  const fields = Object.entries(otherFields).map(([key, value]) => [
    key,
    isLocalizedField(key) ? textOf(value) : value,
  ]);
  return { ...Object.fromEntries(fields), coin, short_name: textOf(short_name), trade_info };
};

interface Options {
  locale: string;
  /** Keys of pairs. `tokenInfoList` has a token or `null` for each of them. Without any, it has all tokens. */
  symbols?: readonly string[];
  isActive?: boolean;
}

/** `data`: coins in the server's order. `map`: tokens by coin. */
const localizeAll = (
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

/** Information about US stock tokens in one language. */
export const useUSStockTokenInfoByLang = ({ locale, symbols, isActive = true }: Options) => {
  const { state } = useUSStockTokenInfo({ isActive });
  return localizeAll(state, locale, symbols);
};
