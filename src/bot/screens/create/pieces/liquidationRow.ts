import { $st } from '@/base/texts/translate';
import type { Figure } from '../../pieces/Figures';

/** At which price a new bot would lose what was put in. */
export const liquidationRow = (value: Figure['value'], isLoading?: boolean): Figure => ({
  title: $st('futures_grid_liquidation'),
  value,
  explanation: $st('running_liquidation_text'),
  isLoading,
});
