import { useStr } from '@/base/texts/translate';
import { type Exit, isExitSet } from '@/futures/exits/exit';
import { exitProblemOf } from '@/futures/exits/exitProblems';
import { type Opening, useOpeningPositionToExitFor } from '@/futures/exits/openingPositionToExit';
import type { CustomOrderSide } from '@/order/terms';

/**
 * Returns a function that checks the exits of a planned position again, as price, leverage or side can have changed since they
 * were entered. It returns an error message, or `undefined`.
 */
export const useExitProblem = (opening: Omit<Opening, 'side'>, exits: readonly Exit[]) => {
  const st = useStr();
  const positionToExitFor = useOpeningPositionToExitFor(opening);
  /** `at` is the entry price, if it differs from the one in the form. */
  return (side: CustomOrderSide, at?: string): string | undefined => {
    const positionToExit = positionToExitFor(side, at);
    return exits.some((exit) => isExitSet(exit) && exitProblemOf(exit, positionToExit))
      ? st('one_click_exits_off')
      : undefined;
  };
};
