/*
 * Shows one of the user's own bots in tabs, with its actions in the footer. The page parses the
 * route into an address, whose id selects the bot and whose tab is opened first. `OwnBotLoader`
 * then hands an id to `BotTabs`, which reads the bot with its profit and offers just the tabs that
 * have content for it. The title and the button for the leader depend on a separate lookup of the
 * bot, so they can be missing while the tabs load.
 */
import { type RouteProp, useRoute } from '@react-navigation/native';
import UserRound from 'lucide-react-native/icons/user-round';
import { type ComponentType, useState } from 'react';
import { View } from 'react-native';
import { SignedInPage } from '@/account/views/SignedInPage';
import { usePageActive } from '@/base/activity/usePageActive';
import { useLocale, useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { canBeCopied } from '@/bot/change/publish/copyRules';
import { type BotAddress, parseBotAddress } from '@/bot/detail/botAddress';
import type { TabKey, TabProps } from '@/bot/detail/BotDetail';
import { followersQuery } from '@/bot/detail/followers';
import { useBotOrder } from '@/bot/live/botOrders';
import { useBotWithProfit } from '@/bot/live/botsWithProfit';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { CardActions } from '@/bot/screens/card/CardActions';
import { botActionsFor } from '@/bot/screens/change/actions/botActionsFor';
import { BotSkeleton } from '@/bot/screens/components/BotSkeleton';
import { botNameOf } from '@/bot/views/botName';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { PageFooter } from '@/component/page/PageFooter';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import { StreamNotice } from '@/market/views/placeholders/StreamNotice';
import { useQuery } from '@/network/query/useQuery';
import { detailOf } from './botDetails';
import { FollowersTab } from './copied/FollowersTab';
import { HoldingsTab } from './HoldingsTab';
import { OpenOrdersTab } from './openOrders/OpenOrdersTab';
import { OwnBotLoader } from './OwnBotLoader';
import { ParametersTab } from './parameters/ParametersTab';
import { recordsOf } from './records/recordsOf';
import { RecordsTab } from './records/RecordsTab';
import { ReportTab } from './report/ReportTab';

/** In the displayed order. */
const tabs: Record<TabKey, ComponentType<TabProps>> = {
  report: ReportTab,
  openOrders: OpenOrdersTab,
  holdings: HoldingsTab,
  records: RecordsTab,
  followers: FollowersTab,
  parameters: ParametersTab,
};

interface BotTabsProps {
  id: string;
  /**
   * Just a wish: if this tab isn't available for the bot, the report is shown instead.
   */
  initialTab: TabKey;
  /** Changes if the page is opened again while it is visible, which selects the tab in the new parameters. */
  routeParams: unknown;
}

/**
 * Keeps the selected tab and works out on each render which tabs the bot has, as they can change
 * while the page is open, such as when the bot ends.
 */
const BotTabs = ({ id, initialTab, routeParams }: BotTabsProps) => {
  const st = useStr();
  const style = useStyle(styles);
  const isVisible = usePageActive();
  const bot = useBotWithProfit(id);
  const [selectedTab, setSelectedTab] = useState(initialTab);
  // Compared by identity, as `initialTab` alone can't reveal a repeated request. If the page was
  // opened with "records", the user moved to "report", and the page is opened with "records"
  // again, `initialTab` is the same but the parameters are a new object.
  const [lastRouteParams, setLastRouteParams] = useState(routeParams);
  // Sets state during rendering instead of in an effect, so React renders again before the old tab
  // appears. The condition prevents an endless loop.
  if (routeParams !== lastRouteParams) {
    setLastRouteParams(routeParams);
    setSelectedTab(initialTab);
  }
  // Has to run before the early return below, as hooks must be called in the same order on each
  // render. That is why the type falls back to an empty string, with the query disabled until the
  // bot is known. Until there is an answer, the bot counts as having no followers.
  const { data: hasFollowers = false } = useQuery({
    ...followersQuery({ id, orderType: bot?.orderType ?? '' }),
    enabled: bot !== undefined && canBeCopied(bot),
  });
  if (!bot) return null;
  const { openOrders, hasHoldings, parameters } = detailOf(bot);
  const isTabAvailable = {
    report: true,
    openOrders: openOrders !== undefined && bot.isRunning,
    holdings: hasHoldings,
    records: recordsOf(bot).length > 0,
    followers: hasFollowers,
    parameters: parameters !== undefined,
  };
  const titles = {
    report: st('grid_pro_detail_order_report'),
    openOrders: st('bot_detail_open_orders'),
    holdings: st('bot_detail_holdings'),
    records: st('bot_detail_records'),
    followers: st('bot_records_followers'),
    parameters: st('word_settings'),
  };
  // `Object.keys` returns the keys in the order in which `tabs` declares them, so reordering that
  // object reorders the pills.
  const keys = (Object.keys(tabs) as TabKey[]).filter((key) => isTabAvailable[key]);
  // Falls back without changing `selectedTab`, so the choice takes effect once its tab becomes
  // available. A page opened with "followers" shows the report until the query has confirmed
  // followers, then switches. If a bot ends while its open orders are shown, the report replaces
  // them.
  const tab = isTabAvailable[selectedTab] ? selectedTab : 'report';
  const Tab = tabs[tab];
  return (
    <View style={style.page}>
      {keys.length > 1 && (
        <ChoicePills
          choices={keys.map((key) => ({ key, title: titles[key] }))}
          chosen={tab}
          onChoose={setSelectedTab}
        />
      )}
      <View style={style.tab}>
        <Tab bot={bot} isVisible={isVisible} />
      </View>
      {bot.isRunning && <StreamNotice />}
      <PageFooter>
        <CardActions bot={bot} isOnBotPage />
      </PageFooter>
    </View>
  );
};

/** Opens the public page of the bot that this copy follows. */
const LeaderButton = ({ bot }: { bot: ExchangeOrder }) => {
  // Updates the title of the action after a change of language.
  useLocale();
  const { accent } = useTheme();
  // Undefined if the bot has no such action, in which case no button is rendered.
  const leader = botActionsFor(bot).find(({ key }) => key === 'leader');
  return (
    leader && (
      <TouchableOpacity aria-label={leader.title} onPress={() => leader.run(bot)} style={{ padding: 14 }}>
        <UserRound size={20} color={accent} />
      </TouchableOpacity>
    )
  );
};

/** One of the user's own bots, of any type: tabs for its report, orders, records and settings, and buttons for its actions. */
export default function BotDetailPage() {
  const st = useStr();
  const { name, params } = useRoute<RouteProp<Record<string, BotAddress | undefined>>>();
  // Undefined if the route names no bot, which shows the text for an unknown one. The id also
  // serves as the `key` of the loader: another bot remounts the tabs and resets their state, while
  // new parameters for the same bot reach the mounted tabs through `routeParams`.
  const address = parseBotAddress(name, params);
  const bot = useBotOrder(address?.id ?? '');
  return (
    <SignedInPage
      title={bot ? botNameOf(bot) : st('bot_detail_title')}
      right={bot && <LeaderButton bot={bot} />}
    >
      {address ? (
        <OwnBotLoader key={address.id} {...address} skeleton={<BotSkeleton />}>
          {({ id }) => <BotTabs id={id} initialTab={address.tab} routeParams={params} />}
        </OwnBotLoader>
      ) : (
        <EmptyComponent text={st('bot_detail_unknown')} style={{ paddingTop: 96 }} />
      )}
    </SignedInPage>
  );
}

/**
 * Both fill the height that is left, which keeps the footer at the bottom even below a short tab.
 */
const styles = createStyles(() => ({
  page: { flex: 1 },
  tab: { flex: 1 },
}));
