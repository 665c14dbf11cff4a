import { navigationContainerRef } from '@/base/route/navigation';

/** Goes back one page, if possible. */
export const goBackIfPossible = () => {
  if (navigationContainerRef.isReady() && navigationContainerRef.canGoBack()) navigationContainerRef.goBack();
};
