import {
  CommonActions,
  createNavigationContainerRef,
  type NavigatorScreenParams,
} from '@react-navigation/native';
import { Log } from '@/network/log/Log';
import { openUrl } from '@/platform/otherApps/openUrl';
import { addHistoryEntryForTab } from '@/platform/page/addHistoryEntryForTab';
import { goBackAfterReload } from '@/platform/page/reloadedPage';
import { currentPage, registerRouter } from './currentPage';
import { type MainRouterName, MainTabRouterName } from './names';
import { discardEarlierTap } from './navigationTiming';
import { homeMainData } from './openHome';
import type { ParamsOf, TabRouteParams } from './params';

export type TabParams = {
  [Name in MainTabRouterName]: Name extends keyof TabRouteParams ? TabRouteParams[Name] : undefined;
};
export type StackParams = {
  [Name in MainRouterName]: Name extends 'main'
    ? NavigatorScreenParams<TabParams> | undefined
    : ParamsOf<Name>;
} & { notFound: undefined };

export type Arguments<Params> = undefined extends Params ? [params?: Params] : [params: Params];

export const navigationContainerRef = createNavigationContainerRef<StackParams>();
registerRouter(navigationContainerRef);

/**
 * Home pages exist once, at the bottom of the history. Opening one closes all pages above it. "TrelmMain" is the on-chain wallet.
 */
export const isHome = (name: string) => name === 'main' || name === 'TrelmMain';

const go = (name: string, params?: object) =>
  navigationContainerRef.dispatch(CommonActions.navigate(name, params, { pop: isHome(name) }));

/** Whether the page `name` is open, with other pages on top of it. */
const isCovered = (name: string) => {
  const state = navigationContainerRef.getRootState();
  return state?.routes.some((route, place) => route.name === name && place < state.index) === true;
};

/**
 * Opens a tab of the home page `name`, which `params` select, and closes all pages above the home page. Usually, call `navigate`
 * instead, which uses this function where it is needed.
 */
export const openInHome = (name: string, params?: object) => {
  const openTab = () => go(name, params);
  openTab();
  // Some pages ask the user for confirmation before they close. Until then, the tab isn't open.
  const hasPageRefusedToClose = isCovered(name);
  if (hasPageRefusedToClose) return;
  // Only needed in browsers, where the back button would otherwise leave the app.
  addHistoryEntryForTab({
    openHome: () => go(name),
    openTab,
    onPageChange: (listener) => navigationContainerRef.addListener('state', listener),
  });
};

/**
 * Opens a page from anywhere: `navigate('webview', { url })`. "link" opens a URL outside of the app. Does nothing before the
 * router is ready.
 */
export const navigate = <Name extends MainRouterName>(
  name: Name,
  ...[params]: Arguments<StackParams[Name]>
) => {
  if (name === 'link') openUrl((params as StackParams['link']).url).catch((error) => Log.w('link', error));
  else if (navigationContainerRef.isReady()) {
    // Only affects the measured loading time of pages.
    discardEarlierTap();
    const isTabBelowOpenPages = isHome(name) && params && isCovered(name);
    if (isTabBelowOpenPages) openInHome(name, params);
    else go(name, params);
  }
};

/** Whether a text, such as one from a link, is the name of a page. */
export const isPageName = (name: string): name is MainRouterName =>
  navigationContainerRef.isReady() &&
  Boolean(navigationContainerRef.getRootState()?.routeNames.some((page) => page === name));

/** Opens a page or tab whose name is only known at run time. Ignores unknown names. */
export const navigateTo = (name: string, params?: object) => {
  const open = navigate as (name: string, params?: object) => void;
  if (Object.hasOwn(MainTabRouterName, name)) open('main', { screen: name, params });
  else if (isPageName(name)) open(name, params);
};

/** Returns to the previous page, or to the home page if there is none. */
export const goBack = () => {
  if (goBackAfterReload()) return;
  if (navigationContainerRef.isReady() && navigationContainerRef.canGoBack()) navigationContainerRef.goBack();
  else navigate(homeMainData.read().name ?? 'main');
};

/**
 * Returns a function that goes back from the current page, and does nothing if the user has already left it:
 *
 *     const leave = createGoBack();
 *     if ((await save()).status === 'accepted') leave();
 */
export const createGoBack = () => {
  const page = currentPage();
  return () => {
    if (page.isInFront()) goBack();
  };
};
