import { useNavigation } from '@react-navigation/native';
import { useEffect, useEffectEvent, useState } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { useAccountInfo, useIsLogin } from '@/account/state/accountHooks';
import { accountInfo as account } from '@/account/state/accountInfo';
import { GotoSignInOrSignUpPage } from '@/account/state/signNavigation';
import { usePageActive, usePageFocused } from '@/base/activity/usePageActive';
import { navigate } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { loadTexts } from '@/base/texts/loadTexts';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { isLeaderShareUnchanged } from '@/bot/copy/agreedShare';
import { copyMeaningOf } from '@/bot/copy/copyMeaning';
import type { SharedOrder } from '@/bot/create/sharedOrder';
import { listingOf } from '@/bot/list/listings';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { BotSkeleton } from '@/bot/screens/components/BotSkeleton';
import { copyBot } from '@/bot/screens/copy/copyBot';
import { LeaderSettings } from '@/bot/screens/copy/LeaderSettings';
import { useCopyState } from '@/bot/screens/copy/useCopyState';
import { kindOfOrder } from '@/bot/screens/create/botKinds';
import { BotStatisticPeriodSelector } from '@/bot/screens/published/BotStatisticPeriodSelector';
import { LeaderShare } from '@/bot/screens/published/LeaderShare';
import { PublishedBotLoader } from '@/bot/screens/published/PublishedBotLoader';
import { PublishedName } from '@/bot/screens/published/PublishedName';
import { LeaderRange } from '@/bot/screens/published/sections/LeaderRange';
import { hasVisibleSettings, IsInvitedUser as isInvited, isInviteOnly } from '@/bot/share/sharedBot';
import { isolatedName } from '@/community/people/isolatedName';
import { VButton, VButtonType } from '@/component/button/VButton';
import { PageFooter } from '@/component/page/PageFooter';
import { PageHeader } from '@/component/page/PageHeader';
import { showErrorToast } from '@/component/toast/toast';
import { toOptionalText } from '@/network/answer/fields';
import { useQuery } from '@/network/query/useQuery';
import { HedgeEntryPrices } from './HedgeEntryPrices';
import { SharedBotLoader } from './SharedBotLoader';

/** Remembers a guest's tap on the button until they return with an account. Returning without one cancels it. */
const usePendingStart = () => {
  const isFocused = usePageFocused();
  const isSignedIn = useIsLogin();
  const [isPending, setPending] = useState(false);
  useEffect(() => {
    if (isFocused) return undefined;
    // Runs when the user returns to this page.
    return () => {
      if (!account.read().userId) setPending(false);
    };
  }, [isFocused]);
  return {
    shouldStart: isPending && isFocused && isSignedIn,
    remember: () => setPending(true),
    clear: () => setPending(false),
  };
};

interface Props {
  pendingStart: ReturnType<typeof usePendingStart>;
  shareId: string;
  /** The leader's bot, with its current profit and terms for copies. */
  bot: PublishedBot;
  /** Data of the share link: the user who shared it (`user_id`, `nickname`), and the bot's record (`hm_order`). */
  info: SharedOrder;
}

/**
 * Whether users start a bot of their own, in a form with the leader's settings. Otherwise, unless `isPosition`, the server
 * creates a copy that follows the leader.
 */
const hasForm = ({ order }: PublishedBot) => kindOfOrder(order) !== undefined && hasVisibleSettings(order);

/** Whether users open their own futures position, which has a sheet instead of a form. */
const isPosition = ({ type, order }: PublishedBot) =>
  type === ExchangeOrderType.futuresLite && hasVisibleSettings(order);

