import Bot from 'lucide-react-native/icons/bot';
import ChartCandlestick from 'lucide-react-native/icons/chart-candlestick';
import House from 'lucide-react-native/icons/house';
import PiggyBank from 'lucide-react-native/icons/piggy-bank';
import TrendingUp from 'lucide-react-native/icons/trending-up';
import { useHomeMainName } from '@/base/route/homeMain';
import { initialRouteNameInfo } from '@/base/route/initialRoutes';
import { MainTabRouterName } from '@/base/route/names';
import type { TabParams } from '@/base/route/navigation';
import { startTiming } from '@/base/route/navigationTiming';
import { BottomBar, type TabAppearance } from '@/component/tabs/BottomBar';
import { createPageTabs } from '@/platform/page/pageNavigators';
import { tabPages } from './pages';

const Tabs = createPageTabs<TabParams>();

/** Measures how long the bots page takes to open. */
const onOpen = (name: string) => {
  if (name === 'TRADE') startTiming();
};

/** By route name: the bots are in TRADE, and the earn products in ARBITRAGE. */
const tabConfigs: Record<MainTabRouterName, TabAppearance> = {
  VELKOR: { title: 'tabBar_velkor', Icon: House },
  MARKET: { title: 'tabBar_market', Icon: TrendingUp },
  TRADE: { title: 'bc_bot', Icon: Bot },
  TRADE_MANUAL: { title: 'tabBar_trade', Icon: ChartCandlestick },
  ARBITRAGE: { title: 'tabBar_arbitrage_1', Icon: PiggyBank },
};

/** The bottom tabs, which are the first page of the app. */
export const MainTabs = () => {
  // `switchReady`: the user has switched between the exchange and the on-chain wallet. The first tab then opens instead of the one
  // that the user has chosen to start with.
  const { switchReady } = useHomeMainName();
  return (
    <Tabs.Navigator
      initialRouteName={switchReady ? 'VELKOR' : initialRouteNameInfo.initMain}
      screenOptions={{ headerShown: false }}
      tabBar={(props) => <BottomBar {...props} appearances={tabConfigs} onOpen={onOpen} />}
    >
      {Object.values(MainTabRouterName).map((name) => (
        <Tabs.Screen key={name} name={name} component={tabPages[name].Page} />
      ))}
    </Tabs.Navigator>
  );
};
