import { firstValueFrom } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { reportOutcome } from '@/change/reportOutcome';
import { AlertOb } from '@/component/alert/AlertOb';
import { cancelTriggerOrder } from '@/futures/orders/triggerChanges';
import type { FutureTriggerOrder } from '@/futures/orders/triggerOrder';
import { GetAppPreferences, SetAppPreferences } from '@/order/choices/appPreferences';

/** Cancels an order once its user has said so. */
export const cancelAsked = async (
  cancel: () => Promise<unknown>,
  question: Pick<Parameters<typeof AlertOb>[0], 'content' | 'onEnough'>,
) => {
  const isYes = await firstValueFrom(
    AlertOb({
      title: $st('cancel_order_by_single_title'),
      cancelText: $st('cancel_order_keep'),
      okText: $st('cancel_order_yes'),
      ...question,
    }),
    { defaultValue: false },
  );
  if (isYes) await cancel();
};

/**
 * Takes a guard away from a position, whichever kind it is of: asks first, unless the user has switched that off. The futures
 * settings have the way back.
 */
export const cancelGuard = async (cancel: () => Promise<unknown>) => {
  if (!GetAppPreferences('cancelTPSL')) await cancel();
  else
    await cancelAsked(cancel, {
      content: $st('cancel_order_by_single_content'),
      onEnough: () => SetAppPreferences('cancelTPSL', false),
    });
};

export const cancelExit = (order: Pick<FutureTriggerOrder, 'trigger_id' | 'symbol'>) =>
  cancelGuard(() => cancelTriggerOrder(order, reportOutcome($st('cancel_order_by_single_success'))));
