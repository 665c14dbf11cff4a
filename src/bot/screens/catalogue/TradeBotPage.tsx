import { type NavigationProp, type RouteProp, useNavigation, useRoute } from '@react-navigation/native';
import { useEffect } from 'react';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useIsLogin } from '@/account/state/accountHooks';
import { initialRouteNameInfo } from '@/base/route/initialRoutes';
import { TradeBotPageTabName } from '@/base/route/names';
import type { TabParams } from '@/base/route/navigation';
import { NavigationRecordScene, useFitNgvPerf } from '@/base/route/navigationTiming';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { SkeletonOverview } from '@/component/list/SkeletonOverview';
import { lazyView } from '@/component/loading/lazyView';
import { LoadErrorButton } from '@/component/loading/LoadErrorButton';
import { PageTabs } from '@/component/tabs/PageTabs';
import { ScreenReaderText } from '@/component/text/ScreenReaderText';
import { SymbolMaintainUtils } from '@/market/catalogue/maintenance/SymbolMaintainUtils';

const lazyViewOptions = { name: 'TradeBotPage', fallback: <SkeletonOverview />, Problem: LoadErrorButton };

const BotOrderList = lazyView(
  async () => (await import('@/bot/screens/list/BotOrderList')).BotOrderList,
  lazyViewOptions,
).View;
const BotCatalogue = lazyView(
  async () => (await import('./BotCatalogue')).BotCatalogue,
  lazyViewOptions,
).View;

const pages = {
  [TradeBotPageTabName.botOrderList]: { title: 'bot_tab_list', Page: BotOrderList },
  [TradeBotPageTabName.createBotMenu]: { title: 'bot_tab_new', Page: BotCatalogue },
} as const;
type PageName = keyof typeof pages;
/** All tabs in their order. */
const names: readonly PageName[] = [TradeBotPageTabName.botOrderList, TradeBotPageTabName.createBotMenu];

/** The "Bots" tab, called "TRADE" in routes, with the user's bots and the catalogue of new ones. */
export default function TradeBotPage() {
  // Reports how long the page takes to open.
  useFitNgvPerf({ me: NavigationRecordScene.TAB_BOT });
  const style = useStyle(styles);
  const st = useStr();
  const { top } = useSafeAreaInsets();
  const navigation = useNavigation<NavigationProp<TabParams, 'TRADE'>>();
  const isSignedIn = useIsLogin();
  const { params } = useRoute<RouteProp<TabParams, 'TRADE'>>();
  // Starts loading the pairs under maintenance, which the forms need later.
  useEffect(() => void SymbolMaintainUtils.isMaintain(), []);
  // Guests have no bots, so they start with the catalogue.
  const defaultTab = isSignedIn ? initialRouteNameInfo.tradeBot : TradeBotPageTabName.createBotMenu;
  // Addresses can contain unknown tabs.
  const visibleTab = names.find((name) => name === params?.tab) ?? defaultTab;
  const { Page } = pages[visibleTab];
  // Without `status`, the list keeps the filter that the user has selected.
  const selectTab = (tab: PageName) => navigation.setParams({ tab, status: undefined });
  return (
    <View style={[style.page, { paddingTop: top }]}>
      <ScreenReaderText role="heading" aria-level={1}>
        {st('bc_bot')}
      </ScreenReaderText>
      <PageTabs
        tabs={names.map((key) => ({ key, title: st(pages[key].title) }))}
        shown={visibleTab}
        onShow={selectTab}
      />
      <Page wanted={params} />
    </View>
  );
}

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
}));
