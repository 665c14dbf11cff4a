import { useStr } from '@/base/texts/translate';
import { type Exit, isSet, problemOf } from '@/futures/exits/exit';
import { type Opening, useOpeningHoldings } from '@/futures/exits/useHolding';
import type { CustomOrderSide } from '@/order/terms';

/** Says whether exits that were set before still fit: the price, the leverage and the side can have changed since. */
export const useExitProblem = (opening: Omit<Opening, 'side'>, exits: readonly Exit[]) => {
  const st = useStr();
  const holdingOf = useOpeningHoldings(opening);
  /** `at`: at which the position opens, where that is not the price of the form. */
  return (side: CustomOrderSide, at?: string): string | undefined => {
    const holding = holdingOf(side, at);
    return exits.some((exit) => isSet(exit) && problemOf(exit, holding))
      ? st('one_click_exits_off')
      : undefined;
  };
};
