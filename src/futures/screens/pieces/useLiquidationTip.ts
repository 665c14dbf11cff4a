/*
 * Returns the function that presents a sheet of fixed text, so callers run the hook while
 * rendering and call its result later.
 */
import { useStr } from '@/base/texts/translate';
import { useTooltipSheet } from '@/component/alert/sheetAlerts';

/** Explains what happens at the liquidation price. */
export const useLiquidationTip = () => {
  const st = useStr();
  return useTooltipSheet({
    title: st('future_grid_liquidation_price'),
    content: st('liq_price_tips'),
    conformText: st('got_it_title'),
    snapPoints: [280],
  }).present;
};
