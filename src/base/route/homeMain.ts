import { useSlice } from '@/base/store/useSlice';
import { navigationContainerRef } from './navigation';
import { type HomeMainName, homeMainData, updateHomeMainName } from './openHome';

export const useHomeMainName = () => useSlice(homeMainData);

/** Switches between the home pages of the exchange ("main") and the on-chain wallet ("TrelmMain"). */
export const switchAppHomeMain = (name: HomeMainName, params?: object) => {
  // `true` opens the exchange with its home tab instead of the start tab.
  updateHomeMainName(name, true);
  if (navigationContainerRef.isReady()) navigationContainerRef.resetRoot({ routes: [{ name, params }] });
};
