/*
 * Returns a formatter that words a bot's setting by the unit of its field.
 */
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { Field } from '../../dual/strategies/fields';
import { useDualWords } from './useDualWords';

/** How something that a bot was told is shown: "66,000 USDT", "8%", "7 days". */
export const useFieldText = (currency: string) => {
  const { $st, $num, nameOf } = useDualWords();
  return ({ unit }: Field, value: string) => {
    if (unit === 'days') return $st('dual_days_long', { number: Number(value) });
    if (unit === 'price') return $num(value, { coin: nameOf(currency) });
    // Any other unit counts as percent: "8" becomes 0.08, which the percent style shows as 8%.
    return $num(new SafeDecimal(value).div(100), { style: 'percent', precision: 2 });
  };
};
