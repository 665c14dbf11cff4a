import { useStr } from '@/base/texts/translate';
import { type Exit, isSet, problemOf } from '../../../exits/exit';
import { type Opening, useOpeningHolding } from '../../../exits/useHolding';
import type { CustomOrderSide } from '../../../terms/orders';

/** Says whether exits that were set before still fit: the price, the leverage and the side can have changed since. */
export const useExitProblem = (opening: Omit<Opening, 'side'>, exits: readonly Exit[]) => {
  const st = useStr();
  const holding = {
    BUY: useOpeningHolding({ ...opening, side: 'BUY' }),
    SELL: useOpeningHolding({ ...opening, side: 'SELL' }),
  };
  return (side: CustomOrderSide): string | undefined =>
    exits.some((exit) => isSet(exit) && problemOf(exit, holding[side]))
      ? st('one_click_exits_off')
      : undefined;
};
