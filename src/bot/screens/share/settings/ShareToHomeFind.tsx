import { StackActions, useNavigation } from '@react-navigation/native';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { View } from 'react-native';
import { AccountFormPage } from '@/account/views/AccountFormPage';
import { SignedInPage } from '@/account/views/SignedInPage';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { canBeCopiedAfterClose, supportsPublishing } from '@/bot/change/publish/copyRules';
import { type CopyOffer, copyOfferQuery, profitShareProblem } from '@/bot/change/publish/publishing';
import { parseBotAddress } from '@/bot/detail/botAddress';
import { useBotOrder } from '@/bot/live/botOrders';
import { useBotWithProfit } from '@/bot/live/botsWithProfit';
import { areSettingsHidden } from '@/bot/published/publishedBot';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { OwnBotLoader } from '@/bot/screens/detail/OwnBotLoader';
import { botPoster } from '@/bot/screens/share/botPoster';
import { loadBotPoster } from '@/bot/screens/share/loadBotPoster';
import { isInviteOnly } from '@/bot/share/sharedBot';
import { sendingWarning } from '@/community/views/confirmLeave';
import { useConfirmLeave } from '@/community/views/useConfirmLeave';
import { VButton, VButtonType } from '@/component/button/VButton';
import { TextArea } from '@/component/form/TextArea';
import { HorizontalTips } from '@/component/layout/HorizontalTips';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { useQuery } from '@/network/query/useQuery';
import type { PosterLayoutName } from '@/share/layouts';
import { OfferFields } from './OfferFields';
import { PosterCarousel } from './PosterCarousel';
import { usePosting } from './usePosting';

const maxTextLength = 1000;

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
  const areCopiesAllowed = (terms: CopyOffer) => bot.isRunning || canBeCopiedAfterClose(bot, terms);
  const buttonText = () => {
    if (!areCopiesAllowed(offer)) return st('community_post');
    // Most bots need no invitation, so "Post it, and let others follow" is also shown while `needsInvitation` is loading.
    return needsInvitation ? st('community_post') : st('share_post_button');
  };
  /** For the notice "You allow others to follow your bot, even if the post didn't go out". */
  const canOthersFollow = () => {
    // After publishing, `savedOffer` is loaded again, and has the published terms.
    if (!isPublishedWithoutPost || !areCopiesAllowed(savedOffer)) return false;
    // The notice waits until `needsInvitation` is loaded.
    return needsInvitation === false;
  };
  return (
    <AccountFormPage
      title={st('share_write')}
      footer={
        <VButton
          type={VButtonType.primary}
          text={buttonText()}
          loading={isBusy}
          disabled={profitShareProblem(offer.share) !== undefined}
          onPress={() => {
            if (posterRef.current)
              void post({ text, poster: posterRef.current, layoutName, savedOffer, offer });
          }}
        />
      }
    >
      {canOthersFollow() && <HorizontalTips text={st('share_post_open')} />}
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
