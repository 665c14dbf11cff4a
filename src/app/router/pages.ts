import { createElement } from 'react';
import { areas } from '@/app/areas';
import { ghosts } from '@/app/page/ghosts';
import { type LazyPage, lazyPage } from '@/app/page/lazyPage';
import { NotFoundPage } from '@/app/page/NotFoundPage';
import { pageOfUser } from '@/app/page/pageOfUser';
import type { PageLoader } from '@/base/route/defineArea';
import { type MainRouterName, MainTabRouterName } from '@/base/route/names';
import { useFitNgvPerf } from '@/base/route/navigationTiming';
import type { OpenPages } from '@/base/route/outside';

/** The pages that sign users in and out: they stay open, with what was entered, while the user changes. */
export const pagesOfSignIn: ReadonlySet<string> = new Set<MainRouterName>([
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

/** Tells how long the page took to open, where the tap that led to it is timed. */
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

/** The page of each name, from the areas' cards. */
export const stackPages = new Map<Exclude<MainRouterName, 'main' | 'link'>, LazyPage>(
  areas.flatMap(({ name: area, routes = {} }) =>
    Object.entries(routes).map(([name, load]) => {
      const page = lazyPage(timed(name, load), area, ghosts[name]);
      return [name as 'webview', pagesOfSignIn.has(name) ? page : pageOfUser(page)] as const;
    }),
  ),
);

const tabPage = (tab: MainTabRouterName): LazyPage => {
  const area = areas.find(({ tabs }) => tabs?.[tab]);
  const load = area?.tabs?.[tab];
  // Home's own texts are there from the beginning.
  return load
    ? pageOfUser(lazyPage(load, tab === 'VELKOR' ? undefined : area.name, ghosts[tab]))
    : { Page: NotFoundPage, preload: () => Promise.resolve() };
};

export const tabPages: Record<MainTabRouterName, LazyPage> = {
  VELKOR: tabPage('VELKOR'),
  MARKET: tabPage('MARKET'),
  TRADE: tabPage('TRADE'),
  TRADE_MANUAL: tabPage('TRADE_MANUAL'),
  ARBITRAGE: tabPage('ARBITRAGE'),
};

/** What pushes may tell them beside that. */
export const toldByPushes: OpenPages = new Map(
  areas.flatMap((area) => Object.entries(area.fromPushes ?? {})),
);

export const openPages: OpenPages = new Map([
  ...Object.keys(MainTabRouterName).map((tab) => [tab, []] as const),
  ...areas.flatMap((area) => Object.entries(area.deepLinks ?? {})),
]);
