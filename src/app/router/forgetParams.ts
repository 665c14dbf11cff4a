import { accountInfo } from '@/account/state/accountInfo';
import { navigationContainerRef } from '@/base/route/navigation';
import { publicParams } from '@/base/route/outside';
import { AppStore } from '@/base/store/store';
import { openPages, pagesOfSignIn } from './pages';

const forget = () => {
  const state = navigationContainerRef.isReady() && navigationContainerRef.getRootState();
  if (!state) return;
  const routes = state.routes.map((route) =>
    route.name === 'main' || pagesOfSignIn.has(route.name)
      ? route
      : { ...route, params: publicParams(openPages, route.name, route.params) },
  );
  navigationContainerRef.resetRoot({ ...state, routes } as typeof state);
};

/**
 * Pages are opened with records of their user, and stay below the one in front. Once that user has left, each keeps what its
 * address tells, as after a reload. The sign-in goes on with what it has.
 */
export const forgetParams = () => {
  let { userId } = accountInfo.read();
  return AppStore.subscribe(() => {
    const last = userId;
    userId = accountInfo.read().userId;
    if (last && last !== userId) forget();
  });
};
