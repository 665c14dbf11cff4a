import { $st } from '@/base/texts/translate';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/**
 * Error text if buying and selling at this profit (in percent) would lose money due to fees. `fee`: fraction per trade, empty
 * while loading. `share`: below 1 if some trades only earn this fraction of the profit.
 */
export const feesProblemText = (percent: Numeric, fee: Numeric, share: Numeric = 1): string | undefined => {
  if (fee === '') return $st('grid_error_no_fee');
  const rate = new SafeDecimal(fee);
  // Both trades pay the fee; the result is a percentage.
  const minPercent = rate.times(200).div(new SafeDecimal(1).minus(rate)).div(share);
  if (minPercent.lessThanOrEqualTo(percent)) return undefined;
  const min = `${minPercent.toDecimalPlaces(2, SafeDecimal.ROUND_CEIL).toFixed()}%`;
  return $st('bot_profit_below_fees', { min });
};
