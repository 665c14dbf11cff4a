import { actionName, defineSlice, dispatch, isAction } from '@/base/store/store';
import type { TrelmMainRouterName } from './names';

export type HomeMainName = 'main' | TrelmMainRouterName;

interface HomeMainData {
  /** "main" is the home page of the exchange, and the default. */
  name?: HomeMainName;
  /** The user has switched between the home pages: the exchange then opens with its home tab, not with the user's start tab. */
  switchReady: boolean;
}

const UPDATE = actionName<Partial<HomeMainData>>('TYPE_UPDATE_MAIN_PAGE_NAME');

/** The current home page: that of the exchange, or of the on-chain wallet. */
export const homeMainData = defineSlice<HomeMainData>(
  'homeMainData',
  { switchReady: false },
  (state, action) =>
    isAction(action, UPDATE)
      ? { ...state, ...action.data, switchReady: action.data.switchReady ?? state.switchReady }
      : state,
);

export const updateHomeMainName = (name: HomeMainName | undefined, switchReady?: boolean) => {
  if (name) dispatch(UPDATE, { name, switchReady });
};
