/*
 * Draws the tabs and decides what each one may show. Products are visible to everyone, while
 * signed-out users get a sign-in view in place of running and past investments. Until the queries
 * behind the upper cards have settled, or a time limit has passed, skeleton rows stand in for the
 * whole scroll content. The selected tab is local state, and its setter also goes to the hook that
 * handles a requested tab.
 */
import SlidersHorizontal from 'lucide-react-native/icons/sliders-horizontal';
import { type ComponentType, useEffect, useState } from 'react';
import { ScrollView, View } from 'react-native';
import { useIsLogin } from '@/account/state/accountHooks';
import { SignInUpView } from '@/account/views/SignInUpView';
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
import { openDualProducts } from '@/earn/screens/dual/products/openers';
import { TrialEntry } from '@/earn/screens/dual/trial/TrialEntry';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { useQuery } from '@/network/query/useQuery';
import { DaulOrderListPage } from './DaulOrderListPage';
import { DualUnpaidInfoCard } from './DualUnpaidInfoCard';
import {
  type DualTabName,
  dualTabNames,
  useProductSubscriptionSheet,
  useRequestedTab,
} from './useDualRouteParams';

/**
 * `tabs` takes components without props, so this wrapper and `Past` each fix the value of `isOver`
 * for the shared list page.
 */
const Running = () => (
  <>
    <ManagedEntry />
    <DaulOrderListPage isOver={false} />
  </>
);
const Past = () => <DaulOrderListPage isOver />;

/**
 * The `Record` type demands a component for each tab name, so a name added to `DualTabName`
 * doesn't compile until it has an entry here.
 */
const tabs: Record<DualTabName, ComponentType> = {
  dual_page_products: HotProductList,
  dual_page_running: Running,
  dual_page_history: Past,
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
  // The empty dependency list starts the limit once, at mount, so signing in later doesn't restart
  // it. The cleanup stops the timer if the page is left before it fires.
  useEffect(() => {
    const timer = setTimeout(() => setTimedOut(true), waitLimit);
    return () => clearTimeout(timer);
  }, []);
  // Both queries must have stopped loading: if one is done after 500 ms and the other still loads,
  // this stays false until the 3000 ms are over. Once the timer has fired, the result stays true,
  // so a later load can't bring the skeleton back.
  return hasTimedOut || !(entriesQuery.isLoading || trialQuery.isLoading);
};

/** Dual investments on the earn tab: products, running investments and history. "Daul" is a misspelling of "dual". */
export const DaulOrderContainer = () => {
  const { st } = useDualTexts();
  const style = useStyle(styles);
  const [selectedTab, selectTab] = useState<DualTabName>('dual_page_products');
  const isLogin = useIsLogin();
  useProductSubscriptionSheet();
  useRequestedTab(selectTab);
  const isLayoutStable = useIsLayoutStable(isLogin);
  const Content = tabs[selectedTab];
  // These elements are created on each render, but mounted only once the layout is stable. The
  // hooks inside `Content` don't run before that, which is why the products are already requested
  // in `useIsLayoutStable`.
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
        choices={dualTabNames.map((key) => ({ key, title: st(key) }))}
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
