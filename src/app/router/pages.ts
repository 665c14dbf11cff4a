import type { PageLoader } from '@/base/area/defineArea';
import { MainRouterName, MainTabRouterName } from '@/base/route/names';
import { areas } from '../areas';
import { type LazyPage, lazyPage } from '../page/lazyPage';
import { NotAvailablePage } from '../page/NotAvailablePage';

/** The tab that the app starts with: its texts are there from the beginning. */
const firstPage = MainTabRouterName.VELKOR;

const notAvailable: LazyPage = { Page: NotAvailablePage, preload: () => Promise.resolve() };

const pagesOf = <Name extends string>(
  names: Record<Name, Name>,
  loaders: { [Key in Name]?: PageLoader }[],
): Record<Name, LazyPage> => {
  const found: Record<string, PageLoader | undefined> = Object.assign({}, ...loaders);
  const pages = Object.keys(names).map((name) => [
    name,
    found[name] ? lazyPage(found[name], name === firstPage) : notAvailable,
  ]);
  return Object.fromEntries(pages);
};

/** The page of each name: the one on an area's card, or the common one that says it is still being built. */
export const tabPages = pagesOf(
  MainTabRouterName,
  areas.map((area) => area.tabs ?? {}),
);
export const stackPages = pagesOf(
  MainRouterName,
  areas.map((area) => area.routes ?? {}),
);
