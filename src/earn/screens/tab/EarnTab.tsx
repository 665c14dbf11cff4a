import { type NavigationProp, type RouteProp, useNavigation, useRoute } from '@react-navigation/native';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAccountInfoInitialized, useIsLogin } from '@/account/state/accountHooks';
import { initialRouteNameInfo } from '@/base/route/initialRoutes';
import type { TabParams } from '@/base/route/navigation';
import { LocalStorage } from '@/base/store/LocalStorage';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { PageTabs } from '@/component/tabs/PageTabs';
import { ScreenReaderText } from '@/component/text/ScreenReaderText';
import { earnPageNames, type EarnPageName } from '@/earn/products/earnTabPages';
import { Constants } from '@/platform/build/constants';
import { earnPages } from './earnPages';
import { EntryBar } from './EntryBar';

/** One edition of the app has no payment cards. */
const names = earnPageNames.filter((name) => name !== 'CARD' || !Constants.isDunra);

/** The bottom tab "Earn" (route "ARBITRAGE") with its pages. The last opened page is restored after a restart. */
export default function EarnTab() {
  const style = useStyle(styles);
  const st = useStr();
  const { top } = useSafeAreaInsets();
  const navigation = useNavigation<NavigationProp<TabParams, 'ARBITRAGE'>>();
  const { params } = useRoute<RouteProp<TabParams, 'ARBITRAGE'>>();
  const isInitialized = useAccountInfoInitialized();
  const isSignedIn = useIsLogin();
  const isGuest = isInitialized && !isSignedIn;
  // Guests start with arbitrage, as the savings page (`fm_arbitrage`) requires a sign-in. For users, the last page is restored.
  const requestedPage = params?.screen ?? (isGuest ? 'arbitrage_v2' : initialRouteNameInfo.arbitrage);
  const selectedPage = names.find((name) => name === requestedPage) ?? 'fm_arbitrage';
  const { Page } = earnPages[selectedPage];
  const selectPage = (screen: EarnPageName) => {
    LocalStorage.set(LocalStorageKey.KEY_APP_DEFAULT_ARBITRAGE_TAB, screen);
    navigation.setParams({ screen });
  };
  return (
    <View style={[style.page, { paddingTop: top }]}>
      {/* Sighted users see the name of the page in its tabs. */}
      <ScreenReaderText role="heading" aria-level={1}>
        {st('word_earn')}
      </ScreenReaderText>
      <PageTabs
        tabs={names.map((key) => ({ key, title: st(earnPages[key].title) }))}
        shown={selectedPage}
        onShow={selectPage}
      />
      {selectedPage !== 'CARD' && <EntryBar selectedPage={selectedPage} />}
      <Page />
    </View>
  );
}

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
}));
