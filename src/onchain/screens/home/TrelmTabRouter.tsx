import Compass from 'lucide-react-native/icons/compass';
import TrendingUp from 'lucide-react-native/icons/trending-up';
import Wallet from 'lucide-react-native/icons/wallet';
import { View } from 'react-native';
import { BiometryUtils } from '@/account/deviceKeys/BiometryUtils';
import { useSupportBiometricAuthForTrelm } from '@/account/deviceKeys/useSupportBiometricAuthForTrelm';
import { SignedInOnly } from '@/account/views/SignedInOnly';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { lazyView } from '@/component/loading/lazyView';
import { PageLoading } from '@/component/loading/PageLoading';
import { BottomBar, type TabAppearance } from '@/component/tabs/BottomBar';
import { ScreenReaderText } from '@/component/text/ScreenReaderText';
import type { TrelmTabParams } from '@/onchain/routes';
import { Constants } from '@/platform/build/constants';
import { createPageTabs } from '@/platform/page/pageNavigators';
import { TrelmHomeNav } from './TrelmHomeNav';
import { TrelmUnsupportedView } from './TrelmUnsupportedView';
import { useWalletUpdates } from './useWalletUpdates';
import WalletAccountPage from './WalletAccountPage';

type TabName = keyof TrelmTabParams;

const Tabs = createPageTabs<TrelmTabParams>();

// "tlerm" is a misspelling in the name of the page.
const tabAppearances: Record<TabName, TabAppearance> = {
  tlerm_my_wallet: { title: 'word_wallet', Icon: Wallet },
  trelm_market: { title: 'onchain_tab_market', Icon: TrendingUp },
  trelm_discover: { title: 'onchain_tab_discover', Icon: Compass },
};

const lazyOptions = { name: 'onchain', fallback: <PageLoading /> };
const Market = lazyView(
  async () => (await import('@/onchain/screens/market/WalletMarketPage')).default,
  lazyOptions,
).View;
const Discover = lazyView(
  async () => (await import('@/onchain/screens/discover/WalletDiscoverPage')).default,
  lazyOptions,
).View;

const WalletTabs = () => {
  useWalletUpdates();
  return (
    <Tabs.Navigator
      screenOptions={{ headerShown: false }}
      tabBar={(props) => <BottomBar {...props} appearances={tabAppearances} />}
    >
      <Tabs.Screen name="tlerm_my_wallet" component={WalletAccountPage} />
      <Tabs.Screen name="trelm_market" component={Market} />
      <Tabs.Screen name="trelm_discover" component={Discover} />
    </Tabs.Navigator>
  );
};

/** The on-chain wallet with its tabs: balance, market and trades of other users. */
export default function TrelmTabRouter() {
  const st = useStr();
  const style = useStyle(styles);
  // `true` checks the device immediately.
  const { isSupportTrelm, isSupportLoading } = useSupportBiometricAuthForTrelm(true);
  // The user has to confirm each operation of the wallet, with biometrics or the phone's passcode (`isSupportTrelm`). Browsers,
  // and phones that can't protect a key, use codes instead. The wallet stays closed on Android versions before 9, and on phones
  // that need a sensor but have none.
  const usesCodes = Constants.os === 'web' || BiometryUtils.isDeviceWithoutKey();
  const isOpen = isSupportTrelm || usesCodes;
  return (
    <View style={style.page}>
      <ScreenReaderText role="heading" aria-level={1}>
        {st('word_wallet')}
      </ScreenReaderText>
      <TrelmHomeNav />
      {isOpen && (
        <SignedInOnly>
          <WalletTabs />
        </SignedInOnly>
      )}
      {!isOpen && (isSupportLoading ? <PageLoading /> : <TrelmUnsupportedView />)}
    </View>
  );
}

const styles = createStyles((t) => ({ page: { flex: 1, backgroundColor: t.bg } }));
