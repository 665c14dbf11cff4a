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
import { trialOffer } from '@/earn/dual/trial/trialFund';
import { StrategyEntry } from '@/earn/screens/dual/create/StrategyEntry';
import { HotProductList } from '@/earn/screens/dual/products/HotProductList';
import { openDualProducts, openLinkedProduct } from '@/earn/screens/dual/products/openers';
import { TrialEntry } from '@/earn/screens/dual/trial/TrialEntry';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { useQuery } from '@/network/query/useQuery';
import { isRecord } from '@/network/values';
import { DaulOrderListPage } from './DaulOrderListPage';
import { DualUnpaidInfoCard } from './DualUnpaidInfoCard';

const Running = () => <DaulOrderListPage isOver={false} />;
const Past = () => <DaulOrderListPage isOver />;

const parts = {
  dual_page_products: HotProductList,
  dual_page_running: Running,
  dual_page_history: Past,
} as const;
type Part = keyof typeof parts;
const names: Part[] = ['dual_page_products', 'dual_page_running', 'dual_page_history'];

/** Opens the product of a link once. */
const useProductSubscriptionSheet = () => {
  const isLogin = useIsLogin();
  const navigation = useNavigation<NavigationProp<TabParams, 'ARBITRAGE'>>();
  const { params } = useRoute<RouteProp<TabParams, 'ARBITRAGE'>>();
  const linked = params?.product_id ?? (isRecord(params?.params) ? params.params.product_id : undefined);
  const screen = params?.screen;
  useEffect(() => {
    if (typeof linked !== 'string' || !screen || !isLogin) return;
    navigation.setParams({ screen, params: undefined, product_id: undefined });
    void openLinkedProduct(linked);
  }, [linked, screen, isLogin, navigation]);
};

/** Selects the tab that the route parameters name, once. */
const useRequestedTab = (show: (part: Part) => void) => {
  const navigation = useNavigation<NavigationProp<TabParams, 'ARBITRAGE'>>();
  const { params } = useRoute<RouteProp<TabParams, 'ARBITRAGE'>>();
  const requested = isRecord(params?.params) ? params.params.part : undefined;
  const part = names.find((name) => name === requested);
  const screen = params?.screen;
  useEffect(() => {
    if (!part || !screen) return;
    navigation.setParams({ screen, params: undefined });
    show(part);
  }, [part, screen, navigation, show]);
};

/** Milliseconds that the products wait for the cards above them. */
const waitLimit = 3000;

/** Whether the cards above the products are loaded. If they appeared later, the user could tap the wrong product. */
const useIsLayoutStable = (isLogin: boolean) => {
  const ended = useQuery({ ...runningEntries, enabled: isLogin });
  const trial = useQuery({ ...trialOffer, enabled: isLogin });
  // Starts loading the products at the same time.
  useQuery(hotProducts);
  const [isLate, setLate] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setLate(true), waitLimit);
    return () => clearTimeout(timer);
  }, []);
  return isLate || !(ended.isLoading || trial.isLoading);
};

/** Dual investments on the earn tab: products, running investments and history. */
export const DaulOrderContainer = () => {
  const { st } = useDualTexts();
  const style = useStyle(styles);
  const [shown, show] = useState<Part>('dual_page_products');
  const isLogin = useIsLogin();
  useProductSubscriptionSheet();
  useRequestedTab(show);
  const isLayoutStable = useIsLayoutStable(isLogin);
  const Content = parts[shown];
  const content = (
    <>
      {isLogin && <DualUnpaidInfoCard />}
      {shown === 'dual_page_products' && (
        <View>
          <TrialEntry />
          <StrategyEntry />
          <IconRow
            icon={SlidersHorizontal}
            title={st('dual_list_all')}
            text={st('dual_list_all_text')}
            onPress={() => openDualProducts()}
          />
        </View>
      )}
      {isLogin || shown === 'dual_page_products' ? <Content /> : <SignInUpView text={st('dual_guest')} />}
    </>
  );
  return (
    <View style={style.page}>
      <ChoicePills choices={names.map((key) => ({ key, title: st(key) }))} chosen={shown} onChoose={show} />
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
