import { type NavigationProp, type RouteProp, useNavigation, useRoute } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { ScrollView, View } from 'react-native';
import { useIsLogin } from '@/account/state/accountHooks';
import { SignInUpView } from '@/account/views/SignInUpView';
import type { TabParams } from '@/base/route/navigation';
import { createStyles, useStyle } from '@/base/theme/styles';
import { PagedRows } from '@/component/list/PagedRows';
import { usePagedList } from '@/component/list/usePagedList';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import { useQuery } from '@/network/query/useQuery';
import { isRecord } from '@/network/values';
import { isDCAutoOrder } from '../../../dual/auto/autoState';
import { dualBots, type DualEntry, dualHistory, dualOrders } from '../../../dual/questions';
import { StructuredOverviewBarGraph } from './StructuredOverviewBarGraph';
import { DualBotRow } from './DualBotRow';
import { DualOrderRow } from './DualOrderRow';
import { DualUnpaidInfoCard } from './DualUnpaidInfoCard';
import { HotProductList } from '../products/HotProductList';
import { openLinkedProduct } from '../products/openers';
import { useDualWords } from '../useDualWords';

const rowOf = (entry: DualEntry) =>
  isDCAutoOrder(entry) ? (
    <DualBotRow key={entry.hm_order_id} bot={entry} />
  ) : (
    <DualOrderRow key={entry.client_dual_id} order={entry} />
  );

const Running = () => {
  const { $st } = useDualWords();
  const orders = useQuery({ ...dualOrders, pollEvery: 30_000 });
  const bots = useQuery({ ...dualBots, pollEvery: 30_000 });
  const refetch = () => [orders, bots].forEach((part) => part.error && void part.refetch());
  // Half of the money would be a false answer.
  const rows = orders.data && bots.data && [...bots.data, ...orders.data.records];
  return (
    <PagedRows
      rows={rows}
      list={{ error: orders.error ?? bots.error, refetch }}
      none={$st('dual_running_none')}
    >
      {rowOf}
    </PagedRows>
  );
};

const Past = () => {
  const { $st } = useDualWords();
  return (
    <>
      <StructuredOverviewBarGraph />
      <PagedRows pages={usePagedList(dualHistory)} none={$st('dual_history_none')}>
        {rowOf}
      </PagedRows>
    </>
  );
};

const parts = {
  dual_page_products: HotProductList,
  dual_page_running: Running,
  dual_page_history: Past,
} as const;
type Part = keyof typeof parts;
const names: Part[] = ['dual_page_products', 'dual_page_running', 'dual_page_history'];

/** Opens the product that a link to the page names, once. */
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

/** Whoever comes from what they have sees that first. */
const useAskedPart = (show: (part: Part) => void) => {
  const navigation = useNavigation<NavigationProp<TabParams, 'ARBITRAGE'>>();
  const { params } = useRoute<RouteProp<TabParams, 'ARBITRAGE'>>();
  const asked = isRecord(params?.params) ? params.params.part : undefined;
  const part = names.find((name) => name === asked);
  const screen = params?.screen;
  useEffect(() => {
    if (!part || !screen) return;
    navigation.setParams({ screen, params: undefined });
    show(part);
  }, [part, screen, navigation, show]);
};

/** The page of dual investments: what can be invested in, what runs, and what has become of it. */
export const DaulOrderContainer = () => {
  const { $st } = useDualWords();
  const style = useStyle(styles);
  const [shown, show] = useState<Part>('dual_page_products');
  const isLogin = useIsLogin();
  useProductSubscriptionSheet();
  useAskedPart(show);
  const Content = parts[shown];
  return (
    <View style={style.page}>
      <ChoicePills choices={names.map((key) => ({ key, title: $st(key) }))} chosen={shown} onChoose={show} />
      <ScrollView contentContainerStyle={style.content}>
        {isLogin && <DualUnpaidInfoCard />}
        {isLogin || shown === 'dual_page_products' ? <Content /> : <SignInUpView text={$st('dual_guest')} />}
      </ScrollView>
    </View>
  );
};

const styles = createStyles(() => ({
  page: { flex: 1 },
  content: { gap: 12, paddingHorizontal: 16, paddingTop: 8, paddingBottom: 24 },
}));
