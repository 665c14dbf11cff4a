import { $st } from '@/base/texts/translate';
import { showExplanation } from '@/component/alert/showExplanation';

/** Explains what happens at the liquidation price. */
export const explainLiquidation = () =>
  showExplanation({ title: $st('future_grid_liquidation_price'), content: $st('liq_price_tips') });
