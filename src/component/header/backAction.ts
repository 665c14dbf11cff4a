import { navigationContainerRef } from '@/base/route/navigation';

/** Back by one page, where there is one. */
export const goBackIfPossible = () => {
  if (navigationContainerRef.isReady() && navigationContainerRef.canGoBack()) navigationContainerRef.goBack();
};
