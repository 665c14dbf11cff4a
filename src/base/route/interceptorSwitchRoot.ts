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

/** Opens a home page on top of the open pages. If it is open already, returns to it. */
const open = (name: HomeMainName, params?: object) =>
  navigationContainerRef.dispatch(CommonActions.navigate(name, params, { pop: true }));

/** Closes the pages above the first one, so that the user doesn't have to pass them all with the back button of Android. */
const shortenWayBackOnAndroid = () => {
  if (Platform.OS !== 'android') return;
  const openPagesAboveFirst = navigationContainerRef.getRootState()?.index ?? 0;
  // A single page can stay open, as it only takes one more press.
  if (openPagesAboveFirst <= 1) return;
  navigationContainerRef.dispatch(StackActions.popToTop());
};

/** Opens a home page without replacing the other one. `nested` can name a page inside it. */
const openWithoutSwitch = (name: HomeMainName, nested: NestedParams) => {
  if (!navigationContainerRef.isReady()) return;
  const { screen, params } = nested;
  if (!screen) {
    open(name, { ...nested });
    return;
  }
  shortenWayBackOnAndroid();
  // In the next task, after the pages are closed.
  setTimeout(() => open(name, { screen, params: { ...params } }), 0);
};

/**
 * Opens a home page: that of the exchange ("main"), or that of the on-chain wallet ("TrelmMain"). Usually, only one of them is open,
 * and the other one replaces it. For any other `route`, this only calls `callback`.
 */
export const interceptorSwitchRoot = (route: string, callback: () => void, params: NestedParams = {}) => {
  if (route !== 'main' && route !== 'TrelmMain') {
    callback();
    return;
  }
  const current = homeMainData.read().name ?? 'main';
  // In Dunra, the sister edition, the wallet opens above the exchange instead of replacing it.
  const opensAboveExchange = route === 'TrelmMain' && Constants.isDunra;
  if (route === current || opensAboveExchange) openWithoutSwitch(route, params);
  else switchAppHomeMain(route, params);
};
