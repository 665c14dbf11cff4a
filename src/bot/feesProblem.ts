import { $st } from '@/base/texts/translate';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/**
 * Why coins that are bought and sold again with so many percent of profit would lose money; nothing where they earn some.
 * The fee is a fraction of each trade, and empty while it isn't known. `share`: how much of the profit the trades at the price
 * get, where that isn't all.
 */
export const feesProblem = (percent: Numeric, fee: Numeric, share: Numeric = 1): string | undefined => {
  if (fee === '') return $st('grid_error_no_fee');
  const rate = new SafeDecimal(fee);
  const least = rate.times(200).div(new SafeDecimal(1).minus(rate)).div(share);
  if (least.lessThanOrEqualTo(percent)) return undefined;
  const min = `${least.toDecimalPlaces(2, SafeDecimal.ROUND_CEIL).toFixed()}%`;
  return $st('bot_profit_below_fees', { min });
};
