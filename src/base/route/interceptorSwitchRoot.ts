import { CommonActions, StackActions } from '@react-navigation/native';
import { Platform } from 'react-native';
import { Constants } from '@/platform/build/constants';
import { switchAppHomeMain } from './homeMain';
import { navigationContainerRef } from './navigation';
import { type HomeMainName, homeMainData } from './openHome';

/** Names a page inside a page, to any depth. */
interface NestedParams {
  screen?: string;
  params?: NestedParams | object;
}

/** Opens a home page without closing the pages below. If it is open already, returns to it. */
const open = (name: HomeMainName, params?: object) =>
  navigationContainerRef.dispatch(CommonActions.navigate(name, params, { pop: true }));

/**
 * Opens a page inside a home page, on top of the open pages. On Android, if more than one page is open above the first one, these
 * are closed before.
 */
const navigateInside = (route: HomeMainName, nested: NestedParams) => {
  if (!navigationContainerRef.isReady()) return;
  const { screen, params } = nested;
  if (!screen) {
    open(route, { ...nested });
    return;
  }
  const index = navigationContainerRef.getRootState()?.index ?? 0;
  if (Platform.OS === 'android' && index > 1) navigationContainerRef.dispatch(StackActions.popToTop());
  // In the next task, after the pages are closed.
  setTimeout(() => open(route, { screen, params: { ...params } }), 0);
};

/**
 * Opens one of the two home pages, the exchange ("main") or the on-chain wallet ("TrelmMain"), and switches between them if
 * necessary. Calls `callback` for all other pages.
 */
export const interceptorSwitchRoot = (route: string, callback: () => void, params: NestedParams = {}) => {
  if (route !== 'main' && route !== 'TrelmMain') {
    callback();
    return;
  }
  const current = homeMainData.read().name ?? 'main';
  // In Dunra, the sister edition, the wallet opens above the exchange instead of replacing it.
  const isSwitch = route !== current && !(route === 'TrelmMain' && Constants.isDunra);
  if (isSwitch) switchAppHomeMain(route, params);
  else navigateInside(route, params);
};
