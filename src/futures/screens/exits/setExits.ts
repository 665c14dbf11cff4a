import { $st } from '@/base/texts/translate';
import type { Theme } from '@/base/theme/theme';
import { AlertOb } from '@/component/alert/Alert';
import { change } from '@/component/change/change';
import { toast } from '@/component/toast/toast';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { tellOrder } from '@/trade_api/submit/tellOrder';
import { createTPSLOrders, type TPSLOrder } from '../../exit/createTPSLOrder';
import type { CustomFuturesOrder } from '../../exit/customOrders';
import { tpslError } from '../../exit/checkExit';
import type { ExitMode } from '../../exit/TPSLUtils';
import { cancelTriggerOrder } from '../../exit/triggerChanges';
import type { FutureTriggerOrder } from '../../exit/triggerOrder';
import { checkStillWaiting, readOpenOrder } from '../../exit/stillOpen';
import { readPosition } from '../../account/livePosition';

export const exitsInWork = (guardedId: string) => `futures/exits/${guardedId}`;

export interface ChosenExit {
  order: TPSLOrder;
  /** The one that is being changed. */
  replaced?: FutureTriggerOrder;
}

/** How much of a position there is to close. */
export const heldOf = async (positionId: string): Promise<SafeDecimal> => {
  const held = await readPosition(positionId);
  if (!held) throw { code: 'POSITION_CLOSED', message: $st('position_gone') };
  return new SafeDecimal(held.positionQuantity).abs();
};

/** How much an order will open. */
export const orderedIn = async (order: CustomFuturesOrder): Promise<SafeDecimal> =>
  new SafeDecimal((await readOpenOrder(order)).amount);

interface Options {
  /** Of the position, or of the order that will open one. */
  guardedId: string;
  /** How much there is to close now. Throws when it has gone. */
  most: () => Promise<SafeDecimal>;
  exits: readonly ChosenExit[];
  /** Whether the stop-loss may come too late. */
  isNearLiquidation: boolean;
  theme: Theme;
}

/**
 * Sets what a position is closed by, be it open or still to come, and tells which sides are set now. What is changed
 * stands anew before the old one goes: no moment without a stop.
 */
export const setExits = ({ guardedId, most, exits, isNearLiquidation, theme }: Options) =>
  change<readonly ChosenExit[], ExitMode[]>({
    thing: exitsInWork(guardedId),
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
      const held = await most();
      if (chosen.some(({ order }) => held.lessThan(order.amount ?? 0)))
        throw tpslError('CLOSE_QTY_TOO_HIGH', { data: { price: held.toFixed() } });
      // One that has fired has closed its part: a new one in its place would close as much again.
      await checkStillWaiting(chosen.flatMap(({ replaced }) => replaced ?? []));
      const ends = await createTPSLOrders(chosen.map(({ order }) => order));
      const set = chosen.filter((_, i) => ends[i]?.end === 'accepted');
      const cancels = await Promise.all(
        set.flatMap(({ replaced }) => (replaced ? cancelTriggerOrder(replaced, () => {}) : [])),
      );
      if (cancels.some(({ end }) => end !== 'accepted')) toast($st('exits_old_left'), 6000);
      else if (set.length === chosen.length) toast($st('exits_done'));
      return set.map(({ order }) => order.mode);
    },
    tell: tellOrder(),
  });
