import { StackActions } from '@react-navigation/native';
import { navigationContainerRef } from '@/base/route/navigation';

/** The page that the user sees. */
export const topRouteName = (): string | undefined => {
  if (!navigationContainerRef.isReady()) return undefined;
  const state = navigationContainerRef.getRootState();
  return state?.routes[state.index]?.name;
};

/** Leaves all pages but the first one. */
export const popToRoot = () => {
  if (navigationContainerRef.isReady()) navigationContainerRef.dispatch(StackActions.popToTop());
};
