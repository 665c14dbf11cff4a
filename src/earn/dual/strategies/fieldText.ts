/*
 * Turns a bot parameter, kept as typed, into display text in the format of its unit.
 */
import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { coinName } from '@/market/pair/coinName';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { Field } from './fields';

const isSellTarget = ({ name }: Field) => name === 'sellPrice' || name === 'sellDistance';

/** Formats a bot parameter, such as "66,000 USDT", "8%" or "7 days". */
export const fieldText = (field: Field, input: string | undefined, currency: string): string => {
  // Only a missing or empty input counts as unset: "0" is a non-empty string and is formatted.
  if (!input) return $st(isSellTarget(field) ? 'dual_any_gain' : 'dual_no_limit');
  const value = new SafeDecimal(input);
  // The input is in percent, but the style expects a fraction: 8 becomes 0.08.
  if (field.unit === 'percent') return $num(value.div(100), { style: 'percent', precision: 2 });
  return field.unit === 'days'
    ? $st('common_time_days', { day: value.toNumber() })
    : $num(value, { precision: 8, coin: coinName(currency) });
};
