import { useExchangeRate } from '@/base/currency/exchangeRate';
import { useStn } from '@/base/texts/numbers';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/**
 * A profit in US dollars, in the user's currency and with its sign; "-" where there is none.
 *
 * @public
 */
export const useFinanceProfitDisplay = (value: Numeric | undefined, decimals = 2): string => {
  const { exchangeRate } = useExchangeRate();
  const stn = useStn();
  // A text "0" is a figure; the number 0 stands for none.
  if (!value) return '-';
  const profit = new SafeDecimal(value);
  return `${profit.isNegative() ? '' : '+'}${stn(profit.times(exchangeRate), decimals)}`;
};
