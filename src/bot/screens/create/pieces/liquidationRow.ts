import { $st } from '@/base/texts/translate';
import type { Param } from '@/component/row/ParamsList';

/** At which price a new bot would lose what was put in. */
export const liquidationRow = (value: Param['value'], isLoading?: boolean): Param => ({
  title: $st('futures_grid_liquidation'),
  value,
  explanation: $st('running_liquidation_text'),
  isLoading,
});
