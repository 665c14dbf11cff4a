import { $st } from '@/base/texts/translate';
import { isPositive } from '@/bot/isPositive';
import type { HedgeGridOrder } from '@/bot/read/hedgeGridRecord';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

type Sides = Pick<HedgeGridOrder, 'long' | 'short'>;

/**
 * Warning if the upper or lower liquidation price (`up`, `down`) is inside the price range of a hedge, which spans its running
 * long and short grids. Empty otherwise.
 */
export const liquidationTip = ({ long, short }: Sides, up?: Numeric, down?: Numeric): string => {
  const runningSides = [long, short].filter((side) => side?.isRunning === true);
  const [top, bottom] = [
    Math.max(...runningSides.map((side) => side?.high ?? 0)),
    Math.min(...runningSides.map((side) => side?.low ?? Infinity)),
  ];
  const isInside = (price?: Numeric) =>
    isPositive(price) && new SafeDecimal(price).greaterThan(bottom) && new SafeDecimal(price).lessThan(top);
  if (!runningSides.length) return '';
  if (isInside(up)) return $st(isInside(down) ? 'hedge_grid_liquid_tips_in' : 'hedge_grid_liquid_tips_up');
  return isInside(down) ? $st('hedge_grid_liquid_tips_down') : '';
};
