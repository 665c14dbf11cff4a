import { useNum } from '@/base/texts/numbers';
import { useTheme } from '@/base/theme/styles';
import { returnFormat } from '@/network/number/moneyFormat';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';

interface Holding {
  curPrice?: Numeric;
  costPrice?: Numeric;
  totalAmount?: Numeric;
  /** Currency of both prices, and so of the profit. */
  quote: string;
}

/**
 * Profit of a coin since its purchase, formatted; "--" if a price is missing or unchanged. `factor` multiplies only the profit, not
 * the return. At present, all callers omit it.
 */
export const useSpotProfitInfo = (
  { curPrice, costPrice, totalAmount, quote }: Holding,
  factor: Numeric = 1,
) => {
  const num = useNum();
  const theme = useTheme();
  const change = new SafeDecimal(orNaN(curPrice)).minus(orNaN(costPrice));
  const profitDecimal = change.times(orNaN(totalAmount)).times(factor);
  // A cost of "0" is known: only an empty one is missing.
  if (!curPrice || !costPrice || change.isZero() || profitDecimal.isNaN())
    return { profitNumber: '--', profit: '--', ratio: '--%', color: theme.accent };
  const profitNumber = num(profitDecimal, { precision: 4 });
  return {
    profitNumber,
    profit: `${profitNumber} ${quote}`,
    profitDecimal,
    ratio: new SafeDecimal(costPrice).isZero() ? '--%' : num(change.dividedBy(costPrice), returnFormat),
    color: change.isPositive() ? theme.increase : theme.decrease,
  };
};
