/*
 * Binds `exitText` to the user's language and number format and to one pair, so that components
 * can describe an exit, or a missing one, with a single argument.
 */
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import type { Exit } from '@/futures/exits/exit';
import { exitText } from '@/futures/exits/exitText';
import type { PositionToExit } from '@/futures/exits/PositionToExit';

/** Describes exits of a pair: see `exitText`. */
export const useExitText = ({ precision }: Pick<PositionToExit['symbol'], 'precision'>, coin: string) => {
  const st = useStr();
  const num = useNum();
  return (exit: Exit | undefined): string => exitText(exit, { st, num, precision, coin });
};
