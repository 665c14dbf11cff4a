import { firstValueFrom } from 'rxjs';
import { $st } from '@/base/texts/translate';
import type { Theme } from '@/base/theme/theme';
import { alertWith, ask } from '@/component/alert/ask';
import { inDialog } from '@/component/alert/places';
import { tellEnd } from '@/component/change/tellEnd';
import { TickOnce } from '@/component/choice/TickOnce';
import { GetAppPreferences, SetAppPreferences } from '@/trade_api/choices/appPreferences';
import { cancelTriggerOrder } from '../../orders/triggerChanges';
import type { FutureTriggerOrder } from '../../orders/triggerOrder';

/** Who ticks the box and says yes is not asked again; the futures settings have the way back. */
const askFirst = async (theme: Theme, content: string): Promise<boolean> => {
  let isEnough = false;
  const question = {
    theme,
    title: $st('cancel_order_by_single_title'),
    content,
    children: (
      <TickOnce
        label={$st('dont_show_dialog')}
        onChange={(isChecked) => {
          isEnough = isChecked;
        }}
      />
    ),
  };
  const answers = [
    { name: $st('cancel_order_keep'), answer: false },
    { name: $st('cancel_order_yes'), answer: true },
  ];
  const isYes = await firstValueFrom(ask(inDialog, alertWith(question, answers), { ifLeft: false }), {
    defaultValue: false,
  });
  if (isYes && isEnough) SetAppPreferences('cancelTPSL', false);
  return isYes;
};

/** Takes a guard away from a position, whichever kind it is of: asks first, unless the user has switched that off. */
export const cancelGuard = async (
  cancel: () => Promise<unknown>,
  theme: Theme,
  content = $st('cancel_order_by_single_content'),
) => {
  if (!GetAppPreferences('cancelTPSL')) await cancel();
  else if (await askFirst(theme, content)) await cancel();
};

export const cancelExit = (order: Pick<FutureTriggerOrder, 'trigger_id' | 'symbol'>, theme: Theme) =>
  cancelGuard(() => cancelTriggerOrder(order, tellEnd($st('cancel_order_by_single_success'))), theme);
