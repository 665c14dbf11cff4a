import { useState } from 'react';
import type { View } from 'react-native';
import { firstValueFrom, of } from 'rxjs';
import { useStr } from '@/base/texts/translate';
import { type CopyOffer, publish, type SavedCopyOffer } from '@/bot/change/publish/publishing';
import { postComment } from '@/bot/published/postComment';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { uploadPicture } from '@/community/posts/uploadPicture';
import { toastRejection } from '@/community/reactions/errorTexts';
import { toast } from '@/component/toast/toast';
import { pictureData } from '@/platform/picture/pictureData';
import { renderView } from '@/platform/picture/renderView';
import { layouts, type PosterLayoutName } from '@/share/layouts';

interface Draft {
  text: string;
  /** The displayed poster, which is posted as a picture. */
  poster: View;
  layoutName: PosterLayoutName;
  /** Terms for copies, as saved before and as edited in the form. */
  savedOffer: SavedCopyOffer;
  offer: CopyOffer;
}

/** Publishes a bot, so that other users can copy it, and then the post that announces it. */
export const usePosting = (bot: ExchangeOrder) => {
  const st = useStr();
  const [isBusy, setBusy] = useState(false);
  const [isSent, setSent] = useState(false);
  /** The bot has been published, even if its post then failed. */
  const [isPublished, setPublished] = useState(false);
  const post = async ({ text, poster, layoutName, savedOffer, offer }: Draft) => {
    const { share, isHidden, canCopyAfterClose } = offer;
    setBusy(true);
    try {
      const data = await pictureData(await renderView(poster, layouts[layoutName]));
      // The upload is most likely to fail, so it comes before the bot is published.
      const pictureUrl = await firstValueFrom(uploadPicture({ data }));
      // Without a success text, as the post has its own.
      const publishing = await publish(bot, { share, isHidden, canCopyAfterClose }, savedOffer, '');
      if (publishing.status !== 'accepted') return;
      setPublished(true);
      const pictures = of([pictureUrl]);
      const posting = await postComment({ id: bot.id, type: bot.orderType }, text.trim(), { pictures });
      if (posting.status !== 'accepted') return;
      toast(st('share_post_done'));
      setSent(true);
    } catch (error) {
      toastRejection(error);
    } finally {
      setBusy(false);
    }
  };
  return { post, isBusy, isSent, isPublishedWithoutPost: isPublished && !isBusy && !isSent };
};
