import { getPathFromState, getStateFromPath, type LinkingOptions } from '@react-navigation/native';
import { accountInfo } from '@/account/state/accountInfo';
import { areas } from '@/app/areas';
import { deepLinkOpened$ } from '@/base/route/deepLinkOpened';
import {
  externalPageUrl,
  openDeepLink,
  ownScheme,
  publicParams,
  whenDeepLinksEnabled,
} from '@/base/route/deepLinks';
import { initialRouteNameInfo } from '@/base/route/initialRoutes';
import type { MainTabRouterName } from '@/base/route/names';
import { navigateTo, type StackParams } from '@/base/route/navigation';
import { Constants } from '@/platform/build/constants';
import { openAppLink } from '@/share/appLink';
import { needLoginPages } from './loginGate';
import { deepLinkPages, stackPages } from './pages';

type PathState = Parameters<typeof getPathFromState>[0];
type Route = PathState['routes'][number];

/** Keeps only the parameters that may appear in a page's address. Applied when writing and reading addresses. */
const withPublicParams = <State extends PathState>(state: State): State => {
  const routes = state.routes.map((route) => ({
    ...route,
    params: publicParams(deepLinkPages, route.name, route.params),
    state: route.state && withPublicParams(route.state),
  }));
  return { ...state, routes } as State;
};

/** Browsers reopen their own addresses, such as after a reload. On phones, addresses always come from outside. */
const isPageAllowed = ({ name }: Route) =>
  name === 'main' || name === 'notFound' || Constants.os === 'web' || deepLinkPages.has(name);

/** Private pages can't open before the account is known. */
const mustWaitForAccount = ({ name }: Route) => needLoginPages.includes(name) && !accountInfo.read().userId;

/** Origin of shared links ("https://…"), which open the app if it is installed. */
const linkHost = process.env.EXPO_PUBLIC_LINK_HOST;

// Users can choose where the app starts. `homeMain`: "main" for the exchange with its tabs, or the page of the on-chain wallet.
// `initMain`: the first tab of the exchange.
const { homeMain, initMain } = initialRouteNameInfo;
/** Whether the app starts on the home tab of the exchange ("VELKOR"), as it does without another choice. */
const startsAtHome = homeMain === 'main' && initMain === 'VELKOR';

type ParsedState = NonNullable<ReturnType<typeof getStateFromPath>>;

/** The page for the address "/". `undefined` if the app starts on another tab of the exchange, which the router finds itself. */
const startState = (): ParsedState | undefined => {
  // The usual start. Skips creating the patterns of all addresses.
  if (startsAtHome) return { routes: [{ name: 'main', state: { routes: [{ name: 'VELKOR', path: '/' }] } }] };
  // Opens the on-chain wallet.
  if (homeMain !== 'main') return { routes: [{ name: homeMain }] };
  return undefined;
};

/** Returns those pages of an address that the router may open now. `undefined` if the browser opens the address. */
const allowedState = (parsedState: ParsedState): ParsedState | undefined => {
  const routes = withPublicParams(parsedState).routes.filter(isPageAllowed);
  // Other websites open in the browser.
  const externalPage = routes.find(({ params }) => externalPageUrl(params));
  if (externalPage) {
    openDeepLink(externalPage.name, externalPage.params);
    return undefined;
  }
  // Closes sheets above the page. Only on phones, as browsers also read their own addresses.
  if (Constants.os !== 'web') deepLinkOpened$.next();
  const postponedRoute = routes.find(mustWaitForAccount);
  if (postponedRoute) whenDeepLinksEnabled(() => navigateTo(postponedRoute.name, postponedRoute.params));
  const openRoutes = routes.filter((route) => route !== postponedRoute);
  return {
    ...parsedState,
    routes: openRoutes.length ? openRoutes : [{ name: 'main' }],
  } as ParsedState;
};

/** Returns the pages for an address. `undefined` if it isn't valid, or if something else has opened its page. */
const readAddress: typeof getStateFromPath = (address, options) => {
  // "//evil.example/" would be the address of another site when written to the browser's address bar.
  const path = address.replace(/^[/\\]+/, '/');
  const start = path === '/' ? startState() : undefined;
  if (start) return start;
  // Shared links, such as "/?page=CoinMarket", open their page themselves.
  if (openAppLink(path)) return undefined;
  const parsedState = getStateFromPath(path, options);
  return parsedState && allowedState(parsedState);
};

const tabPaths: Record<MainTabRouterName, string> = {
  VELKOR: startsAtHome ? '' : 'home',
  MARKET: 'market',
  TRADE: 'bots',
  TRADE_MANUAL: 'trade',
  ARBITRAGE: 'earn',
};

const namesAsPaths = (names: Iterable<string>) =>
  Object.fromEntries(Array.from(names, (name) => [name, name]));

const innerPages = new Map(areas.flatMap((area) => Object.entries(area.innerPages ?? {})));

/** Adds the addresses of inner pages, which are shown within a tab or another page. */
const withInnerPages = ([name, path]: [name: string, path: string]) => {
  const inner = innerPages.get(name);
  // No `screens` here, not even empty ones: the router would remove the parameter from addresses such as "/earn?screen=staking".
  if (!inner) return [name, { path }];
  return [name, { path, screens: namesAsPaths(inner) }];
};

/** The address of each page is its name. Other addresses show "not found". */
export const linking: LinkingOptions<StackParams> = {
  prefixes: [`${ownScheme}//`, ...(linkHost ? [linkHost] : [])],
  getStateFromPath: readAddress,
  getPathFromState: (state, options) => getPathFromState(withPublicParams(state), options),
  config: {
    initialRouteName: 'main',
    screens: {
      ...Object.fromEntries(Array.from(stackPages.keys(), (name) => withInnerPages([name, name]))),
      main: { path: '', screens: Object.fromEntries(Object.entries(tabPaths).map(withInnerPages)) },
      notFound: '*',
    },
  },
};
