/*
 * Estimates a trade's fee as text: the traded value times the rate for the fee type, or a
 * placeholder while either is lacking.
 */
import { useNum } from '@/base/texts/numbers';
import { type FeeType, useKnownFeeRate } from '@/futures/pair/feeRates';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { getFuturesCoinPrecision } from '@/market/pair/getFuturesCoinPrecision';
import { fixedWidthFormat } from '@/network/number/moneyFormat';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** Returns a function that formats the fee of a trade with this value, rounded up. */
export const useFeeText = ({ symbol, quote, quoteDisplay }: ExchangeSymbol) => {
  const num = useNum();
  const rates = useKnownFeeRate(symbol);
  return (value: Numeric | undefined, feeType: FeeType): string => {
    // A missing value becomes NaN, which isn't greater than 0, so it gives `--` just as zero and
    // negative values do.
    const traded = new SafeDecimal(value ?? Number.NaN);
    if (!rates || !traded.greaterThan(0)) return `-- ${quoteDisplay}`;
    // For example, a value of 1000 at a rate of 0.0005 gives 0.5.
    const fee = traded.times(rates[feeType]);
    const format = fixedWidthFormat(fee, getFuturesCoinPrecision(quote));
    return `${num(fee, { ...format, rounding: 'ceil' })} ${quoteDisplay}`;
  };
};
