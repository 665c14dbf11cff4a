/*
 * Shows a bot's public page under two tabs: the bot itself and the user's own copies of it. The
 * default export reads the route parameters, reports the visit and passes a bot reference down.
 * The view holds the selected tab, and the loader turns the reference into the full bot that the
 * body and footer need. The share button and the copies tab work from the reference alone, so they
 * don't wait for that load. Visibility is passed down too, and switches the return queries off
 * while the bot tab is not in front.
 */
import { useEffect, useState } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { usePageActive } from '@/base/activity/usePageActive';
import { namedEvents } from '@/base/report/namedEvents';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { copyMeaningOf } from '@/bot/copy/copyMeaning';
import { isLockFund } from '@/bot/published/lockFund/checkIsGridV4Eb';
import { type BotReference, type PublishedBot, toBotReference } from '@/bot/published/publishedBot';
import { useIsLeader } from '@/bot/published/useIsLeader';
import { BotSkeleton } from '@/bot/screens/components/BotSkeleton';
import { copyBot } from '@/bot/screens/copy/copyBot';
import { useCopyState } from '@/bot/screens/copy/useCopyState';
import { kindOfOrder } from '@/bot/screens/create/botKinds';
import { showPublishedShare } from '@/bot/screens/share/showPublishedShare';
import { markMessageRead } from '@/community/messages/reading';
import { ShareButton } from '@/component/button/ShareButton';
import { VButton, VButtonType } from '@/component/button/VButton';
import { lazyView } from '@/component/loading/lazyView';
import { FullScreenLoading } from '@/component/loading/LoadingView';
import { PageFooter } from '@/component/page/PageFooter';
import { PageHeader } from '@/component/page/PageHeader';
import { SwitchTabBar, SwitchTabItem } from '@/component/tabs/SwitchTabBar';
import { toDualBot } from '@/earn/dual/bot/toDualBot';
import { BotStatisticPeriodSelector } from './BotStatisticPeriodSelector';
import { CopyBotDetail } from './CopyBotDetail';
import { LeaderPost } from './LeaderPost';
import { LeaderShare } from './LeaderShare';
import { PublishedBotLoader } from './PublishedBotLoader';
import { PublishedBotMenu } from './PublishedBotMenu';
import { PublishedName } from './PublishedName';

/**
 * The screen mounts this only while the copies tab is selected, so a visit that stays on the bot
 * tab has no use for the module.
 */
const MyCopies = lazyView(async () => (await import('./copies/MyCopies')).default, {
  name: 'MyCopies',
  fallback: <FullScreenLoading />,
}).View;

/** Adds money to the user's existing copies of the bot. Renders nothing without copies. */
const AddToCopies = lazyView(async () => (await import('./lockFund/AddToCopies')).default, {
  name: 'AddToCopies',
}).View;

/**
 * The copy state decides what the footer offers. 'own' and 'ended' replace the buttons with a
 * note, undefined means that the state is not known yet and keeps the button loading, and any
 * other value gives a working copy button. A state added to `useCopyState` therefore allows
 * copying unless it is handled here.
 */
const CopyFooter = ({ bot }: { bot: PublishedBot }) => {
  const st = useStr();
  const style = useStyle(styles);
  const state = useCopyState(bot);
  return (
    <PageFooter>
      {state === 'own' || state === 'ended' ? (
        <Text style={style.note}>{st(state === 'own' ? 'copy_own' : 'copy_ended')}</Text>
      ) : (
        <View style={style.buttons}>
          {/* Lock-fund bots are long-term grids. Users can add money to their copies of them. */}
          {isLockFund(bot.order) && <AddToCopies bot={bot} />}
          <VButton
            type={VButtonType.primary}
            loading={state === undefined}
            text={st('copy_button')}
            onPress={() => copyBot(bot)}
            style={style.copy}
          />
        </View>
      )}
    </PageFooter>
  );
};

const Bot = ({ bot, isVisible }: { bot: PublishedBot; isVisible: boolean }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { leader, order } = bot;
  // Besides the leader's own view, ended bots get no explanation of a copy either, as
  // `copyMeaning` also requires a running order.
  const isLeader = useIsLeader(bot);
  // What this kind of bot does. `exchangeBitfinexCertificateOrder` is the record of bots that lend money.
  const description =
    kindOfOrder(order)?.text ??
    (toDualBot(order) && 'published_dual_text') ??
    (order.exchangeBitfinexCertificateOrder && 'published_lending_text');
  // Some kinds have no description, such as lead traders. For them, the page explains what the user's copy would do.
  const copyMeaning = order.isRunning && !isLeader ? copyMeaningOf(order) : undefined;
  // Both values are text keys, and the description wins. An ended bot whose kind has no
  // description gets neither, so `text` is undefined and the line below the name is left out.
  const text = description ? st(description) : copyMeaning && st(copyMeaning, { name: leader });
  return (
    <View style={style.page}>
      <ScrollView style={style.page} contentContainerStyle={style.content}>
        <View style={style.header}>
          <PublishedName bot={bot} isPageTitle />
          {text && <Text style={style.description}>{text}</Text>}
          <BotStatisticPeriodSelector bot={bot} isVisible={isVisible} />
          <LeaderShare bot={bot} />
          <LeaderPost bot={bot} />
        </View>
        <CopyBotDetail bot={bot} />
      </ScrollView>
      <CopyFooter bot={bot} />
    </View>
  );
};

