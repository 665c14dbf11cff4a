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
  // Says what this kind of bot does. Undefined for kinds that can't be created in the app, only copied.
  const description = kindOfOrder(order)?.text;
  const hasSignals = listingOf(order.orderType)?.copySource === 'signals';
  // Users start most bots in a form with the leader's settings (`hasForm`), or open a futures position in a sheet (`isPosition`).
  // Later changes of the leader don't affect these. Bots that follow signals aren't independent, even if they have a form.
  const isIndependent = !hasSignals && (hasForm(bot) || isPosition(bot));
  const state = useCopyState(bot);
  const canStart = state !== 'own' && state !== 'ended';
  const copyExplanation = canStart && !isIndependent ? copyMeaningOf(order) : undefined;
  const text = description ? st(description) : copyExplanation && st(copyExplanation, { name: leader });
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
        {/* `isOnlyRead`: without a link to the form, as the footer below has a button for that. */}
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
}));
