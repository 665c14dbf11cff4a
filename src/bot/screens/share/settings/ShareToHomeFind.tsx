import { StackActions, useNavigation } from '@react-navigation/native';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { View } from 'react-native';
import { firstValueFrom, of } from 'rxjs';
import { AccountFormPage } from '@/account/views/AccountFormPage';
import { SignedInPage } from '@/account/views/SignedInPage';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { canBeCopiedAfterClose, supportsPublishing } from '@/bot/change/publish/copyRules';
import {
  type CopyOffer,
  copyOfferQuery,
  publish,
  type SavedCopyOffer,
  shareProblem,
} from '@/bot/change/publish/publishing';
import { parseBotAddress } from '@/bot/detail/botAddress';
import { useBotOrder } from '@/bot/live/botOrders';
import { useBotWithProfit } from '@/bot/live/botsWithProfit';
import { postComment } from '@/bot/published/postComment';
import { areSettingsHidden } from '@/bot/published/publishedBot';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { OwnBotLoader } from '@/bot/screens/detail/OwnBotLoader';
import { botPoster } from '@/bot/screens/share/botPoster';
import { loadBotPoster } from '@/bot/screens/share/loadBotPoster';
import { isInviteOnly } from '@/bot/share/sharedBot';
import { uploadPicture } from '@/community/posts/uploadPicture';
import { toastRejection } from '@/community/reactions/errorTexts';
import { sendingWarning } from '@/community/views/confirmLeave';
import { useConfirmLeave } from '@/community/views/useConfirmLeave';
import { VButton, VButtonType } from '@/component/button/VButton';
import { TextArea } from '@/component/form/TextArea';
import { HorizontalTips } from '@/component/layout/HorizontalTips';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { toast } from '@/component/toast/toast';
import { useQuery } from '@/network/query/useQuery';
import { pictureData } from '@/platform/picture/pictureData';
import { renderView } from '@/platform/picture/renderView';
import { layouts, type PosterLayoutName } from '@/share/layouts';
import { OfferFields } from './OfferFields';
import { PosterCarousel } from './PosterCarousel';

const maxTextLength = 1000;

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
const usePosting = (bot: ExchangeOrder) => {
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

const PostForm = ({ bot: initialBot }: { bot: ExchangeOrder }) => {
  const st = useStr();
  const navigation = useNavigation();
  const { id, orderType } = initialBot;
  const bot = useBotWithProfit(id) ?? initialBot;
  const { data: savedOffer, isLoading, error: loadError, refetch } = useQuery(copyOfferQuery(bot));
  const { data: needsInvitation } = useQuery(isInviteOnly({ id, type: orderType }));
  // Only its chart is used: the rest of the poster is created again, with the current profit and settings.
  const poster = useQuery({ key: ['posterOfBot', id], queryFn: () => loadBotPoster(bot) });
  const [edits, setEdits] = useState<Partial<CopyOffer>>({});
  const [text, setText] = useState('');
  const [layoutName, setLayoutName] = useState<PosterLayoutName>('PosterLayoutOrigin');
  const { post, isBusy, isSent, isPublishedWithoutPost } = usePosting(bot);
  const posterRef = useRef<View>(null);
  useConfirmLeave(text.trim() !== '' && !isSent, isBusy ? sendingWarning() : undefined);
  const showSent = useEffectEvent(() =>
    navigation.dispatch(StackActions.replace('BotFeedDetail', { hmOrderId: id, hmOrderType: orderType })),
  );
  // Replaces the page only after `useConfirmLeave` was rendered with the new state, as it would ask otherwise.
  useEffect(() => {
    if (isSent) showSent();
  }, [isSent]);

  if (!savedOffer || !poster.data) {
    const retry = () => {
      if (!savedOffer) void refetch();
      if (!poster.data) void poster.refetch();
    };
    return (
      <AccountFormPage title={st('share_write')}>
        <PageLoadingOrError
          isLoading={isLoading || poster.isLoading}
          error={loadError ?? poster.error}
          onRetry={retry}
        />
      </AccountFormPage>
    );
  }
  const offer = { ...savedOffer, ...edits };
  /** Whether other users can copy the bot on these terms. Some allow it only while the bot is running. */
  const canCopyOn = (terms: CopyOffer) => bot.isRunning || canBeCopiedAfterClose(bot, terms);
  // "Post it, and let others follow", or only "Post" if others can't follow on the terms in the form. Most bots need no invitation,
  // so the button has the first text while `needsInvitation` is loading.
  const buttonText = canCopyOn(offer) && needsInvitation !== true ? 'share_post_button' : 'community_post';
  // "You allow others to follow your bot, even if the post didn't go out." Only shown if that is certain. `savedOffer` has the
  // published terms, as it is loaded again after publishing.
  const hasFollowNotice = isPublishedWithoutPost && canCopyOn(savedOffer) && needsInvitation === false;
  return (
    <AccountFormPage
      title={st('share_write')}
      footer={
        <VButton
          type={VButtonType.primary}
          text={st(buttonText)}
          loading={isBusy}
          disabled={shareProblem(offer.share) !== undefined}
          onPress={() => {
            if (posterRef.current)
              void post({ text, poster: posterRef.current, layoutName, savedOffer, offer });
          }}
        />
      }
    >
      {hasFollowNotice && <HorizontalTips text={st('share_post_open')} />}
      <PosterCarousel
        ref={posterRef}
        data={botPoster(bot, {
          isSecret: offer.isHidden || areSettingsHidden(bot),
          curve: poster.data.curve,
        })}
        chosen={layoutName}
        onChoose={setLayoutName}
      />
      <TextArea
        label={st('share_post_words')}
        placeholder={st('share_post_words')}
        maxLength={maxTextLength}
        value={text}
        onChange={setText}
      />
      <OfferFields
        offer={offer}
        orderType={orderType}
        onChange={(changes) => setEdits((last) => ({ ...last, ...changes }))}
      />
    </AccountFormPage>
  );
};

/** Publishes a bot with a post that contains a poster and a text. */
export default function ShareToHomeFind() {
  const st = useStr();
  const botAddress = parseBotAddress('ShareToHomeFind', useParams('ShareToHomeFind'));
  const bot = useBotOrder(botAddress?.id ?? '');
  if (bot && supportsPublishing(bot)) return <PostForm bot={bot} />;
  return (
    <SignedInPage title={st('share_write')}>
      {botAddress && !bot ? (
        // Loads the bot into the store, from which this page reads it.
        <OwnBotLoader {...botAddress}>{() => null}</OwnBotLoader>
      ) : (
        <EmptyComponent text={st('bot_detail_unknown')} style={{ paddingTop: 96 }} />
      )}
    </SignedInPage>
  );
}
