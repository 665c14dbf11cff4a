import { $st } from '@/base/texts/translate';
import type { Theme } from '@/base/theme/theme';
import { AlertOb } from '@/component/alert/Alert';
import { change } from '@/component/change/change';
import { toast } from '@/component/toast/toast';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { createTPSLOrders, type TPSLOrder } from '../../exit/createTPSLOrder';
import { tpslError } from '../../exit/checkExit';
import type { ExitMode } from '../../exit/TPSLUtils';
import { cancelTriggerOrder } from '../../exit/triggerChanges';
import type { FutureTriggerOrder } from '../../exit/triggerOrder';
import { readPosition } from '../../account/livePosition';

export const exitsInWork = (positionId: string) => `futures/exits/${positionId}`;

export interface ChosenExit {
  order: TPSLOrder;
  /** The one that is being changed. */
  replaced?: FutureTriggerOrder;
}

interface Options {
  positionId: string;
  exits: readonly ChosenExit[];
  /** Whether the stop-loss may come too late. */
  isNearLiquidation: boolean;
  theme: Theme;
}

/**
 * Sets what a position is closed by, and tells which sides are set now. What is changed stands anew before the old one
 * goes: no moment without a stop.
 */
export const setExits = ({ positionId, exits, isNearLiquidation, theme }: Options) =>
  change<readonly ChosenExit[], ExitMode[]>({
    thing: exitsInWork(positionId),
    what: 'set',
    choice: exits,
    steps: async (chosen, { ask }) => {
      if (isNearLiquidation)
        await ask(
          AlertOb({
            theme,
            title: $st('futures_sl_liquid_price_warning_title'),
            content: $st('futures_sl_liquid_price_warning_content'),
            cancelText: $st('futures_sl_liquid_price_warning_cancel'),
            okText: $st('futures_sl_liquid_price_warning_continue'),
          }),
        );
      const held = await readPosition(positionId);
      if (!held) throw { code: 'POSITION_CLOSED', message: $st('position_gone') };
      const most = new SafeDecimal(held.positionQuantity).abs();
      if (chosen.some(({ order }) => most.lessThan(order.amount ?? 0)))
        throw tpslError('CLOSE_QTY_TOO_HIGH', { data: { price: most.toFixed() } });
      const ends = await createTPSLOrders(chosen.map(({ order }) => order));
      await Promise.all(
        chosen.map(async ({ replaced }, i) => {
          if (replaced && ends[i]?.end === 'accepted') await cancelTriggerOrder(replaced);
        }),
      );
      const done = chosen.filter((_, i) => ends[i]?.end === 'accepted').map(({ order }) => order.mode);
      if (done.length === chosen.length) toast($st('exits_done'));
      return done;
    },
  });
