import { useSyncExternalStore } from 'react';
import { MainTabRouterName } from './names';
import { navigationContainerRef } from './navigation';

const follow = (tell: () => void) => navigationContainerRef.addListener('state', tell);
const isInFront = () =>
  navigationContainerRef.isReady() &&
  navigationContainerRef.getCurrentRoute()?.name === MainTabRouterName.VELKOR;

/** Whether no page lies over the home page, for what stands beside the pages. */
export const useHomeInFront = (): boolean => useSyncExternalStore(follow, isInFront, isInFront);
