import { getPathFromState, getStateFromPath, type LinkingOptions } from '@react-navigation/native';
import { accountInfo } from '@/account/state/accountInfo';
import { areas } from '@/app/areas';
import { initialRouteNameInfo } from '@/base/route/initialRoutes';
import type { MainTabRouterName } from '@/base/route/names';
import { navigateTo, type StackParams } from '@/base/route/navigation';
import { openedFromOutside$ } from '@/base/route/openedFromOutside';
import {
  openDeepLink,
  ownScheme,
  publicParams,
  strangersPage,
  whenDeepLinksEnabled,
} from '@/base/route/outside';
import { Constants } from '@/platform/build/constants';
import { followAppLink } from '@/share/appLink';
import { needLoginPages } from './loginGate';
import { openPages, stackPages } from './pages';

type PathState = Parameters<typeof getPathFromState>[0];
type Route = PathState['routes'][number];

/** Leaves each page only the parameters that may stand in its address: when one is written, and when one is read. */
const onlyPublic = <State extends PathState>(state: State): State => {
  const routes = state.routes.map((route) => ({
    ...route,
    params: publicParams(openPages, route.name, route.params),
    state: route.state && onlyPublic(route.state),
  }));
  return { ...state, routes } as State;
};

/** Browsers show a page's own address, and open it again. On phones an address always comes from somebody else. */
const mayOpen = ({ name }: Route) =>
  name === 'main' || name === 'notFound' || Constants.os === 'web' || openPages.has(name);

/** A page that shows what belongs to a user opens once it is known who that is, through the gate that all others take. */
const isHeldBack = ({ name }: Route) => needLoginPages.includes(name) && !accountInfo.read().userId;

/** The host of the links that users share: it opens the app where there is one. */
const linkHost = process.env.EXPO_PUBLIC_LINK_HOST;

const { homeMain, initMain } = initialRouteNameInfo;
const startsAtHome = homeMain === 'main' && initMain === 'VELKOR';

const readAddress: typeof getStateFromPath = (address, options) => {
  // Written back into a browser's bar, "//evil.example/" would be the address of another site.
  const path = address.replace(/^[/\\]+/, '/');
  // Nearly every start: the first page need not wait until the patterns of all addresses are made.
  if (path === '/' && startsAtHome)
    return { routes: [{ name: 'main', state: { routes: [{ name: 'VELKOR', path }] } }] };
  if (path === '/' && homeMain !== 'main') return { routes: [{ name: homeMain }] };
  if (followAppLink(path)) return undefined;
  const found = getStateFromPath(path, options);
  if (!found) return undefined;
  const routes = onlyPublic(found).routes.filter(mayOpen);
  const stranger = routes.find(({ params }) => strangersPage(params));
  if (stranger) {
    openDeepLink(stranger.name, stranger.params);
    return undefined;
  }
  const held = routes.find(isHeldBack);
  // Browsers read their own addresses, too.
  if (Constants.os !== 'web') openedFromOutside$.next();
  if (held) whenDeepLinksEnabled(() => navigateTo(held.name, held.params));
  const shown = routes.filter((route) => route !== held);
  return { ...found, routes: shown.length ? shown : [{ name: 'main' }] } as typeof found;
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

/** A page's address, and behind it those of the pages inside. */
const withInnerPages = ([name, path]: [name: string, path: string]) => {
  const inner = innerPages.get(name);
  // Where there are inner pages, the router takes a parameter "screen" for the name of one.
  return [name, { path, screens: inner && namesAsPaths(inner) }];
};

/** Each page stands at an address of its name; any other address is not found. */
export const linking: LinkingOptions<StackParams> = {
  prefixes: [`${ownScheme}//`, ...(linkHost ? [linkHost] : [])],
  getStateFromPath: readAddress,
  getPathFromState: (state, options) => getPathFromState(onlyPublic(state), options),
  config: {
    initialRouteName: 'main',
    screens: {
      ...Object.fromEntries(Array.from(stackPages.keys(), (name) => withInnerPages([name, name]))),
      main: { path: '', screens: Object.fromEntries(Object.entries(tabPaths).map(withInnerPages)) },
      notFound: '*',
    },
  },
};
