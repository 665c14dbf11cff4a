import type { ComponentProps } from 'react';
import { VolatileText } from '@/component/text/VolatileText';

/** Profit in the color of a gain or a loss. Unlike in `VolatileText`, 0 gets a neutral color. */
export const ColoredProfit = ({ value, ...text }: ComponentProps<typeof VolatileText>) => (
  <VolatileText {...text} value={Number(value) || Number.NaN} />
);
