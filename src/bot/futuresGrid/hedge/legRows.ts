/*
 * Turns one grid of a hedge that is yet to be created into labelled rows for its confirm sheet.
 * The fee rate of the pair is needed for the profit per grid, so no rows appear before it is
 * known.
 */
import { useTranslators } from '@/base/texts/numbers';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { GRID_TYPE } from '@/trade_api/botTerms';
import { GridTradingCalcProfitPerGrid, profitPerGridText } from '../../grid/profitPerGrid';
import { useFeeRate } from '../../grid/questions';

interface Leg {
  grid_type?: string;
  top?: string;
  bottom?: string;
  row?: number;
  quote_investment: string;
  leverage: string | number;
}

export interface LegRow {
  label: string;
  value: string;
  type?: 'liquidPrice';
}

/**
 * These defaults match those in `useTrendOrderForUI`. Change both together, or the profit would be
 * calculated for another grid than the rows show.
 */
const earnedBy = ({ grid_type = GRID_TYPE.arithmetic, top = '0', bottom = '0', row = 0 }: Leg, fee: string) =>
  profitPerGridText(GridTradingCalcProfitPerGrid({ top, bottom, count: row, gridType: grid_type }, fee));

/** One grid of a new hedge, as its confirm sheet tells it; nothing until the fees are known. */
export const useTrendOrderForUI = (
  leg: Leg | undefined,
  liquidPrice: string | undefined,
  symbol: ExchangeSymbol,
): LegRow[] | undefined => {
  const { $st, $num } = useTranslators();
  const fee = useFeeRate(symbol);
  // Returns only after both hooks have run, since their order must be the same in each render. A
  // fee of "0" is a non-empty string and counts as known.
  if (!leg || !fee) return undefined;
  const { grid_type: gridType = GRID_TYPE.arithmetic, top = '0', bottom = '0', row: count = 0 } = leg;
  const price = (value: string) => $num(value, { precision: symbol.precision });
  const spacing = $st(gridType === GRID_TYPE.arithmetic ? 'grid_arithmetic_short' : 'grid_geometric_short');
  // `liquidPrice` is shown as given, without formatting. If it is undefined or empty, its row is
  // left out.
  return [
    {
      label: $st('trade_pair'),
      value: `${symbol.baseDisplay}${symbol.quoteDisplay} ${$st('futures_perpetual_short')}`,
    },
    { label: $st('grid_pro_price_interval'), value: `${price(bottom)}-${price(top)}` },
    { label: $st('gird_row_count'), value: `${count} ${spacing}` },
    { label: $st('trade_profit_per_grid_no_fee_br'), value: earnedBy(leg, fee) },
    { label: $st('grid_invest_pro'), value: `${leg.quote_investment} (${leg.leverage}x)` },
    ...(liquidPrice
      ? [{ label: $st('est_liq_price'), value: liquidPrice, type: 'liquidPrice' } as const]
      : []),
  ];
};
