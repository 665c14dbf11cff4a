import { useStr } from '@/base/texts/translate';
import { isSet, problemOf } from '../../../exits/exit';
import { exitsOf } from '../../../exits/setOneClick';
import type { TPSLParams } from '../../../oneClick/TPSLParams';
import { type Opening, useGuardedOpening } from '../../../exits/useGuarded';
import type { CustomOrderSide } from '../../../terms/orders';

/** Says whether exits that were set before still fit: the price, the leverage and the side can have changed since. */
export const useExitProblem = (opening: Omit<Opening, 'side'>, exits: TPSLParams) => {
  const st = useStr();
  const guarded = {
    BUY: useGuardedOpening({ ...opening, side: 'BUY' }),
    SELL: useGuardedOpening({ ...opening, side: 'SELL' }),
  };
  return (side: CustomOrderSide): string | undefined =>
    exitsOf({ tp_sl_params_for_ui: exits }).some((exit) => isSet(exit) && problemOf(exit, guarded[side]))
      ? st('one_click_exits_off')
      : undefined;
};
