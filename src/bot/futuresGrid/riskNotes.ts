import { $st } from '@/base/texts/translate';

/** Warnings before a futures bot starts whose liquidation price is unknown. */
export const riskNotes = ({ hasStopLoss }: { hasStopLoss: boolean }): string[] => [
  $st('futures_grid_risk'),
  ...(hasStopLoss ? [] : [$st('bot_grid_confirm_no_stop')]),
];
