/*
 * Builds the margin mode text that open and ended positions show as a tag on their posters.
 */
import { $st } from '@/base/texts/translate';
import { leverageText } from '@/futures/account/leverageText';

/** "Cross 10x" */
export const modeText = ({
  isolated_mode,
  leverage,
}: {
  isolated_mode: string;
  leverage?: string;
}): string => {
  const mode = $st(isolated_mode === 'CROSS' ? 'future_trade_cross_short' : 'future_trade_isolated_short');
  // A missing leverage becomes NaN, which fails the comparison and leaves the mode alone.
  return Number(leverage) > 0 ? `${mode} ${leverageText(leverage)}` : mode;
};
