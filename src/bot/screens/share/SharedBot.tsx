import type { ComponentProps } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { copyMeaningOf } from '@/bot/copy/copyMeaning';
import { listingOf } from '@/bot/list/listings';
import { BotSkeleton } from '@/bot/screens/components/BotSkeleton';
import { LeaderSettings } from '@/bot/screens/copy/LeaderSettings';
import { useCopyState } from '@/bot/screens/copy/useCopyState';
import { kindOfOrder } from '@/bot/screens/create/botKinds';
import { BotStatisticPeriodSelector } from '@/bot/screens/published/BotStatisticPeriodSelector';
import { LeaderShare } from '@/bot/screens/published/LeaderShare';
import { PublishedBotLoader } from '@/bot/screens/published/PublishedBotLoader';
import { PublishedName } from '@/bot/screens/published/PublishedName';
import { LeaderRange } from '@/bot/screens/published/sections/LeaderRange';
import { PageHeader } from '@/component/page/PageHeader';
import { HedgeEntryPrices } from './HedgeEntryPrices';
import { SharedBotLoader } from './SharedBotLoader';
import { hasForm, isPosition, StartFooter, usePendingStart } from './StartFooter';

const Bot = (props: ComponentProps<typeof StartFooter>) => {
  const st = useStr();
  const style = useStyle(styles);
  const isVisible = usePageActive();
  const { bot } = props;
  const { leader, order } = bot;
  const state = useCopyState(bot);
  const canStart = state !== 'own' && state !== 'ended';
  // The user starts a bot or position of their own, instead of a copy that follows the leader's.
  const startsOwn = hasForm(bot) || isPosition(bot);
  const getIntroduction = () => {
    // Says what this kind of bot does, such as "Buys and sells when a signal says so".
    const kindText = kindOfOrder(order)?.text;
    if (kindText) return st(kindText);
    // Only kinds with a form have a text. All others except positions are copied, so the introduction says what a copy does.
    const copyText = canStart && !startsOwn && copyMeaningOf(order);
    return copyText ? st(copyText, { name: leader }) : undefined;
  };
  const introduction = getIntroduction();
  // Bots that follow signals need no note about the leader's changes, as the user chooses all other settings.
  const hasSignals = listingOf(order.orderType)?.copySource === 'signals';
  const needsStartNote = canStart && startsOwn && !hasSignals;
  return (
    <View style={style.page}>
      <ScrollView style={style.page} contentContainerStyle={style.content}>
        <PublishedName bot={bot} />
        {introduction && <Text style={style.text}>{introduction}</Text>}
        <BotStatisticPeriodSelector {...{ bot, isVisible }} />
        <LeaderRange bot={bot} />
        <View style={{ gap: 12 }}>
          {/* "Nothing that Ana changes later changes yours." */}
          {needsStartNote && <Text style={style.text}>{st('copy_once_text', { name: leader })}</Text>}
          <LeaderShare bot={bot} />
        </View>
        {order.exchangeGridV4FuturesHedgeGridOrder && <HedgeEntryPrices order={order} />}
        {/* The footer below has a button that opens the form. `newBot` lists only the settings that the form takes over. */}
        <LeaderSettings bot={bot} hidesFormLink startsAs="newBot" />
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
}));
