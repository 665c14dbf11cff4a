/*
 * Turns the formatted stops of a futures grid into texts for display, with a translated "not set"
 * and a false flag for a stop that has none.
 */
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { GFOrderField } from '@/bot/futuresGrid/fieldTexts';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';

/** Formatted take-profit and stop-loss of a futures grid. */
export const useStopTexts = (exchangeOrder: ExchangeOrder) => {
  const st = useStr();
  const num = useNum();
  const { takeProfit, stopLoss } = GFOrderField.getTPOrSLDisplayInfo({ exchangeOrder, $num: num });
  // The dashes are the formatter's placeholder for a missing stop.
  const hasTakeProfit = takeProfit !== '--';
  const hasStopLoss = stopLoss !== '--';
  return {
    tp: hasTakeProfit ? takeProfit : st('not_set'),
    sl: hasStopLoss ? stopLoss : st('not_set'),
    hasTakeProfit,
    hasStopLoss,
  };
};
