/*
 * Requests the shared id of a bot, builds its public address for the current language and passes
 * the pending promise on, so a failed request reaches `shareOrCopy` as a rejection.
 */
import { firstValueFrom } from 'rxjs';
import { localeData } from '@/base/texts/localeData';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { shareOrCopy } from '@/component/toast/shareOrCopy';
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
    // Also runs after a failure, which would otherwise leave the progress display open.
    ProgressHud.dismiss();
  }
};

/** Hands the public address of a bot to the phone's other apps. */
export const shareBot = (bot: ExchangeOrder) => shareOrCopy(addressOf(bot));
