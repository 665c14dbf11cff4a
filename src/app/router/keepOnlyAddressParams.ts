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
 * After a sign-out or a change of the user, removes the last user's data from the parameters of all open pages. Each page keeps
 * only those in its address, as after a reload. Exceptions are sign-in pages, so that the sign-in can continue, and `main`, the
 * page with the tabs.
 */
export const keepOnlyAddressParams = () => {
  let { userId } = accountInfo.read();
  return AppStore.subscribe(() => {
    const lastUserId = userId;
    userId = accountInfo.read().userId;
    if (lastUserId && lastUserId !== userId) clearPrivateParams();
  });
};
