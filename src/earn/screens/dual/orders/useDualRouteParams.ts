import { type NavigationProp, type RouteProp, useNavigation, useRoute } from '@react-navigation/native';
import { useEffect } from 'react';
import { useIsLogin } from '@/account/state/accountHooks';
import type { TabParams } from '@/base/route/navigation';
import { openLinkedProduct } from '@/earn/screens/dual/products/openers';
import { isRecord } from '@/network/values';

// Dual investments are a page of the earn tab, whose route is "ARBITRAGE". The route's parameters contain the page (`screen`) and
// parameters for the page (`params`). These hooks apply the latter once, and then remove them from the route. Without `screen`, the
// user has opened the tab without any parameters.

export const dualTabNames = ['dual_page_products', 'dual_page_running', 'dual_page_history'] as const;
export type DualTabName = (typeof dualTabNames)[number];

/** If a link to a product has opened this page, opens the sheet to invest in that product, once. */
export const useProductSubscriptionSheet = () => {
  const isLogin = useIsLogin();
  const navigation = useNavigation<NavigationProp<TabParams, 'ARBITRAGE'>>();
  const { params } = useRoute<RouteProp<TabParams, 'ARBITRAGE'>>();
  // Links can have the id among the parameters of the tab, or among those of the page inside it.
  const linkedProductId =
    params?.product_id ?? (isRecord(params?.params) ? params.params.product_id : undefined);
  const screen = params?.screen;
  useEffect(() => {
    if (typeof linkedProductId !== 'string' || !screen || !isLogin) return;
    navigation.setParams({ screen, params: undefined, product_id: undefined });
    void openLinkedProduct(linkedProductId);
  }, [linkedProductId, screen, isLogin, navigation]);
};

/** Selects the tab that the route parameters name, once. */
export const useRequestedTab = (selectTab: (part: DualTabName) => void) => {
  const navigation = useNavigation<NavigationProp<TabParams, 'ARBITRAGE'>>();
  const { params } = useRoute<RouteProp<TabParams, 'ARBITRAGE'>>();
  const requestedName = isRecord(params?.params) ? params.params.part : undefined;
  const requestedTab = dualTabNames.find((name) => name === requestedName);
  const screen = params?.screen;
  useEffect(() => {
    if (!requestedTab || !screen) return;
    navigation.setParams({ screen, params: undefined });
    selectTab(requestedTab);
  }, [requestedTab, screen, navigation, selectTab]);
};
