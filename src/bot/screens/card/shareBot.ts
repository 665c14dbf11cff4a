import { firstValueFrom } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { localeData } from '@/base/texts/localeData';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { showErrorToast, toast } from '@/component/toast/toast';
import { shareText } from '@/platform/shareText';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { getShareUriBySharedId, GridV4FuturesShareRatio } from '@/trade_api/sharing/sharedBots';

const addressOf = async ({ id, orderType }: ExchangeOrder): Promise<string> => {
  ProgressHud.show();
  try {
    const { shared_id: sharedId } = await firstValueFrom(
      GridV4FuturesShareRatio.getOrderShareInfo(id, orderType),
    );
    return getShareUriBySharedId({ sharedId: String(sharedId), orderType, locale: localeData.read().locale });
  } finally {
    ProgressHud.dismiss();
  }
};

/** Hands the public address of a bot to the phone's other apps. */
export const shareBot = async (bot: ExchangeOrder) => {
  try {
    const { isCopied } = await shareText(await addressOf(bot));
    if (isCopied) toast($st('bot_share_copied'));
  } catch (error) {
    showErrorToast(error);
  }
};
