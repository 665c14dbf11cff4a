import { CommonActions } from '@react-navigation/native';
import { navigationContainerRef } from '@/base/route/navigation';

export type OpenPage = NonNullable<ReturnType<typeof navigationContainerRef.getRootState>>['routes'][number];

/** Removes or changes pages anywhere in the navigation stack. `change` returns undefined to remove a page. */
export const changePages = (change: (route: OpenPage) => OpenPage | undefined) => {
  const state = navigationContainerRef.isReady() ? navigationContainerRef.getRootState() : undefined;
  if (!state) return;
  const routes = state.routes.flatMap((route) => change(route) ?? []);
  if (routes.length < state.routes.length || routes.some((route, index) => route !== state.routes[index]))
    navigationContainerRef.dispatch(CommonActions.reset({ ...state, routes, index: routes.length - 1 }));
};
