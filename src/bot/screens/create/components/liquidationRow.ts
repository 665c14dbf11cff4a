import { $st } from '@/base/texts/translate';
import type { LabelledValue } from '@/component/row/ParamsList';

/** Liquidation price of a new bot. */
export const liquidationRow = (value: LabelledValue['value'], isLoading?: boolean): LabelledValue => ({
  title: $st('futures_grid_liquidation'),
  value,
  explanation: $st('running_liquidation_text'),
  isLoading,
});
