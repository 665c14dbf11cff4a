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
  type CopyOffer,
  copyOfferQuery,
  publish,
  type PublishableBot,
  type SavedCopyOffer,
  profitShareProblem,
} from '@/bot/change/publish/publishing';
import { parseBotAddress } from '@/bot/detail/botAddress';
import { listingOf } from '@/bot/list/listings';
import { isCopyType } from '@/bot/read/follows';
import { getShareUriBySharedId } from '@/bot/share/shareUri';
import { useBusy, useFormKey } from '@/change/busy';
import { useConfirmLeave } from '@/community/views/useConfirmLeave';
import { VButton, VButtonType } from '@/component/button/VButton';
import { HorizontalTips } from '@/component/layout/HorizontalTips';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { IconRow } from '@/component/row/IconRow';
import { openLazySheet } from '@/component/sheet/openLazySheet';
import { useQuery } from '@/network/query/useQuery';
import { OfferFields } from './OfferFields';
import { shareTitleOf } from './openShareSettings';
import { SettingsSection } from './SettingsSection';
import { ShareOptions } from './ShareOptions';
import { shareTextsOf } from './shareTexts';
import { useCopyState } from './useCopyState';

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
      {listingOf(orderType)?.isPublishable && !isCopy && !hasUnsavedChanges && (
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

/** The terms in the form: the saved ones with the user's edits. */
const useOfferEdits = (savedOffer: SavedCopyOffer | undefined) => {
  const [edits, setEdits] = useState<Partial<CopyOffer>>({});
  /** The `edits` object that was saved last. Each edit creates a new object, so if both are the same, nothing was edited since. */
  const [savedEdits, setSavedEdits] = useState<typeof edits>();
  const isJustSaved = savedEdits === edits;
  const offer = savedOffer && { ...savedOffer, ...edits };
  return {
    offer,
    /** The user has saved the form, and edited nothing since. */
    isJustSaved,
    // After saving, `savedOffer` has the previous terms until it is loaded again, which can fail. So they aren't compared then.
    hasUnsavedChanges:
      !isJustSaved && savedOffer !== undefined && haveTermsChanged({ ...savedOffer, ...edits }, savedOffer),
    edit: (changes: Partial<CopyOffer>) => setEdits((last) => ({ ...last, ...changes })),
    markAsSaved: () => setSavedEdits(edits),
  };
};

/** Text id of the notice that says who can copy the bot. */
const copyNoticeOf = (
  { acceptsCopies, needsInvitation, isPublished }: ReturnType<typeof useCopyState>,
  texts: ReturnType<typeof shareTextsOf>,
) => {
  // `needsInvitation` is unknown while loading.
  if (!acceptsCopies || needsInvitation === undefined) return undefined;
  if (needsInvitation) return texts.inviteOnly;
  return isPublished ? texts.done : undefined;
};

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
  const copyState = useCopyState(bot, { userId, isCopy, savedOffer });
  // False once the bot is published or has ended. The button then only saves changed terms.
  const { canBePublished } = copyState;
  const { offer, isJustSaved, hasUnsavedChanges, edit, markAsSaved } = useOfferEdits(savedOffer);
  const canSend = !isJustSaved && (canBePublished || hasUnsavedChanges);
  const isBusy = useBusy(botLockKey(bot));
  const notice = copyNoticeOf(copyState, texts);
  useConfirmLeave(hasUnsavedChanges, {
    title: st('share_settings_leave'),
    stay: st('share_settings_leave_not'),
  });
  const send = async () => {
    if (!savedOffer || !offer) return;
    const { share, isHidden, canCopyAfterClose } = offer;
    // "Published" would be wrong if only invited users can copy the bot.
    const successText = st(copyState.needsInvitation === false ? texts.done : 'word_saved');
    const { status } = await publish(bot, { share, isHidden, canCopyAfterClose }, savedOffer, successText);
    if (status === 'accepted') markAsSaved();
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
            disabled={!canSend || profitShareProblem(offer.share) !== undefined}
            onPress={() => void send()}
          />
        )
      }
    >
      {!offer && <PageLoadingOrError isLoading={isLoading} error={error} onRetry={refetch} />}
      {offer && (
        <>
          {notice && <HorizontalTips text={st(notice)} />}
          <OfferFields offer={offer} orderType={bot.orderType} isCopy={isCopy} onChange={edit} />
          <LinkSection bot={bot} offer={offer} hasUnsavedChanges={hasUnsavedChanges} qrVisible={qrVisible} />
          <ShareActions bot={bot} isCopy={isCopy} hasUnsavedChanges={hasUnsavedChanges} />
        </>
      )}
    </AccountFormPage>
  );
};

/**
 * Page on which the owner of a bot sets the terms for copies, such as a share of the followers' profit, publishes the bot, and
 * shares its link. If the bot is a copy itself, the terms are fixed, and only the link can be shared.
 */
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
