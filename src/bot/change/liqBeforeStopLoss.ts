import { isLiquidatedBeforeStop, shownLiquidation } from '@/bot/futuresGrid/shownLiquidation';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import type { CheckInfo } from './useChangePreview';

/** Whether a change would have the grid liquidated before its stop-loss can end it. */
export const liqBeforeStopLoss = (grid: FuturesGridOrder, info?: CheckInfo): boolean =>
  info !== undefined &&
  isLiquidatedBeforeStop(
    grid,
    shownLiquidation(
      grid,
      info.estimate_liquidation_price_up_after,
      info.estimate_liquidation_price_down_after,
    ),
  );
