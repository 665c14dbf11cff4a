import { createElement } from 'react';
import { areas } from '@/app/areas';
import { type LazyPage, lazyPage } from '@/app/page/lazyPage';
import { NotFoundPage } from '@/app/page/NotFoundPage';
import { pageSkeletons } from '@/app/page/pageSkeletons';
import { resetOnSignOut } from '@/app/page/resetOnSignOut';
import type { DeepLinkPages } from '@/base/route/deepLinks';
import type { PageLoader } from '@/base/route/defineArea';
import { type MainRouterName, MainTabRouterName } from '@/base/route/names';
import { useFitNgvPerf } from '@/base/route/navigationTiming';

/** Pages for signing in and verification. They stay open and keep their input when the user changes. */
export const signInPages: ReadonlySet<string> = new Set<MainRouterName>([
  'AreaCodePage',
  'AssociatedThirdPage',
  'AssociatedVerifyPage',
  'HyperLinkPage',
  'KycFaceVerifyPage',
  'MultiVerifyCodesPage',
  'PasskeyAuthPage',
  'PasskeyBindingGuide',
  'PreSignInPage',
  'PreSignUpPage',
  'SetPasswordPage',
  'SignInV1',
  'SignPageWrapper',
  'SignUp',
  'TwoStepVerify',
]);

/** Measures how long the page takes to open. */
const timed =
  (name: string, load: PageLoader): PageLoader =>
  async () => {
    const { default: Page } = await load();
    const TimedPage = () => {
      useFitNgvPerf({ me: name });
      return createElement(Page);
    };
    return { default: TimedPage };
  };

/** Pages by name, from each area's `area.ts`. `main` contains the tabs, and `link` is no page: it opens a URL. */
export const stackPages = new Map<Exclude<MainRouterName, 'main' | 'link'>, LazyPage>(
  areas.flatMap(({ name: area, routes = {} }) =>
    Object.entries(routes).map(([name, load]) => {
      const page = lazyPage(timed(name, load), area, pageSkeletons[name]);
      // The cast stands for any page: `Object.entries` returns names as plain strings.
      return [name as 'webview', signInPages.has(name) ? page : resetOnSignOut(page)] as const;
    }),
  ),
);

const tabPage = (tab: MainTabRouterName): LazyPage => {
  const area = areas.find(({ tabs }) => tabs?.[tab]);
  const load = area?.tabs?.[tab];
  // `lazyPage` also loads the texts of the passed area. Those of the home page are always loaded, so it passes none.
  return load
    ? resetOnSignOut(lazyPage(load, tab === 'VELKOR' ? undefined : area.name, pageSkeletons[tab]))
    : { Page: NotFoundPage, preload: () => Promise.resolve() };
};

export const tabPages: Record<MainTabRouterName, LazyPage> = {
  VELKOR: tabPage('VELKOR'),
  MARKET: tabPage('MARKET'),
  TRADE: tabPage('TRADE'),
  TRADE_MANUAL: tabPage('TRADE_MANUAL'),
  ARBITRAGE: tabPage('ARBITRAGE'),
};

/** Parameters that push messages of the exchange may set, in addition to those in `deepLinkPages`. */
export const pushMessageParams: DeepLinkPages = new Map(
  areas.flatMap((area) => Object.entries(area.fromPushes ?? {})),
);

/** Pages that links can open, with the parameters that links may set. */
export const deepLinkPages: DeepLinkPages = new Map([
  // Links can open every tab, without parameters. If an area lists a tab, its entry below replaces this one.
  ...Object.keys(MainTabRouterName).map((tab) => [tab, []] as const),
  ...areas.flatMap((area) => Object.entries(area.deepLinks ?? {})),
]);
