import { displayedLiquidation, isLiquidatedBeforeStop } from '@/bot/futuresGrid/displayedLiquidation';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import type { PreviewInfo } from './useChangePreview';

/** Whether a grid would be liquidated before reaching its stop-loss after a change. `info`: the preview; false without one. */
export const liqBeforeStopLoss = (grid: FuturesGridOrder, info?: PreviewInfo): boolean =>
  info !== undefined &&
  isLiquidatedBeforeStop(
    grid,
    displayedLiquidation(
      grid,
      info.estimate_liquidation_price_up_after,
      info.estimate_liquidation_price_down_after,
    ),
  );
