import { firstValueFrom } from 'rxjs';
import { $st } from '@/base/texts/translate';
import type { Theme } from '@/base/theme/theme';
import { AlertOb } from '@/component/alert/Alert';
import { tellEnd } from '@/component/change/tellEnd';
import { GetAppPreferences } from '@/trade_api/choices/appPreferences';
import { cancelTriggerOrder } from '../../exit/triggerChanges';
import type { FutureTriggerOrder } from '../../exit/triggerOrder';

/** Takes a guard away from a position: asks first, unless the user has switched that off. */
export const cancelExit = async (order: FutureTriggerOrder, theme: Theme) => {
  if (GetAppPreferences('cancelTPSL')) {
    const question = AlertOb({
      theme,
      title: $st('cancel_order_by_single_title'),
      content: $st('cancel_order_by_single_content'),
      cancelText: $st('cancel_order_keep'),
      okText: $st('cancel_order_yes'),
    });
    if (!(await firstValueFrom(question, { defaultValue: false }))) return;
  }
  await cancelTriggerOrder(order, tellEnd($st('cancel_order_by_single_success')));
};
