import { useNum } from '@/base/texts/numbers';
import { getPnlPrecision } from '@/futures/account/pnlPrecision';
import { useKnownFeeRate } from '@/futures/pair/feeRates';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { getFuturesCoinPrecision } from '@/market/pair/getFuturesCoinPrecision';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** What trading a value costs, never told as less than it is. Nobody knows beforehand whether an order will wait: then it costs less. */
export const useFeeText = ({ symbol, quote, quoteDisplay }: ExchangeSymbol) => {
  const num = useNum();
  const rates = useKnownFeeRate(symbol);
  return (value: Numeric | undefined, mustWait = false): string => {
    const traded = new SafeDecimal(value ?? Number.NaN);
    if (!rates || !traded.greaterThan(0)) return `-- ${quoteDisplay}`;
    const fee = traded.times(mustWait ? rates.maker : rates.taker);
    const precision = getPnlPrecision(fee, getFuturesCoinPrecision(quote));
    return `${num(fee, { precision, rounding: 'ceil' })} ${quoteDisplay}`;
  };
};