/**
 * Copes with a missing reference: the header then has no actions, the loader shows its own message
 * and the copies tab stays empty.
 */
const BotFeedDetailView = ({
  bot,
  loanId,
  defaultIndex,
}: {
  bot: BotReference | undefined;
  /** The user's lending bot from which the page was opened. If it is `bot` itself, `MyCopies` lists it instead of copies. */
  loanId: string | undefined;
  defaultIndex: SwitchTabItem;
}) => {
  const st = useStr();
  const style = useStyle(styles);
  const isActive = usePageActive();
  // The default is read on mount only. A later change of it takes effect because the key set in
  // `BotFeedDetail` mounts the view anew.
  const [tab, setTab] = useState(defaultIndex);
  // Decides which tab is displayed and whether the returns may load. The bot itself doesn't depend
  // on it: the loader only asks whether the page is active, so the bot also loads when the page
  // opens on the copies.
  const isBot = tab === SwitchTabItem.left;
  return (
    <View style={style.page}>
      <PageHeader
        title={
          <SwitchTabBar
            height={36}
            leftTitle={st('public_bot_tab')}
            rightTitle={st('public_bot_copies_tab')}
            value={tab}
            onSelected={setTab}
          />
        }
        end={
          bot && (
            <>
              <PublishedBotMenu bot={bot} />
              <ShareButton onPress={() => showPublishedShare(bot)} />
            </>
          )
        }
      />
      {/* The tab stays mounted to preserve its state. */}
      <View style={[style.page, !isBot && style.hidden]}>
        <PublishedBotLoader bot={bot} skeleton={<BotSkeleton />}>
          {(publishedBot) => <Bot bot={publishedBot} isVisible={isActive && isBot} />}
        </PublishedBotLoader>
      </View>
      {!isBot && bot && <MyCopies bot={bot} loanId={loanId} />}
    </View>
  );
};

/** Public page of a bot, with a tab for the user's own copies of it. */
export default function BotFeedDetail() {
  // Takes out the parameters about the visit and leaves the rest in `address`, which goes to
  // `toBotReference` as a whole. Without any parameters, the empty object makes each of them
  // undefined instead of throwing.
  const { messageId, from, defaultIndex, ...address } = useParams('BotFeedDetail') ?? {};
  // Raw values from the address, used for the report and the key. The page itself works with the
  // result of `toBotReference`, which can be undefined.
  const { hmOrderId: id, hmOrderType: type } = address;
  const userId = useAccountInfoUserId();
  // Notifications open the page with their id.
  useEffect(() => {
    // Needs a known user. As `userId` is a dependency, the effect runs again once the account is
    // there, so a message opened before that is still marked.
    if (messageId && userId) markMessageRead(messageId);
  }, [messageId, userId]);
  useEffect(() => {
    // Runs once for each combination of origin and bot, not on each render. Another shared bot
    // opened in the same mounted page is reported again.
    if (from === 'share') namedEvents.reportShareCopyBot('open', id, type);
  }, [from, id, type]);
  // 0 opens the bot, 1 the user's own copies. Links contain it as a text.
  const showsCopiesFirst = Number(defaultIndex) === 1;
  // A new bot or starting tab changes the key, which resets the selected tab and all state below.
  // For bot 12, a `defaultIndex` of "1" gives the key "12-true", and a missing one becomes NaN and
  // gives "12-false".
  return (
    <BotFeedDetailView
      key={`${id}-${showsCopiesFirst}`}
      bot={toBotReference(address)}
      loanId={address.subOrderId}
      defaultIndex={showsCopiesFirst ? SwitchTabItem.right : SwitchTabItem.left}
    />
  );
}

/**
 * `hidden` has to follow `page` in the style list. It takes the bot out of the layout, so that the
 * copies get the full height although both are mounted.
 */
const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  hidden: { display: 'none' },
  content: { paddingTop: 8, paddingBottom: 24, gap: 32 },
  header: { paddingHorizontal: 16, gap: 16 },
  description: { ...font.body, color: t.accentSub },
  buttons: { flexDirection: 'row', gap: 12 },
  copy: { flex: 1 },
  note: { ...font.body, color: t.secondary, textAlign: 'center' },
}));
