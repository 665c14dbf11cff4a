import { MultiIntermediaryEquity } from '@/futures/terms/funds';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { crossPositionsIn, type CustomAsset, isVirtualSymbol } from './customAsset';

export interface MarginRateInfo {
  /** Coin of the margin and the equity: USDT for a whole account in multi-asset mode. */
  quote: string;
  /** Maintenance margin of the cross positions. */
  totalMargin: string;
  /** Maintenance margin divided by equity: at 1 the exchange liquidates positions. */
  marginRate: string;
}

type Account = Pick<CustomAsset, 'balanceMap' | 'positions' | 'quoteRisks'>;

/**
 * Margin rates of cross positions. `rates` are by coin, `rows` for display: one for each coin, or a single one for the whole
 * account in multi-asset mode. Demo money, and coins and accounts without equity, are omitted.
 */
export const getPositionMarginRate = (
  quotes: readonly string[],
  { balanceMap, positions, quoteRisks: [risk] }: Account,
): { rates: Partial<Record<string, string>>; rows: MarginRateInfo[] } => {
  // In multi-asset mode, the first entry has the values of the whole account.
  if (risk?.assets_margin_mode === 'MULTI') {
    const equity = new SafeDecimal(risk.multi_mode_equity);
    // Without equity the rate would be infinite. NaN passes, so that an unknown rate is displayed as such.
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
      // Coins with a balance of 0 can be missing.
      if (!balance) return [];
      // Debts are negative.
      const equity = new SafeDecimal(balance.free).plus(balance.debts).plus(balance.unrealized_pnl);
      if (equity.lessThanOrEqualTo(0)) return [];
      const margin = marginIn(quote);
      return [{ quote, totalMargin: margin.toFixed(), marginRate: margin.div(equity).toFixed() }];
    })
    .toSorted((a, b) => (a.quote < b.quote ? -1 : 1));
  return { rates: Object.fromEntries(rows.map(({ quote, marginRate }) => [quote, marginRate])), rows };
};
