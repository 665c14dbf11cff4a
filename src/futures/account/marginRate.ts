import { MultiIntermediaryEquity } from '@/futures/terms/funds';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { crossPositionsIn, type CustomAsset, isVirtualSymbol } from './customAsset';

export interface MarginRateInfo {
  /** The coin in which margin and equity are counted. */
  quote: string;
  totalMargin: string;
  /** How much of the equity must be left: at 1 the exchange closes positions. */
  marginRate: string;
}

type Account = Pick<CustomAsset, 'balanceMap' | 'positions' | 'quoteRisks'>;

/** How close the account's cross positions are to their end: for each coin, or for all coins together. */
export const getPositionMarginRate = (
  quotes: readonly string[],
  { balanceMap, positions, quoteRisks: [risk] }: Account,
): { rates: Partial<Record<string, string>>; rows: MarginRateInfo[] } => {
  if (risk?.assets_margin_mode === 'MULTI') {
    const equity = new SafeDecimal(risk.multi_mode_equity);
    // Without equity there is no rate, and an endless one could not be shown. One that isn't known is told as such.
    if (equity.lessThanOrEqualTo(0)) return { rates: {}, rows: [] };
    const marginRate = new SafeDecimal(risk.multi_maint_margin).div(equity).toFixed();
    const totalMargin = new SafeDecimal(risk.multi_maint_margin).toFixed();
    return {
      rates: Object.fromEntries(quotes.map((quote) => [quote, marginRate])),
      rows: [{ quote: MultiIntermediaryEquity, totalMargin, marginRate }],
    };
  }
  const marginIn = (quote: string) =>
    crossPositionsIn(positions, quote).reduce(
      (sum, { maint_margin }) => sum.plus(maint_margin),
      new SafeDecimal(0),
    );
  const rows = quotes
    .filter((quote) => !isVirtualSymbol(quote))
    .flatMap((quote) => {
      const balance = balanceMap[quote];
      // A coin that isn't told isn't held.
      if (!balance) return [];
      const equity = new SafeDecimal(balance.free).plus(balance.debts).plus(balance.unrealized_pnl);
      if (equity.lessThanOrEqualTo(0)) return [];
      const margin = marginIn(quote);
      return [{ quote, totalMargin: margin.toFixed(), marginRate: margin.div(equity).toFixed() }];
    })
    .toSorted((a, b) => (a.quote < b.quote ? -1 : 1));
  return { rates: Object.fromEntries(rows.map(({ quote, marginRate }) => [quote, marginRate])), rows };
};
