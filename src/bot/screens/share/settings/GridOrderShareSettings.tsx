import Newspaper from 'lucide-react-native/icons/newspaper';
import Ticket from 'lucide-react-native/icons/ticket';
import Users from 'lucide-react-native/icons/users';
import { useState } from 'react';
import { View } from 'react-native';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { AccountFormPage } from '@/account/views/AccountFormPage';
import { navigate } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useLocale, useStr } from '@/base/texts/translate';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { botLockKey } from '@/bot/change/changeBot';
import {
  canCopyEnded,
  type CopyOffer,
  copyOfferQuery,
  publish,
  type PublishableBot,
  type SavedCopyOffer,
  shareProblem,
} from '@/bot/change/publish/publishing';
import { parseBotAddress } from '@/bot/detail/botAddress';
import { followersQuery } from '@/bot/detail/followers';
import { listingOf } from '@/bot/list/listings';
import { useBotOrder } from '@/bot/live/botOrders';
import { useLiveBots } from '@/bot/live/useLiveBots';
import { isBotOffered } from '@/bot/published/expertBots';
import { isCopyType } from '@/bot/read/follows';
import { ownBotQuery } from '@/bot/screens/components/ownBotQuery';
import { isInviteOnly } from '@/bot/share/sharedBot';
import { getShareUriBySharedId } from '@/bot/share/shareUri';
import { useBusy, useFormKey } from '@/change/busy';
import { useConfirmLeave } from '@/community/views/useConfirmLeave';
import { VButton, VButtonType } from '@/component/button/VButton';
import { HorizontalTips } from '@/component/layout/HorizontalTips';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { IconRow } from '@/component/row/IconRow';
import { openLazySheet } from '@/component/sheet/openLazySheet';
import { useCanReadRecords } from '@/market/catalogue/useSymbols';
import { useQuery } from '@/network/query/useQuery';
import { OfferFields } from './OfferFields';
import { shareTitleOf } from './openShareSettings';
import { SettingsSection } from './SettingsSection';
import { ShareOptions } from './ShareOptions';
import { shareTextsOf } from './shareTexts';

interface Props {
  bot: PublishableBot;
  title: string;
  /** The bot is a copy itself, so that the terms of its leader apply. */
  isCopy: boolean;
  /** Offers a QR code of the link. */
  qrVisible: boolean;
}

const LinkSection = ({
  bot,
  offer,
  hasUnsavedChanges,
  qrVisible,
}: Omit<Props, 'title' | 'isCopy'> & { offer: SavedCopyOffer; hasUnsavedChanges: boolean }) => {
  const st = useStr();
  const locale = useLocale();
  const uri = getShareUriBySharedId({ sharedId: offer.sharedId, orderType: bot.orderType, locale });
  return (
    <SettingsSection
      title={st(shareTextsOf(bot.orderType).link)}
      text={hasUnsavedChanges ? st('share_settings_link_unsaved') : undefined}
    >
      {!hasUnsavedChanges && <ShareOptions uri={uri} qrVisible={qrVisible} />}
    </SettingsSection>
  );
};

const ShareActions = ({
  bot: { id: orderId, orderType },
  isCopy,
  hasUnsavedChanges,
}: Pick<Props, 'bot' | 'isCopy'> & { hasUnsavedChanges: boolean }) => {
  const st = useStr();
  return (
    <View>
      {/* A post would publish the bot with its previous settings. */}
      {listingOf(orderType)?.canLead && !isCopy && !hasUnsavedChanges && (
        <IconRow
          icon={Newspaper}
          title={st('share_write')}
          onPress={() => navigate('ShareToHomeFind', { orderId, orderType })}
        />
      )}
      <IconRow
        icon={Ticket}
        title={st('share_settings_codes')}
        onPress={() => openLazySheet(() => import('./ShareCodeSheet'), {})}
      />
      {orderType === ExchangeOrderType.gridV4Futures && (
        <IconRow
          icon={Users}
          title={st('share_history')}
          onPress={() => navigate('GridFuturesLockedOrderShareHistory', { orderId, orderType })}
        />
      )}
    </View>
  );
};

const haveTermsChanged = (offer: CopyOffer, savedOffer: CopyOffer) =>
  Number(offer.share) !== Number(savedOffer.share) ||
  offer.isHidden !== savedOffer.isHidden ||
  offer.canCopyAfterClose !== savedOffer.canCopyAfterClose;

