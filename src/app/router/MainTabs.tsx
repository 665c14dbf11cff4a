import { type BottomTabBarButtonProps, createBottomTabNavigator } from '@react-navigation/bottom-tabs';
import { PlatformPressable } from '@react-navigation/elements';
import type { LucideIcon } from 'lucide-react-native';
import Bot from 'lucide-react-native/icons/bot';
import ChartCandlestick from 'lucide-react-native/icons/chart-candlestick';
import House from 'lucide-react-native/icons/house';
import PiggyBank from 'lucide-react-native/icons/piggy-bank';
import TrendingUp from 'lucide-react-native/icons/trending-up';
import { lazy, type ReactElement, Suspense, useState } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { MainTabRouterName } from '@/base/route/names';
import type { TabParams } from '@/base/route/navigation';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { useHomeMainName } from '@/base/route/homeMain';
import { useMeantPress } from '@/component/button/meantPress';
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

const TabButton = ({ onPress, ...props }: BottomTabBarButtonProps) => (
  <PlatformPressable {...props} onPress={useMeantPress(onPress).onPress} />
);

/** Comes with the first tap, and is no loss if it doesn't. */
const PressedIcon = lazy(() =>
  import('./PressedIcon').catch(() => ({ default: ({ children }: { children: ReactElement }) => children })),
);

/** The bottom tabs, the app's first page. */
export const MainTabs = () => {
  const st = useStr();
  const theme = useTheme();
  const { bottom } = useSafeAreaInsets();
  const { switchReady } = useHomeMainName();
  const [pressed, setPressed] = useState<string>();
  return (
    <Tab.Navigator
      initialRouteName={switchReady ? 'VELKOR' : initialRouteNameInfo.initMain}
      screenListeners={({ route }) => ({ tabPress: () => setPressed(route.name) })}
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
          options={{
            title: st(title),
            tabBarButton: TabButton,
            tabBarIcon: ({ color }) => {
              const icon = <Icon size={24} color={color} />;
              if (name !== pressed) return icon;
              return (
                <Suspense fallback={icon}>
                  <PressedIcon>{icon}</PressedIcon>
                </Suspense>
              );
            },
          }}
        />
      ))}
    </Tab.Navigator>
  );
};
