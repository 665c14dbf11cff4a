import { accountInfo } from '@/account/state/accountInfo';
import { navigationContainerRef } from '@/base/route/navigation';
import { publicParams } from '@/base/route/outside';
import { userChange$ } from '@/network/user/userChange';
import { openPages, pagesOfAccount } from './pages';

let { userId } = accountInfo.read();

/**
 * Pages are opened with records of their user, and stay below the one in front. Once that user has left, each keeps what its
 * address tells, as after a reload. The sign-in goes on with what it has.
 */
export const forgetParams = () =>
  userChange$.subscribe(() => {
    const hasLeft = userId !== undefined;
    userId = accountInfo.read().userId;
    const state = navigationContainerRef.isReady() ? navigationContainerRef.getRootState() : undefined;
    if (!hasLeft || !state) return;
    const routes = state.routes.map((route) =>
      route.name === 'main' || pagesOfAccount.has(route.name)
        ? route
        : { ...route, params: publicParams(openPages, route.name, route.params) },
    );
    navigationContainerRef.resetRoot({ ...state, routes } as typeof state);
  });
