import { type NavigationProp, type RouteProp, useNavigation, useRoute } from '@react-navigation/native';
import SlidersHorizontal from 'lucide-react-native/icons/sliders-horizontal';
import { useEffect, useState } from 'react';
import { ScrollView, View } from 'react-native';
import { useIsLogin } from '@/account/state/accountHooks';
import { SignInUpView } from '@/account/views/SignInUpView';
import type { TabParams } from '@/base/route/navigation';
import { createStyles, useStyle } from '@/base/theme/styles';
import { SkeletonRows } from '@/component/list/SkeletonRows';
import { IconRow } from '@/component/row/IconRow';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import { hotProducts } from '@/earn/dual/dualQueries';
import { runningEntries } from '@/earn/dual/orders/runningEntries';
import { availableTrialMoney } from '@/earn/dual/trial/trialFund';
import { StrategyEntry } from '@/earn/screens/dual/create/StrategyEntry';
import { ManagedEntry } from '@/earn/screens/dual/managed/ManagedEntry';
import { HotProductList } from '@/earn/screens/dual/products/HotProductList';
import { openDualProducts, openLinkedProduct } from '@/earn/screens/dual/products/openers';
import { TrialEntry } from '@/earn/screens/dual/trial/TrialEntry';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { useQuery } from '@/network/query/useQuery';
import { isRecord } from '@/network/values';
import { DaulOrderListPage } from './DaulOrderListPage';
import { DualUnpaidInfoCard } from './DualUnpaidInfoCard';

const Running = () => (
  <>
    <ManagedEntry />
    <DaulOrderListPage isOver={false} />
  </>
);
const Past = () => <DaulOrderListPage isOver />;

const tabs = {
  dual_page_products: HotProductList,
  dual_page_running: Running,
  dual_page_history: Past,
} as const;
type TabName = keyof typeof tabs;
const tabNames: TabName[] = ['dual_page_products', 'dual_page_running', 'dual_page_history'];

/** If a link to a product has opened this page, opens the sheet to invest in that product, once. */
const useProductSubscriptionSheet = () => {
  const isLogin = useIsLogin();
  const navigation = useNavigation<NavigationProp<TabParams, 'ARBITRAGE'>>();
  const { params } = useRoute<RouteProp<TabParams, 'ARBITRAGE'>>();
  // Links can have the id among the parameters of the tab, or among those of the page inside it.
  const linkedProductId =
    params?.product_id ?? (isRecord(params?.params) ? params.params.product_id : undefined);
  // The page within the earn tab, whose route is "ARBITRAGE". Here, it is the one for dual investments.
  const screen = params?.screen;
  useEffect(() => {
    if (typeof linkedProductId !== 'string' || !screen || !isLogin) return;
    navigation.setParams({ screen, params: undefined, product_id: undefined });
    void openLinkedProduct(linkedProductId);
  }, [linkedProductId, screen, isLogin, navigation]);
};

/** Selects the tab that the route parameters name, once. */
const useRequestedTab = (selectTab: (part: TabName) => void) => {
  const navigation = useNavigation<NavigationProp<TabParams, 'ARBITRAGE'>>();
  const { params } = useRoute<RouteProp<TabParams, 'ARBITRAGE'>>();
  const requestedName = isRecord(params?.params) ? params.params.part : undefined;
  const requestedTab = tabNames.find((name) => name === requestedName);
  const screen = params?.screen;
  useEffect(() => {
    if (!requestedTab || !screen) return;
    navigation.setParams({ screen, params: undefined });
    selectTab(requestedTab);
  }, [requestedTab, screen, navigation, selectTab]);
};

/** Milliseconds that the products wait for the cards above them. */
const waitLimit = 3000;

/** Whether the cards above the products are loaded. If they appeared later, the user could tap the wrong product. */
const useIsLayoutStable = (isLogin: boolean) => {
  // The card for payouts, and the one for trial funds.
  const entriesQuery = useQuery({ ...runningEntries, enabled: isLogin });
  const trialQuery = useQuery({ ...availableTrialMoney, enabled: isLogin });
  // Starts loading the products at the same time.
  useQuery(hotProducts);
  const [hasTimedOut, setTimedOut] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setTimedOut(true), waitLimit);
    return () => clearTimeout(timer);
  }, []);
  return hasTimedOut || !(entriesQuery.isLoading || trialQuery.isLoading);
};

/** Dual investments on the earn tab: products, running investments and history. */
export const DaulOrderContainer = () => {
  const { st } = useDualTexts();
  const style = useStyle(styles);
  const [selectedTab, selectTab] = useState<TabName>('dual_page_products');
  const isLogin = useIsLogin();
  useProductSubscriptionSheet();
  useRequestedTab(selectTab);
  const isLayoutStable = useIsLayoutStable(isLogin);
  const Content = tabs[selectedTab];
  const content = (
    <>
      {isLogin && <DualUnpaidInfoCard />}
      {selectedTab === 'dual_page_products' && (
        <View>
          <TrialEntry />
          <StrategyEntry />
          <IconRow icon={SlidersHorizontal} title={st('dual_list_all')} onPress={() => openDualProducts()} />
        </View>
      )}
      {isLogin || selectedTab === 'dual_page_products' ? (
        <Content />
      ) : (
        <SignInUpView text={st('no_login_text')} />
      )}
    </>
  );
  return (
    <View style={style.page}>
      <ChoicePills
        choices={tabNames.map((key) => ({ key, title: st(key) }))}
        chosen={selectedTab}
        onChoose={selectTab}
      />
      <ScrollView contentContainerStyle={style.content}>
        {isLayoutStable ? content : <SkeletonRows isInset />}
      </ScrollView>
    </View>
  );
};

const styles = createStyles(() => ({
  page: { flex: 1 },
  content: { gap: 12, paddingHorizontal: 16, paddingTop: 8, paddingBottom: 24 },
}));
