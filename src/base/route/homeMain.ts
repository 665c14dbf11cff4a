import { defineSlice, dispatch } from '../store/store';
import { useSlice } from '../store/useSlice';
import type { MainRouterName, TrelmMainRouterName } from './names';
import { navigationContainerRef } from './navigation';

export type HomeMainName = typeof MainRouterName.main | TrelmMainRouterName;

interface HomeMainData {
  name?: HomeMainName;
  switchReady: boolean;
}

const UPDATE = 'TYPE_UPDATE_MAIN_PAGE_NAME';

/** Which of the app's two homes is open: the exchange or the on-chain wallet. */
export const homeMainData = defineSlice<HomeMainData>(
  'homeMainData',
  { switchReady: false },
  (state, { type, data }) => {
    if (type !== UPDATE) return state;
    const update = data as Partial<HomeMainData>;
    return { ...state, ...update, switchReady: update.switchReady ?? state.switchReady };
  },
);

export const useHomeMainName = () => useSlice(homeMainData);

export const updateHomeMainName = (name: HomeMainName | undefined, switchReady?: boolean) => {
  if (name) dispatch(UPDATE, { name, switchReady });
};

/** Leaves one home for the other. */
export const switchAppHomeMain = (name: HomeMainName, params?: object) => {
  updateHomeMainName(name, true);
  if (navigationContainerRef.isReady()) navigationContainerRef.resetRoot({ routes: [{ name, params }] });
};
