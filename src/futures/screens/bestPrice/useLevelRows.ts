import { useLocale, useStr } from '@/base/texts/translate';
import type { BookLevel } from '@/futures/terms/bookLevel';
import { localNumber } from '@/network/number/localNumber';
import { useTierText } from './useTierText';

/** Rows for the confirmation of an order that takes its price from the order book. None if the user has set the price. */
export const useLevelRows = () => {
  const st = useStr();
  const locale = useLocale();
  const tierText = useTierText();
  return (level?: BookLevel): [name: string, value: string][] => {
    if (!level) return [];
    const { tier, isChasing, farthest } = level;
    // The last price up to which the order follows its level.
    const limitText = farthest
      ? st('one_click_chase_to', { price: localNumber(farthest, locale) })
      : st('one_click_chase_any');
    const rows: [name: string, value: string][] = [[st('bbo_tier'), tierText(tier)]];
    return isChasing ? [...rows, [st('one_click_chase'), limitText]] : rows;
  };
};
