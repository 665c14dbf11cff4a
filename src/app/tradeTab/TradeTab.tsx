import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAccountInfoInitialized } from '@/account/state/accountHooks';
import { accountInfo } from '@/account/state/accountInfo';
import { lazyPage } from '@/app/page/lazyPage';
import { initialRouteNameInfo } from '@/base/route/initialRoutes';
import { LocalStorage } from '@/base/store/LocalStorage';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { PageLoading } from '@/component/loading/PageLoading';
import { PageTabs } from '@/component/tabs/PageTabs';
import { TradeSkeleton } from '@/market/views/placeholders/TradeSkeleton';
import { currentValueOf } from '@/network/store/currentValueOf';
import type { TradeTabPages } from '@/order/tradePage';
import { createPageTabs, type PageBarProps } from '@/platform/page/pageNavigators';
import { TradeTabSkeleton } from './TradeTabSkeleton';

const Tab = createPageTabs<TradeTabPages>();

const spot = lazyPage(
  () => import('@/spot/screens/page/SpotTradePage'),
  'spot',
  <TradeSkeleton kind="spot" />,
);
const futures = lazyPage(
  () => import('@/futures/screens/page/FuturesTradePage'),
  'futures',
  <TradeSkeleton kind="futures" />,
);

const convert = lazyPage(() => import('@/spot/screens/convert/ConvertPage'), 'spot', <PageLoading />);

/** Titles by page name. "manual" is spot trading. */
const titles = {
  manual: 'word_spot',
  futures_perp: 'word_futures',
  swap: 'trade_tab_convert',
} as const;
const isTradePage = (name: string): name is keyof typeof titles => name in titles;

/** Tabs for spot, futures and conversion. The last selection is restored at the next start, except for conversion. */
const MarketTabs = ({ state, navigation }: PageBarProps) => {
  const st = useStr();
  const style = useStyle(styles);
  const { top } = useSafeAreaInsets();
  const choose = (name: string) => {
    LocalStorage.set(LocalStorageKey.KEY_APP_DEFAULT_TRADE_MANUAL_TAB, name);
    navigation.navigate(name);
  };
  return (
    <View style={[style.choice, { paddingTop: top }]}>
      <PageTabs
        tabs={state.routes.map(({ name }) => ({
          key: name,
          title: isTradePage(name) ? st(titles[name]) : name,
        }))}
        shown={state.routes[state.index]?.name}
        onShow={choose}
      />
    </View>
  );
};

/** The last selected page. Without a selection, futures for users with a futures account, and spot for all others. */
const initialPage = (): keyof typeof titles => {
  const { userId, isEnableManualAccount: hasFuturesAccount } = accountInfo.read();
  const hasChosen = Boolean(
    currentValueOf(LocalStorage.get(LocalStorageKey.KEY_APP_DEFAULT_TRADE_MANUAL_TAB)),
  );
  if (!hasChosen && (!userId || hasFuturesAccount === false)) return 'manual';
  // Read from the storage when the app started: futures without a selection, and spot if the conversion was selected.
  const { tradeManual } = initialRouteNameInfo;
  return isTradePage(tradeManual) ? tradeManual : 'futures_perp';
};

/** Trading without bots: spot, futures and conversion. */
export default function TradeTab() {
  // If the app starts on this tab, the account is still loading.
  if (!useAccountInfoInitialized()) return <TradeTabSkeleton />;
  return (
    <Tab.Navigator
      initialRouteName={initialPage()}
      backBehavior="history"
      screenOptions={{ headerShown: false, tabBarPosition: 'top' }}
      tabBar={(props) => <MarketTabs {...props} />}
    >
      <Tab.Screen name="manual" component={spot.Page} />
      <Tab.Screen name="futures_perp" component={futures.Page} />
      <Tab.Screen name="swap" component={convert.Page} />
    </Tab.Navigator>
  );
}

const styles = createStyles((t) => ({
  choice: { backgroundColor: t.bg },
}));
