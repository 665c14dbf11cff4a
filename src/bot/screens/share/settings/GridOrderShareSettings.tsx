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
  type KeptOffer,
  type Offer,
  type Offered,
  offerOf,
  publish,
  shareProblem,
} from '@/bot/change/publish/publishing';
import { botOfAddress } from '@/bot/detail/botAddress';
import { hasFollowers } from '@/bot/detail/followers';
import { listingOf } from '@/bot/list/listings';
import { isOffered } from '@/bot/published/expertBots';
import { isCopyType } from '@/bot/read/follows';
import { isInviteOnly } from '@/bot/share/sharedBot';
import { getShareUriBySharedId } from '@/bot/share/shareUri';
import { useBusy, useFormKey } from '@/change/busy';
import { useConfirmLeave } from '@/community/views/useConfirmLeave';
import { VButton, VButtonType } from '@/component/button/VButton';
import { HorizontalTips } from '@/component/layout/HorizontalTips';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { PictureRow } from '@/component/row/PictureRow';
import { openLazySheet } from '@/component/sheet/openLazySheet';
import { useQuery } from '@/network/query/useQuery';
import { OfferFields } from './OfferFields';
import { shareTitleOf } from './openShareSettings';
import { SettingsSection } from './SettingsSection';
import { ShareOptions } from './ShareOptions';
import { shareWordsOf } from './shareWords';

interface Props {
  bot: Offered;
  title: string;
  isCopy: boolean;
  qrVisible: boolean;
}

const LinkSection = ({
  bot,
  kept,
  isLate,
  qrVisible,
}: Omit<Props, 'title' | 'isCopy'> & { kept: KeptOffer; isLate: boolean }) => {
  const st = useStr();
  const locale = useLocale();
  const words = shareWordsOf(bot.orderType);
  const uri = getShareUriBySharedId({ sharedId: kept.sharedId, orderType: bot.orderType, locale });
  return (
    <SettingsSection title={st(words.link)} text={st(isLate ? 'share_settings_link_late' : words.linkText)}>
      {!isLate && <ShareOptions uri={uri} qrVisible={qrVisible} />}
    </SettingsSection>
  );
};

const Ways = ({
  bot: { id: orderId, orderType },
  isCopy,
  isLate,
}: Pick<Props, 'bot' | 'isCopy'> & { isLate: boolean }) => {
  const st = useStr();
  return (
    <View>
      {/* A post would publish the bot as it was before. */}
      {listingOf(orderType)?.canLead && !isCopy && !isLate && (
        <PictureRow
          icon={Newspaper}
          title={st('share_write')}
          text={st('share_post_text')}
          onPress={() => navigate('ShareToHomeFind', { orderId, orderType })}
        />
      )}
      <PictureRow
        icon={Ticket}
        title={st('share_settings_codes')}
        text={st('share_settings_codes_row')}
        onPress={() => openLazySheet(() => import('./ShareCodeSheet'), {}, '65%')}
      />
      {orderType === ExchangeOrderType.gridV4Futures && (
        <PictureRow
          icon={Users}
          title={st('share_history')}
          text={st('share_history_text')}
          onPress={() => navigate('GridFuturesLockedOrderShareHistory', { orderId, orderType })}
        />
      )}
    </View>
  );
};

const Settings = ({ bot, title, isCopy, qrVisible }: Props) => {
  const st = useStr();
  const words = shareWordsOf(bot.orderType);
  const userId = useAccountInfoUserId() ?? '';
  const { data: kept, isLoading, error, refetch } = useQuery({ ...offerOf(bot), enabled: Boolean(userId) });
  const { data: isInvited } = useQuery({
    ...isInviteOnly({ id: bot.id, type: bot.orderType }),
    enabled: kept !== undefined,
  });
  const { data: isFollowed } = useQuery({ ...hasFollowers(bot), enabled: kept !== undefined && !isCopy });
  const { data: isListed } = useQuery({
    ...isOffered({ id: bot.id, type: bot.orderType }, userId),
    enabled: kept !== undefined && !isCopy,
  });
  const isOpen = isFollowed === true || isListed === true;
  const [changed, setChanged] = useState<Partial<Offer>>({});
  /** What had been changed when it was last published. */
  const [published, setPublished] = useState<typeof changed>();
  const isBusy = useBusy(botLockKey(bot));
  const offer = kept && { ...kept, ...changed };
  const isLate = offer?.isHidden === true && kept?.isHidden === false;
  const isUnsent =
    offer !== undefined &&
    (Number(offer.share) !== Number(kept?.share) ||
      offer.isHidden !== kept?.isHidden ||
      offer.isOpenLate !== kept.isOpenLate);
  useConfirmLeave(isUnsent, {
    title: st('share_settings_leave'),
    content: st(words.leave),
    stay: st('share_settings_leave_not'),
  });
  const send = async () => {
    if (!offer) return;
    const { share, isHidden, isOpenLate } = offer;
    const { end } = await publish(bot, { share, isHidden, isOpenLate }, kept, st(words.done));
    if (end === 'accepted') setPublished(changed);
  };
  return (
    <AccountFormPage
      title={title}
      footer={
        offer &&
        !isCopy && (
          <VButton
            type={VButtonType.primary}
            text={st(isOpen ? 'word_save' : 'bot_publish_button')}
            loading={isBusy}
            disabled={
              published === changed || (isOpen && !isUnsent) || shareProblem(offer.share) !== undefined
            }
            onPress={() => void send()}
          />
        )
      }
    >
      {!offer && <PageLoadingOrError isLoading={isLoading} error={error} onRetry={refetch} />}
      {offer && (
        <>
          {isOpen && <HorizontalTips text={st(isFollowed ? 'share_settings_followed' : words.done)} />}
          {isInvited === true && <HorizontalTips text={st(words.inviteOnly)} />}
          <OfferFields
            offer={offer}
            orderType={bot.orderType}
            isCopy={isCopy}
            onChange={(more) => setChanged((before) => ({ ...before, ...more }))}
          />
          <LinkSection bot={bot} kept={offer} isLate={isLate} qrVisible={qrVisible} />
          <Ways bot={bot} isCopy={isCopy} isLate={isLate} />
        </>
      )}
    </AccountFormPage>
  );
};

/** How a bot is shared: what its owner gets of others' gains, what these see, and the ways to reach them. */
export default function GridOrderShareSettings() {
  const st = useStr();
  const { qrVisible = true, copyType, ...address } = useParams('GridOrderShareSettings') ?? {};
  const bot = botOfAddress('GridOrderShareSettings', address);
  const userId = useAccountInfoUserId();
  const formKey = useFormKey(botLockKey({ id: bot?.id ?? '' }));
  const { pageTitle = st(shareTitleOf(bot?.type ?? '')) } = address;
  return bot ? (
    <Settings
      // A new form for another user, and when another device has changed the settings.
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
