import { useSyncExternalStore } from 'react';
import { MainTabRouterName } from './names';
import { navigationContainerRef } from './navigation';

const follow = (onChange: () => void) => navigationContainerRef.addListener('state', onChange);
const isInFront = () =>
  navigationContainerRef.isReady() &&
  navigationContainerRef.getCurrentRoute()?.name === MainTabRouterName.VELKOR;

/** Whether the home page is visible, for components outside of the pages. */
export const useIsHomeVisible = (): boolean => useSyncExternalStore(follow, isInFront, isInFront);
