import { $st } from '@/base/texts/translate';
import type { LiquidationPrice } from './liquidationPrice';

/** Warnings before a futures grid starts. `liquidation`: a price for each direction that the grid trades; empty while unknown. */
export const riskNotes = (liquidation: readonly LiquidationPrice[], hasStopLoss: boolean): string[] => {
  const isSafe = liquidation.length > 0 && liquidation.every((price) => price === 'never');
  return [
    ...(isSafe ? [] : [$st('futures_grid_risk')]),
    ...(hasStopLoss ? [] : [$st('bot_grid_confirm_no_stop')]),
  ];
};
