import { accountInfo } from '@/account/state/accountInfo';
import { publicParams } from '@/base/route/deepLinks';
import { navigationContainerRef } from '@/base/route/navigation';
import { AppStore } from '@/base/store/store';
import { deepLinkPages, signInPages } from './pages';

const clearPrivateParams = () => {
  const state = navigationContainerRef.isReady() && navigationContainerRef.getRootState();
  if (!state) return;
  const routes = state.routes.map((route) =>
    route.name === 'main' || signInPages.has(route.name)
      ? route
      : { ...route, params: publicParams(deepLinkPages, route.name, route.params) },
  );
  navigationContainerRef.resetRoot({ ...state, routes } as typeof state);
};

/**
 * Pages below the current one keep private parameters. After a sign-out, each keeps only those of its address, as after a
 * reload. Sign-in pages keep all, so that the sign-in can continue, and so does `main`, the page with the tabs.
 */
export const keepOnlyAddressParams = () => {
  let { userId } = accountInfo.read();
  return AppStore.subscribe(() => {
    const lastUserId = userId;
    userId = accountInfo.read().userId;
    if (lastUserId && lastUserId !== userId) clearPrivateParams();
  });
};
