import type { ComponentProps } from 'react';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';

/** Number field for a percentage. */
export const PercentField = (props: Omit<ComponentProps<typeof TradeInputV2>, 'precision' | 'suffix'>) => (
  <TradeInputV2 {...props} precision={2} suffix="%" />
);