const StartFooter = ({ pendingStart, shareId, bot, info }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const accountInfo = useAccountInfo();
  const state = useCopyState(bot);
  const mayBeInviteOnly = useIsLogin() && state === 'open' && !isInvited({ orderData: info, accountInfo });
  const { data: needsInvitation, error } = useQuery({ ...isInviteOnly(bot), enabled: mayBeInviteOnly });
  const navigation = useNavigation();
  const start = () => {
    if (isPosition(bot)) {
      void Promise.all([import('@/futures/screens/open/openers'), loadTexts('futures')]).then(
        ([{ openSharedPosition }]) =>
          openSharedPosition(
            info.hm_order,
            {
              share: bot.leaderShare,
              isLeaderShareUnchanged: () => isLeaderShareUnchanged(bot, bot.leaderShare),
              name: bot.leader,
              avatar: bot.avatar,
            },
            navigation,
          ),
        showErrorToast,
      );
      return;
    }
    if (!hasForm(bot)) {
      // Guests sign in on top of the form that this opens.
      copyBot(bot);
      return;
    }
    if (accountInfo.userId) {
      navigate('CreateBotDetails', { shareId });
      return;
    }
    // Only signed-in users can query whether the bot requires an invitation, so the form opens after that.
    pendingStart.remember();
    GotoSignInOrSignUpPage();
  };
  const notes = { own: st('copy_own'), ended: st('copy_ended') };
  // The invitation must come from the user who shares the bot. Of a copy, `bot.leader` can be the leader that it follows.
  const sharer = isolatedName(toOptionalText(info.nickname) ?? '') || bot.leader;
  const note =
    state === 'own' || state === 'ended'
      ? notes[state]
      : mayBeInviteOnly && needsInvitation && st('shared_bot_invited', { name: sharer });
  // If the query for the invitation fails, the form opens nevertheless: the server rejects users without one.
  const isWaiting = state === undefined || (mayBeInviteOnly && needsInvitation === undefined && !error);
  const canStartNow = pendingStart.shouldStart && !isWaiting && !note;
  const startPending = useEffectEvent(() => {
    pendingStart.clear();
    start();
  });
  useEffect(() => {
    if (canStartNow) startPending();
  }, [canStartNow]);
  return (
    <PageFooter>
      {note ? (
        <Text style={style.note}>{note}</Text>
      ) : (
        <VButton
          type={VButtonType.primary}
          block
          loading={isWaiting}
          text={st(isPosition(bot) ? 'shared_position_start' : 'shared_bot_start')}
          onPress={start}
        />
      )}
    </PageFooter>
  );
};

const Bot = (props: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const isVisible = usePageActive();
  const { bot } = props;
  const { leader, order } = bot;
  const description = kindOfOrder(order)?.text;
  // Bots that follow signals are changed by them later.
  const hasSignals = listingOf(order.orderType)?.copySource === 'signals';
  const isIndependent = !hasSignals && (hasForm(bot) || isPosition(bot));
  const state = useCopyState(bot);
  const canStart = state !== 'own' && state !== 'ended';
  const meaning = canStart && !isIndependent ? copyMeaningOf(order) : undefined;
  const text = description ? st(description) : meaning && st(meaning, { name: leader });
  return (
    <View style={style.page}>
      <ScrollView style={style.page} contentContainerStyle={style.content}>
        <PublishedName bot={bot} />
        {text && <Text style={style.text}>{text}</Text>}
        <BotStatisticPeriodSelector {...{ bot, isVisible }} />
        <LeaderRange bot={bot} />
        <View style={{ gap: 12 }}>
          {canStart && isIndependent && (
            <Text style={style.text}>{st('copy_once_text', { name: leader })}</Text>
          )}
          <LeaderShare bot={bot} />
        </View>
        {order.exchangeGridV4FuturesHedgeGridOrder && <HedgeEntryPrices order={order} />}
        <LeaderSettings bot={bot} isOnlyRead isStartedInForm />
      </ScrollView>
      <StartFooter {...props} />
    </View>
  );
};

/** Public page of a shared bot, with a button to start the same one. */
export default function SharedBot() {
  const st = useStr();
  const style = useStyle(styles);
  const { shareId = '' } = useParams('SharedBot') ?? {};
  // Signing in reloads the bot and remounts its views, so that this state has to be kept here.
  const pendingStart = usePendingStart();
  return (
    <View style={style.page}>
      <PageHeader title={st('shared_bot_title')} />
      <SharedBotLoader key={shareId} shareId={shareId} skeleton={<BotSkeleton />}>
        {({ id, orderType: type }, info) => (
          <PublishedBotLoader bot={{ id, type }} skeleton={<BotSkeleton />}>
            {(bot) => <Bot {...{ pendingStart, shareId, bot, info }} />}
          </PublishedBotLoader>
        )}
      </SharedBotLoader>
    </View>
  );
}

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  content: { paddingHorizontal: 16, paddingTop: 8, paddingBottom: 24, gap: 24 },
  text: { ...font.body, color: t.accentSub },
  note: { ...font.body, color: t.secondary, textAlign: 'center' },
}));
