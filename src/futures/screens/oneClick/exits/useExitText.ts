/*
 * Gives a function that words one exit for a given pair and coin: the setting is read first, and
 * the exit's mode then picks between a percentage, an amount of the coin and a price.
 */
import { useTranslators } from '@/base/texts/numbers';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { settingOf, type TPOrSLParams } from '../../../oneClick/TPSLParams';

/** Words a take-profit or a stop-loss in the way in which it was set; "--" for none. */
export const useExitText = ({ precision }: Pick<ExchangeSymbol, 'precision'>, coin: string) => {
  const { $st, $num } = useTranslators();
  const share = (part: string) => $num(part, { style: 'percent', precision: 2, sign: 'always' });
  return (side?: TPOrSLParams): string => {
    const value = settingOf(side);
    if (value === undefined) return '--';
    if (side?.mode === 'simple_rate') return share(value);
    if (side?.mode === 'simple_amount') return `${$num(value, { sign: 'always' })} ${coin}`;
    if (side?.mode === 'simple_price') return $num(value, { precision, subscriptZeros: true });
    // Modes not named above end here and are worded as trailing, with the turn as an unsigned
    // percentage.
    return $st('one_click_trailing', { turn: $num(value, { style: 'percent', precision: 2 }) });
  };
};
