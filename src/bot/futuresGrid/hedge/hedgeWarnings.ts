import { GridStopType } from '@/base/trade/orderTypes';
import { $st } from '@/base/texts/translate';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { HedgeGridOrder, HedgeGridSide } from '@/trade_api/orders/kinds/futuresGrids';
import { isPositive } from '../../isPositive';
import type { HedgeCheckInfo } from './hedgeTransfers';

type Sides = Pick<HedgeGridOrder, 'long' | 'short'>;

/** Whether a hedge would be liquidated while the price is still where it trades; empty where it wouldn't. */
export const liquidationTip = ({ long, short }: Sides, up?: Numeric, down?: Numeric): string => {
  const running = [long, short].filter((side) => side?.isRunning === true);
  const [top, bottom] = [
    Math.max(...running.map((side) => side?.high ?? 0)),
    Math.min(...running.map((side) => side?.low ?? Infinity)),
  ];
  const isInside = (price?: Numeric) =>
    isPositive(price) && new SafeDecimal(price).greaterThan(bottom) && new SafeDecimal(price).lessThan(top);
  if (!running.length) return '';
  if (isInside(up)) return $st(isInside(down) ? 'hedge_grid_liquid_tips_in' : 'hedge_grid_liquid_tips_up');
  return isInside(down) ? $st('hedge_grid_liquid_tips_down') : '';
};

const stopOf = (side?: HedgeGridSide) =>
  side?.isRunning && side.loss_stop_type === GridStopType.price && side.stop > 0 ? side.stop : undefined;

/** Whether a grid of the hedge would be liquidated before its stop-loss can end it. */
export const stopLossWarning = ({ long, short }: Sides, info?: HedgeCheckInfo) => {
  const [longEnd, shortEnd] = [
    info?.long_estimate_liquidation_price_after,
    info?.short_estimate_liquidation_price_after,
  ];
  const [longStop, shortStop] = [stopOf(long), stopOf(short)];
  const showLongStopLoss =
    longStop !== undefined && isPositive(longEnd) && new SafeDecimal(longStop).lessThanOrEqualTo(longEnd);
  const showShortStopLoss =
    shortStop !== undefined &&
    isPositive(shortEnd) &&
    new SafeDecimal(shortStop).greaterThanOrEqualTo(shortEnd);
  const textOf = () => {
    if (showLongStopLoss && showShortStopLoss) return $st('hedge_grid_profit_transfer_sl_warn');
    if (showLongStopLoss) return $st('hedge_grid_profit_transfer_long_sl_warn');
    return showShortStopLoss ? $st('hedge_grid_profit_transfer_short_sl_warn') : '';
  };
  return { txt: textOf(), showLongStopLoss, showShortStopLoss };
};
