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
import type { SharedOrder } from '@/bot/create/checks/botQuestions';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { BotSkeleton } from '@/bot/screens/components/BotSkeleton';
import { copyBot } from '@/bot/screens/copy/copyBot';
import { LeaderSettings } from '@/bot/screens/copy/LeaderSettings';
import { useCopyState } from '@/bot/screens/copy/useCopyState';
import { kindOfOrder } from '@/bot/screens/create/botKinds';
import { BotStatisticPeriodSelector } from '@/bot/screens/published/BotStatisticPeriodSelector';
import { LeaderShare } from '@/bot/screens/published/LeaderShare';
import { OfPublishedBot } from '@/bot/screens/published/OfPublishedBot';
import { PublishedName } from '@/bot/screens/published/PublishedName';
import { LeaderRange } from '@/bot/screens/published/sections/LeaderRange';
import { isInviteOnly, IsInvitedUser as isInvited, tellsSettings } from '@/bot/share/sharedBot';
import { VButton, VButtonType } from '@/component/button/VButton';
import { PageFooter } from '@/component/page/PageFooter';
import { PageHeader } from '@/component/page/PageHeader';
import { showErrorToast } from '@/component/toast/toast';
import { useQuery } from '@/network/query/useQuery';
import { HedgeStarts } from './HedgeStarts';
import { OfSharedBot } from './OfSharedBot';

/** What a guest has tapped goes on once they come back with an account. Who comes without one has thought better of it. */
const useWish = () => {
  const isFocused = usePageFocused();
  const isUser = useIsLogin();
  const [isKept, setKept] = useState(false);
  useEffect(() => {
    if (isFocused) return undefined;
    return () => {
      if (!account.read().userId) setKept(false);
    };
  }, [isFocused]);
  return {
    isDue: isKept && isFocused && isUser,
    keep: () => setKept(true),
    drop: () => setKept(false),
  };
};

interface Props {
  wish: ReturnType<typeof useWish>;
  shareId: string;
  bot: PublishedBot;
  info: SharedOrder;
}

/** Whether a form can begin with the settings. If not, the servers make the copy, which then follows its leader. */
const hasForm = ({ order }: PublishedBot) => kindOfOrder(order) !== undefined && tellsSettings(order);

/** Whether a copy is a futures position of one's own, which has a sheet in place of a form. */
const isPosition = ({ type, order }: PublishedBot) =>
  type === ExchangeOrderType.futuresLite && tellsSettings(order);

const Foot = ({ wish, shareId, bot, info }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const accountInfo = useAccountInfo();
  const state = useCopyState(bot);
  const mayBeClosed = useIsLogin() && state === 'open' && !isInvited({ orderData: info, accountInfo });
  const { data: isClosed, error } = useQuery({ ...isInviteOnly(bot), enabled: mayBeClosed });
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
      copyBot(bot);
      return;
    }
    if (accountInfo.userId) {
      navigate('CreateBotDetails', { shareId });
      return;
    }
    // Who may start it is told to users alone: the form opens after that.
    wish.keep();
    GotoSignInOrSignUpPage();
  };
  const notes = { own: st('shared_bot_own'), ended: st('copy_ended') };
  const note =
    state === 'own' || state === 'ended'
      ? notes[state]
      : mayBeClosed && isClosed && st('shared_bot_invited', { name: bot.leader });
  // Where it can't be asked who may start the bot, the form opens, and the server refuses those who may not.
  const isWaiting = state === undefined || (mayBeClosed && isClosed === undefined && !error);
  const goesOn = wish.isDue && !isWaiting && !note;
  const goOn = useEffectEvent(() => {
    wish.drop();
    start();
  });
  useEffect(() => {
    if (goesOn) goOn();
  }, [goesOn]);
  return (
    <PageFooter>
      {note ? (
        <Text style={style.note}>{note}</Text>
      ) : (
        <VButton
          type={VButtonType.primary}
          block
          loading={isWaiting}
          text={st('shared_bot_start')}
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
  const does = kindOfOrder(order)?.text;
  const isOwn = hasForm(bot) || isPosition(bot);
  return (
    <View style={style.page}>
      <ScrollView style={style.page} contentContainerStyle={style.content}>
        <PublishedName bot={bot} />
        {(does || !isOwn) && (
          <Text style={style.text}>{does ? st(does) : st('copy_follow_text', { name: leader })}</Text>
        )}
        <BotStatisticPeriodSelector {...{ bot, isVisible }} />
        <LeaderRange bot={bot} />
        <View style={{ gap: 12 }}>
          {isOwn && <Text style={style.text}>{st('shared_bot_text', { name: leader })}</Text>}
          <LeaderShare leader={leader} leaderShare={bot.leaderShare} />
        </View>
        {order.exchangeGridV4FuturesHedgeGridOrder && <HedgeStarts order={order} />}
        <LeaderSettings bot={bot} isOnlyRead />
      </ScrollView>
      <Foot {...props} />
    </View>
  );
};

/** What a bot that somebody has shared does and has done, and the way to one like it. */
export default function SharedBot() {
  const st = useStr();
  const style = useStyle(styles);
  const { shareId = '' } = useParams('SharedBot') ?? {};
  // The bot is asked for anew after signing in, and its views begin anew: this outlives them.
  const wish = useWish();
  return (
    <View style={style.page}>
      <PageHeader title={st('shared_bot_title')} />
      <OfSharedBot key={shareId} shareId={shareId} skeleton={<BotSkeleton />}>
        {({ id, orderType: type }, info) => (
          <OfPublishedBot bot={{ id, type }} skeleton={<BotSkeleton />}>
            {(bot) => <Bot {...{ wish, shareId, bot, info }} />}
          </OfPublishedBot>
        )}
      </OfSharedBot>
    </View>
  );
}

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  content: { paddingHorizontal: 16, paddingTop: 8, paddingBottom: 24, gap: 24 },
  text: { ...font.body, color: t.accentSub },
  note: { ...font.body, color: t.secondary, textAlign: 'center' },
}));
