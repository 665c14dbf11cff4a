import { useStr } from '@/base/texts/translate';
import { isSet, problemOf } from '../../../exits/exit';
import { exitsOfSides } from '../../../exits/setOneClick';
import type { TPSLParams } from '../../../oneClick/TPSLParams';
import { type Opening, useOpeningHolding } from '../../../exits/useHolding';
import type { CustomOrderSide } from '../../../terms/orders';

/** Says whether exits that were set before still fit: the price, the leverage and the side can have changed since. */
export const useExitProblem = (opening: Omit<Opening, 'side'>, exits: TPSLParams) => {
  const st = useStr();
  const holding = {
    BUY: useOpeningHolding({ ...opening, side: 'BUY' }),
    SELL: useOpeningHolding({ ...opening, side: 'SELL' }),
  };
  return (side: CustomOrderSide): string | undefined =>
    exitsOfSides(exits).some((exit) => isSet(exit) && problemOf(exit, holding[side]))
      ? st('one_click_exits_off')
      : undefined;
};
