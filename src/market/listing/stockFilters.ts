import type { PlainMessageId } from '@/base/texts/translate';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { getSymbolShortNameCoin } from '@/market/tags/getSymbolShortNameCoin';
import type { LocalUSStockToken } from '@/market/tags/useUSStockTokenInfo';
import { USStocksTokenTradeMode } from '@/market/tags/usStockTokenInfo';

// Tokens of US stocks differ in their trading hours. Market lists offer a filter for them.

export const FilterConstants = {
  /** Shows all tokens. */
  ALL: 'us_stock_popup_all',
  /** Tokens that can be traded while the stock exchange is open. */
  US_STOCK_SEC: 'us_stock_sec',
} as const;

/** Filters by trading mode. Their ids are also the text ids of the options. Tokens with other modes belong to `US_STOCK_SEC`. */
const filterByMode = new Map<string | undefined, PlainMessageId>([
  [USStocksTokenTradeMode.SEVEN_DAYS_A_WEEK, 'us_stock_seven_days'],
  [USStocksTokenTradeMode.FIVE_DAYS_A_WEEK, 'us_stock_five_days'],
]);
const order: PlainMessageId[] = [...filterByMode.values(), FilterConstants.US_STOCK_SEC];

type Tokens = ReadonlyMap<string, Pick<LocalUSStockToken, 'trade_info'>>;

/** Undefined for pairs without a stock token. */
const filterOf = ({ symbol }: ExchangeSymbol, tokens: Tokens): PlainMessageId | undefined => {
  const token = tokens.get(getSymbolShortNameCoin(symbol));
  return token && (filterByMode.get(token.trade_info?.trade_mode) ?? FilterConstants.US_STOCK_SEC);
};

/** Returns the filters to offer beside `ALL`. Empty if all tokens belong to the same one. */
export const stockFiltersOf = (symbols: readonly ExchangeSymbol[], tokens: Tokens): PlainMessageId[] => {
  const found = new Set(symbols.map((symbol) => filterOf(symbol, tokens)));
  const filters = order.filter((filter) => found.has(filter));
  return filters.length > 1 ? filters : [];
};

/**
 * Returns the tokens that match a filter. Returns all of them for `ALL`, and if this list doesn't offer the filter, as the user has
 * selected it in another list.
 */
export const filterStocks = (
  symbols: readonly ExchangeSymbol[],
  filter: PlainMessageId,
  tokens: Tokens,
): readonly ExchangeSymbol[] =>
  stockFiltersOf(symbols, tokens).includes(filter)
    ? symbols.filter((symbol) => filterOf(symbol, tokens) === filter)
    : symbols;
