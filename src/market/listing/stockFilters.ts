import type { PlainMessageId } from '@/base/texts/translate';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { getSymbolShortNameCoin } from '@/market/tags/getSymbolShortNameCoin';
import type { LocalUSStockToken } from '@/market/tags/useUSStockTokenInfo';
import { USStocksTokenTradeMode } from '@/market/tags/usStockTokenInfo';

export const FilterConstants = {
  /** No filter. */
  ALL: 'us_stock_popup_all',
  /** Tokens that trade while the stock exchange is open. */
  US_STOCK_SEC: 'us_stock_sec',
} as const;

/** By when they trade. The ids are also those of the options' texts. */
const byMode = new Map<string | undefined, PlainMessageId>([
  [USStocksTokenTradeMode.SEVEN_DAYS_A_WEEK, 'us_stock_seven_days'],
  [USStocksTokenTradeMode.FIVE_DAYS_A_WEEK, 'us_stock_five_days'],
]);
const order: PlainMessageId[] = [...byMode.values(), FilterConstants.US_STOCK_SEC];

type Tokens = ReadonlyMap<string, Pick<LocalUSStockToken, 'trade_info'>>;

const filterOf = ({ symbol }: ExchangeSymbol, tokens: Tokens): PlainMessageId | undefined => {
  const token = tokens.get(getSymbolShortNameCoin(symbol));
  return token && (byMode.get(token.trade_info?.trade_mode) ?? FilterConstants.US_STOCK_SEC);
};

/** The filters that tell some of the tokens from others; none where all are alike. */
export const stockFiltersOf = (symbols: readonly ExchangeSymbol[], tokens: Tokens): PlainMessageId[] => {
  const found = new Set(symbols.map((symbol) => filterOf(symbol, tokens)));
  const filters = order.filter((filter) => found.has(filter));
  return filters.length > 1 ? filters : [];
};

/** The tokens that a filter leaves; all of them where the list does not offer it. */
export const filterStocks = (
  symbols: readonly ExchangeSymbol[],
  filter: PlainMessageId,
  tokens: Tokens,
): readonly ExchangeSymbol[] =>
  stockFiltersOf(symbols, tokens).includes(filter)
    ? symbols.filter((symbol) => filterOf(symbol, tokens) === filter)
    : symbols;
