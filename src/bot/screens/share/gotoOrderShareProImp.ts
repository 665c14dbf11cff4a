import HandCoins from 'lucide-react-native/icons/hand-coins';
import ImagePlus from 'lucide-react-native/icons/image-plus';
import Link from 'lucide-react-native/icons/link';
import { firstValueFrom } from 'rxjs';
import { localeData } from '@/base/texts/localeData';
import { $st } from '@/base/texts/translate';
import { canBeCopied, supportsPublishing } from '@/bot/change/publish/copyRules';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { GridV4FuturesShareRatio } from '@/bot/share/shareRequests';
import { getShareUriBySharedId } from '@/bot/share/shareUri';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { showActions } from '@/component/sheet/showActions';
import { shareOrCopy } from '@/component/toast/shareOrCopy';
import { malformedReplyError } from '@/network/request/reply';
import { openPoster } from '@/share/openPoster';
import { openShareSettings } from './settings/openShareSettings';
import { shareTextsOf } from './settings/shareTexts';

const addressOf = async ({ id, orderType }: ExchangeOrder): Promise<string> => {
  ProgressHud.show();
  try {
    // Despite its name, the request is for bots of any type.
    const { shared_id: sharedId } = await firstValueFrom(
      GridV4FuturesShareRatio.getOrderShareInfo(id, orderType),
    );
    // The link would be invalid without the id.
    if (!sharedId) throw malformedReplyError(undefined);
    return getShareUriBySharedId({ sharedId, orderType, locale: localeData.read().locale });
  } finally {
    ProgressHud.dismiss();
  }
};

export const showBotPoster = (bot: ExchangeOrder) =>
  openPoster(async () => (await import('./loadBotPoster')).loadBotPoster(bot));

/** Opens the ways to share a bot. Closed bots can only be shared as a picture. */
export const gotoOrderShareProImp = (bot: ExchangeOrder) => {
  if (!bot.isRunning) {
    showBotPoster(bot);
    return;
  }
  showActions($st(shareTextsOf(bot.orderType).waysToShare), [
    {
      key: 'picture',
      title: $st('order_share_sheet_image_tips'),
      icon: ImagePlus,
      run: () => showBotPoster(bot),
    },
    {
      key: 'link',
      title: $st('bot_share_link'),
      icon: Link,
      run: () => void shareOrCopy(addressOf(bot)),
    },
    // Futures grids can't be published, but their owner can set a profit share for those who copy them by link.
    ...(bot.isRunning && canBeCopied(bot)
      ? [
          {
            key: 'publish',
            title: $st(supportsPublishing(bot) ? 'share_for_get_money' : 'grid_futures_share_ratio'),
            icon: HandCoins,
            run: () => openShareSettings(bot),
          },
        ]
      : []),
  ]);
};