const Settings = ({ bot, title, isCopy, qrVisible }: Props) => {
  const st = useStr();
  const texts = shareTextsOf(bot.orderType);
  const userId = useAccountInfoUserId() ?? '';
  // This request also creates the public link, if there is none.
  const {
    data: savedOffer,
    isLoading,
    error,
    refetch,
  } = useQuery({ ...copyOfferQuery(bot), enabled: Boolean(userId) });
  const { data: needsInvitation } = useQuery({
    ...isInviteOnly({ id: bot.id, type: bot.orderType }),
    enabled: savedOffer !== undefined,
  });
  const { data: isFollowed } = useQuery({
    ...followersQuery(bot),
    enabled: savedOffer !== undefined && !isCopy,
  });
  const { data: isPublished } = useQuery({
    ...isBotOffered({ id: bot.id, type: bot.orderType }, userId),
    enabled: savedOffer !== undefined && !isCopy,
  });
  // The bot can end while the page is open.
  useLiveBots();
  useQuery({ ...ownBotQuery(bot), enabled: useCanReadRecords() });
  /** Others can already copy the bot. */
  const isCopyable = isFollowed === true || isPublished === true;
  const hasEnded = useBotOrder(bot.id)?.isRunning === false;
  /** Whether the button publishes the bot. Otherwise, it only saves changed terms, also those of ended bots. */
  const canBePublished = !isCopyable && !hasEnded;
  /** Whether the terms still allow copies. */
  const acceptsCopies = !hasEnded || (savedOffer !== undefined && canCopyEnded(bot, savedOffer));
  const [edits, setEdits] = useState<Partial<CopyOffer>>({});
  /** Edits that were sent last. The button stays disabled until the next edit. */
  const [publishedEdits, setPublishedEdits] = useState<typeof edits>();
  const isBusy = useBusy(botLockKey(bot));
  /** The terms as displayed. Until they are published, the link has those of `savedOffer`. */
  const offer = savedOffer && { ...savedOffer, ...edits };
  const areEditsPublished = publishedEdits === edits;
  // After publishing, `savedOffer` has the previous terms until it is loaded again, which can fail.
  const hasUnsavedChanges =
    !areEditsPublished &&
    savedOffer !== undefined &&
    haveTermsChanged({ ...savedOffer, ...edits }, savedOffer);
  const hasNothingToSend = areEditsPublished || (!canBePublished && !hasUnsavedChanges);
  useConfirmLeave(hasUnsavedChanges, {
    title: st('share_settings_leave'),
    stay: st('share_settings_leave_not'),
  });
  const send = async () => {
    if (!offer) return;
    const { share, isHidden, canCopyAfterClose } = offer;
    const successText = st(needsInvitation === false ? texts.done : 'word_saved');
    const { status } = await publish(bot, { share, isHidden, canCopyAfterClose }, savedOffer, successText);
    if (status === 'accepted') setPublishedEdits(edits);
  };
  return (
    <AccountFormPage
      title={title}
      footer={
        offer &&
        !isCopy && (
          <VButton
            type={VButtonType.primary}
            text={st(canBePublished ? 'bot_publish_button' : 'word_save')}
            loading={isBusy}
            disabled={hasNothingToSend || shareProblem(offer.share) !== undefined}
            onPress={() => void send()}
          />
        )
      }
    >
      {!offer && <PageLoadingOrError isLoading={isLoading} error={error} onRetry={refetch} />}
      {offer && (
        <>
          {isCopyable && acceptsCopies && needsInvitation === false && (
            <HorizontalTips text={st(texts.done)} />
          )}
          {needsInvitation === true && acceptsCopies && <HorizontalTips text={st(texts.inviteOnly)} />}
          <OfferFields
            offer={offer}
            orderType={bot.orderType}
            isCopy={isCopy}
            onChange={(changes) => setEdits((last) => ({ ...last, ...changes }))}
          />
          <LinkSection bot={bot} offer={offer} hasUnsavedChanges={hasUnsavedChanges} qrVisible={qrVisible} />
          <ShareActions bot={bot} isCopy={isCopy} hasUnsavedChanges={hasUnsavedChanges} />
        </>
      )}
    </AccountFormPage>
  );
};

/** Sharing settings of a bot: the owner's profit share, the visible settings, and ways to share the link. */
export default function GridOrderShareSettings() {
  const st = useStr();
  const { qrVisible = true, copyType, ...address } = useParams('GridOrderShareSettings') ?? {};
  const bot = parseBotAddress('GridOrderShareSettings', address);
  const userId = useAccountInfoUserId();
  const formKey = useFormKey(botLockKey({ id: bot?.id ?? '' }));
  const { pageTitle = st(shareTitleOf(bot?.type ?? '')) } = address;
  return bot ? (
    <Settings
      // Resets the form for another user, and after changes on another device.
      key={`${userId}/${formKey}`}
      bot={{ id: bot.id, orderType: bot.type }}
      title={pageTitle}
      isCopy={isCopyType(copyType)}
      qrVisible={qrVisible}
    />
  ) : (
    <AccountFormPage title={pageTitle}>
      <EmptyComponent text={st('bot_detail_unknown')} style={{ paddingTop: 96 }} />
    </AccountFormPage>
  );
}
