import { actionName, defineSlice, dispatch, isAction } from '@/base/store/store';
import type { TrelmMainRouterName } from './names';

// The app has two home pages, each with its own tabs: that of the exchange, and that of the on-chain wallet. This is the state of
// which one is open.

export type HomeMainName = 'main' | TrelmMainRouterName;

interface HomeMainData {
  /** "main" is the home page of the exchange, and the default. */
  name?: HomeMainName;
  /**
   * Despite its name, whether the user has switched between the home pages. The exchange then opens with its home tab instead of
   * the tab that the user has selected for the start of the app.
   */
  switchReady: boolean;
}

const UPDATE = actionName<Partial<HomeMainData>>('TYPE_UPDATE_MAIN_PAGE_NAME');

export const homeMainData = defineSlice<HomeMainData>(
  'homeMainData',
  { switchReady: false },
  (state, action) =>
    isAction(action, UPDATE)
      ? { ...state, ...action.data, switchReady: action.data.switchReady ?? state.switchReady }
      : state,
);

/** Without `switchReady`, its value stays. */
export const updateHomeMainName = (name: HomeMainName | undefined, switchReady?: boolean) => {
  if (name) dispatch(UPDATE, { name, switchReady });
};
