import { createBottomTabNavigator } from '@react-navigation/bottom-tabs';
import type { LucideIcon } from 'lucide-react-native';
import Bot from 'lucide-react-native/icons/bot';
import ChartCandlestick from 'lucide-react-native/icons/chart-candlestick';
import House from 'lucide-react-native/icons/house';
import PiggyBank from 'lucide-react-native/icons/piggy-bank';
import TrendingUp from 'lucide-react-native/icons/trending-up';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { MainTabRouterName } from '@/base/route/names';
import type { TabParams } from '@/base/route/navigation';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { useHomeMainName } from '@/base/route/homeMain';
import { initialRouteNameInfo } from '@/base/route/initialRoutes';
import { tabPages } from './pages';

const Tab = createBottomTabNavigator<TabParams>();

const tabs: { name: MainTabRouterName; title: PlainMessageId; icon: LucideIcon }[] = [
  { name: 'VELKOR', title: 'tabBar_velkor', icon: House },
  { name: 'MARKET', title: 'tabBar_market', icon: TrendingUp },
  { name: 'TRADE', title: 'bc_bot', icon: Bot },
  { name: 'TRADE_MANUAL', title: 'tabBar_trade', icon: ChartCandlestick },
  { name: 'ARBITRAGE', title: 'tabBar_arbitrage_1', icon: PiggyBank },
];

/** The bottom tabs, the app's first page. */
export const MainTabs = () => {
  const st = useStr();
  const theme = useTheme();
  const { bottom } = useSafeAreaInsets();
  const { switchReady } = useHomeMainName();
  return (
    <Tab.Navigator
      initialRouteName={switchReady ? 'VELKOR' : initialRouteNameInfo.initMain}
      screenOptions={{
        headerShown: false,
        tabBarActiveTintColor: theme.accent,
        tabBarInactiveTintColor: theme.secondary,
        tabBarLabelStyle: { fontSize: 11 },
        tabBarStyle: {
          height: 56 + bottom,
          backgroundColor: theme.bg,
          borderTopColor: theme.divider,
        },
      }}
    >
      {tabs.map(({ name, title, icon: Icon }) => (
        <Tab.Screen
          key={name}
          name={name}
          component={tabPages[name].Page}
          options={{ title: st(title), tabBarIcon: ({ color }) => <Icon size={24} color={color} /> }}
        />
      ))}
    </Tab.Navigator>
  );
};
