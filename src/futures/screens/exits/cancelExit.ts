import { firstValueFrom } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { tellEnd } from '@/change/tellEnd';
import { AlertOb } from '@/component/alert/AlertOb';
import { GetAppPreferences, SetAppPreferences } from '@/order/choices/appPreferences';
import { cancelTriggerOrder } from '@/futures/orders/triggerChanges';
import type { FutureTriggerOrder } from '@/futures/orders/triggerOrder';

/** Who ticks the box and says yes is not asked again; the futures settings have the way back. */
const askFirst = (content: string) =>
  firstValueFrom(
    AlertOb({
      title: $st('cancel_order_by_single_title'),
      content,
      cancelText: $st('cancel_order_keep'),
      okText: $st('cancel_order_yes'),
      onEnough: () => SetAppPreferences('cancelTPSL', false),
    }),
    { defaultValue: false },
  );

/** Takes a guard away from a position, whichever kind it is of: asks first, unless the user has switched that off. */
export const cancelGuard = async (
  cancel: () => Promise<unknown>,
  content = $st('cancel_order_by_single_content'),
) => {
  if (!GetAppPreferences('cancelTPSL')) await cancel();
  else if (await askFirst(content)) await cancel();
};

export const cancelExit = (order: Pick<FutureTriggerOrder, 'trigger_id' | 'symbol'>) =>
  cancelGuard(() => cancelTriggerOrder(order, tellEnd($st('cancel_order_by_single_success'))));
