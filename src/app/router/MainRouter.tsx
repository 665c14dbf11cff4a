import { DarkTheme, DefaultTheme, type LinkingOptions, NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { accountInfo } from '@/account/state/accountInfo';
import { MainRouterName } from '@/base/route/names';
import { navigationContainerRef, type StackParams } from '@/base/route/navigation';
import { BuildConfig } from '@/base/texts/BuildConfig';
import { useTheme } from '@/base/theme/styles';
import { NotAvailablePage } from '../page/NotAvailablePage';
import { NotFoundPage } from '../page/NotFoundPage';
import { addressOf } from './addressOf';
import { HooksHolderView } from './HooksHolderView';
import { initialRouteNameInfo } from './initialRoutes';
import { createLoginGate } from './loginGate';
import { MainTabs } from './MainTabs';
import { stackPages } from './pages';

const Stack = createNativeStackNavigator<StackParams>();
const loginGate = createLoginGate(() => Boolean(accountInfo.read().userId));

const { main: _main, link: _link, ...pageNames } = MainRouterName;
const pages = Object.values(pageNames);

const systemFont = { fontFamily: 'System', fontWeight: '400' } as const;
const fonts = {
  regular: systemFont,
  medium: systemFont,
  bold: { ...systemFont, fontWeight: '600' },
  heavy: { ...systemFont, fontWeight: '600' },
} as const;

const startsAtHome = initialRouteNameInfo.initMain === 'VELKOR';

/** Each page stands at an address of its name; any other address is not found. */
const linking: LinkingOptions<StackParams> = {
  prefixes: ['velkor://'],
  getPathFromState: addressOf,
  config: {
    initialRouteName: 'main',
    screens: {
      ...Object.fromEntries(pages.map((name) => [name, name])),
      main: {
        path: '',
        screens: {
          VELKOR: startsAtHome ? '' : 'home',
          MARKET: 'market',
          TRADE: 'bots',
          TRADE_MANUAL: 'trade',
          ARBITRAGE: 'earn',
        },
      },
      notFound: '*',
    },
  },
};

export const MainRouter = () => {
  const theme = useTheme();
  const base = theme.isDark ? DarkTheme : DefaultTheme;
  return (
    <NavigationContainer
      ref={navigationContainerRef}
      linking={linking}
      documentTitle={{ formatter: () => BuildConfig.getAppShortName() }}
      theme={{ ...base, fonts, colors: { ...base.colors, background: theme.bg } }}
    >
      <HooksHolderView />
      <Stack.Navigator
        initialRouteName={initialRouteNameInfo.homeMain}
        screenOptions={{ headerShown: false }}
        UNSTABLE_router={loginGate}
      >
        <Stack.Screen name="main" component={MainTabs} />
        {pages.map((name) => (
          <Stack.Screen key={name} name={name} component={stackPages[name].Page} />
        ))}
        <Stack.Screen name="TrelmMain" component={NotAvailablePage} />
        <Stack.Screen name="notFound" component={NotFoundPage} />
      </Stack.Navigator>
    </NavigationContainer>
  );
};
