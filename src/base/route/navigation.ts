import {
  CommonActions,
  createNavigationContainerRef,
  type NavigatorScreenParams,
} from '@react-navigation/native';
import { Log } from '@/network/log/Log';
import { openUrl } from '@/platform/otherApps/openUrl';
import { inTwoSteps } from '@/platform/page/inTwoSteps';
import { leaveReloadedPage } from '@/platform/page/reloadedPage';
import { currentPage, lendRouter } from './currentPage';
import { type MainRouterName, MainTabRouterName } from './names';
import { forgetEarlierTap } from './navigationTiming';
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
lendRouter(navigationContainerRef);

/** Nobody leaves them for good: there is one of each, and whatever stands above it is done with once it is opened. */
export const isHome = (name: string) => name === 'main' || name === 'TrelmMain';

const go = (name: string, params?: object) =>
  navigationContainerRef.dispatch(CommonActions.navigate(name, params, { pop: isHome(name) }));

/** Other pages lie above it. */
const isCovered = (name: string) => {
  const state = navigationContainerRef.getRootState();
  return state?.routes.some((route, place) => route.name === name && place < state.index) === true;
};

/** Leaves what lies above a home for one of its own pages, such as a tab. */
export const openInHome = (name: string, params?: object) => {
  const open = () => go(name, params);
  open();
  // A page that asks before it is left may still be there.
  if (!isCovered(name))
    inTwoSteps(
      () => go(name),
      open,
      (heard) => navigationContainerRef.addListener('state', heard),
    );
};

/**
 * Opens a page from anywhere: `navigate('webview', { url })`. "link" opens an address outside the app. Does nothing
 * before the router stands.
 */
export const navigate = <Name extends MainRouterName>(
  name: Name,
  ...[params]: Arguments<StackParams[Name]>
) => {
  if (name === 'link') openUrl((params as StackParams['link']).url).catch((error) => Log.w('link', error));
  else if (navigationContainerRef.isReady()) {
    forgetEarlierTap();
    if (isHome(name) && params && isCovered(name)) openInHome(name, params);
    else go(name, params);
  }
};

/** Whether a name that came from outside is that of a page. */
export const isPageName = (name: string): name is MainRouterName =>
  navigationContainerRef.isReady() &&
  Boolean(navigationContainerRef.getRootState()?.routeNames.some((page) => page === name));

/** Opens a page or a bottom tab whose name and parameters are only known at run time. An unknown name does nothing. */
export const navigateTo = (name: string, params?: object) => {
  const open = navigate as (name: string, params?: object) => void;
  if (Object.hasOwn(MainTabRouterName, name)) open('main', { screen: name, params });
  else if (isPageName(name)) open(name, params);
};

/** Back to the page before, or to the home that is open. */
export const goBack = () => {
  if (leaveReloadedPage()) return;
  if (navigationContainerRef.isReady() && navigationContainerRef.canGoBack()) navigationContainerRef.goBack();
  else navigate(homeMainData.read().name ?? 'main');
};

/**
 * The way back from the page in front now, for the end of what was begun there. It leads nowhere once its user has moved on:
 *
 *     const leave = wayBack();
 *     if ((await save()).end === 'accepted') leave();
 */
export const wayBack = () => {
  const page = currentPage();
  return () => {
    if (page.isInFront()) goBack();
  };
};
