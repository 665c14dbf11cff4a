import { useSlice } from '@/base/store/useSlice';
import { navigationContainerRef } from './navigation';
import { type HomeMainName, homeMainData, updateHomeMainName } from './openHome';

export const useHomeMainName = () => useSlice(homeMainData);

/** Leaves one home for the other. */
export const switchAppHomeMain = (name: HomeMainName, params?: object) => {
  updateHomeMainName(name, true);
  if (navigationContainerRef.isReady()) navigationContainerRef.resetRoot({ routes: [{ name, params }] });
};
