import { $st } from '@/base/texts/translate';
import { GridStopType } from '@/base/trade/orderTypes';
import { isPositive } from '@/bot/isPositive';
import type { HedgeGridOrder, HedgeSideRecord } from '@/bot/read/hedgeGridRecord';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { HedgeCheckInfo } from './hedgeTransfers';

/** Price of an active stop-loss. Undefined without one, or if it isn't a price. */
const stopOf = (side?: HedgeSideRecord) =>
  side?.isRunning && side.loss_stop_type === GridStopType.price && side.stop > 0 ? side.stop : undefined;

/**
 * A hedge bot runs two grids at once: one profits from rising prices (long), the other from falling ones (short). Returns a
 * warning if one of them would be liquidated before reaching its stop-loss. `info` estimates the liquidation prices after a
 * transfer of margin or profit; 0 means that a grid can't be liquidated. `txt` is empty without a warning.
 */
export const stopLossWarning = (
  { long, short }: Pick<HedgeGridOrder, 'long' | 'short'>,
  info?: HedgeCheckInfo,
) => {
  const [longLiquidation, shortLiquidation] = [
    info?.long_estimate_liquidation_price_after,
    info?.short_estimate_liquidation_price_after,
  ];
  const [longStop, shortStop] = [stopOf(long), stopOf(short)];
  const isLongStopTooLow =
    longStop !== undefined &&
    isPositive(longLiquidation) &&
    new SafeDecimal(longStop).lessThanOrEqualTo(longLiquidation);
  const isShortStopTooHigh =
    shortStop !== undefined &&
    isPositive(shortLiquidation) &&
    new SafeDecimal(shortStop).greaterThanOrEqualTo(shortLiquidation);
  const textOf = () => {
    if (isLongStopTooLow && isShortStopTooHigh) return $st('hedge_grid_profit_transfer_sl_warn');
    if (isLongStopTooLow) return $st('hedge_grid_profit_transfer_long_sl_warn');
    return isShortStopTooHigh ? $st('hedge_grid_profit_transfer_short_sl_warn') : '';
  };
  return { txt: textOf(), showLongStopLoss: isLongStopTooLow, showShortStopLoss: isShortStopTooHigh };
};
