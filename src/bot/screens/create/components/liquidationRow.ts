import { $st } from '@/base/texts/translate';
import type { Param } from '@/component/row/ParamsList';

/** Liquidation price of a new bot. */
export const liquidationRow = (value: Param['value'], isLoading?: boolean): Param => ({
  title: $st('futures_grid_liquidation'),
  value,
  explanation: $st('running_liquidation_text'),
  isLoading,
});
