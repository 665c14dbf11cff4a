/*
 * Opens a sheet with two ways to share a published bot: as a poster or as a link. Both actions
 * pass on the same reference, and the bot's type decides the title.
 */
import ImagePlus from 'lucide-react-native/icons/image-plus';
import Link from 'lucide-react-native/icons/link';
import { $st } from '@/base/texts/translate';
import type { BotReference } from '@/bot/published/publishedBot';
import { sharePublishedBot } from '@/bot/share/sharePublishedBot';
import { showActions } from '@/component/sheet/showActions';
import { openPoster } from '@/share/openPoster';
import { shareTextsOf } from './settings/shareTexts';

/** Opens the ways to share a published bot. */
export const showPublishedShare = (bot: BotReference) =>
  showActions($st(shareTextsOf(bot.type).waysToShare), [
    {
      key: 'picture',
      title: $st('order_share_sheet_image_tips'),
      icon: ImagePlus,
      // The poster module is imported only when this action runs.
      run: () => openPoster(async () => (await import('./publishedPoster')).loadPublishedPoster(bot)),
    },
    { key: 'link', title: $st('bot_share_link'), icon: Link, run: () => sharePublishedBot(bot) },
  ]);
