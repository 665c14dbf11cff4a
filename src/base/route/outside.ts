import { ReplaySubject, take } from 'rxjs';
import { isOwnHost } from '@/network/host/ownHost';
import { Constants } from '@/platform/build/constants';
import { navigate, navigateTo } from './navigation';
import { openedFromOutside$ } from './openedFromOutside';

/** How links begin that open this edition of the app. */
export const ownScheme = Constants.isDunra ? 'dunra:' : 'velkor:';

/** The pages that others may open by links, codes, messages and pushes, each with what they may tell it. */
export type OpenPages = ReadonlyMap<string, readonly string[]>;

const doors = new ReplaySubject<OpenPages>(1);

/** From now on others may open pages: the account is known, and with it whether a page takes a sign-in first. */
export const enableDeepLinks = (pages: OpenPages) => doors.next(pages);

export const whenDeepLinksEnabled = (open: (pages: OpenPages) => void) => {
  doors.pipe(take(1)).subscribe(open);
};

/**
 * Parameters that name a coin, also on its chain, or a pair. Pages show them only once they have found them among those on offer.
 */
const coinParams: ReadonlySet<string> = new Set([
  'base',
  'quote',
  'currency',
  'coin',
  'currentCoinName',
  'pair',
  'symbol',
]);

/**
 * Pages are told names, ids and addresses. Whatever else could be read, such as words between blanks of any kind, or in a
 * script that needs none, would speak in the app's own voice.
 */
const isName = (key: string, value: string) => {
  // Every object has a "constructor", and so has each table that is asked for a name.
  if (value in {}) return false;
  if (coinParams.has(key)) return /^[a-z\d.]{1,24}([/_][a-z\d.]{1,24})?$/i.test(value);
  return /^https?:/i.test(value) ? !/\s/.test(value.trim()) : /^[!-~]*$/.test(value.trim());
};

/** Only what a page lists, and only texts: all else is a record of the app, or private. */
export const publicParams = (pages: OpenPages, name: string, params: object = {}) => {
  const listed = pages.get(name) ?? [];
  const shown = Object.entries(params).filter(
    ([key, value]) => listed.includes(key) && typeof value === 'string' && isName(key, value),
  );
  return shown.length ? Object.fromEntries(shown) : undefined;
};

/**
 * The address of a stranger's page. Within the app, it could use what the app may, such as the camera, and speak in the
 * exchange's name: it opens in the phone's browser.
 */
export const strangersPage = (params: object = {}): string | undefined => {
  const url = 'url' in params && params.url;
  if (typeof url !== 'string' || !URL.canParse(url)) return undefined;
  const { protocol, host, href } = new URL(url);
  return /^https?:$/.test(protocol) && !isOwnHost(host) ? href : undefined;
};

/**
 * The one way in for what somebody else asks the app to open, whatever it came by. `trusted`: what this one may tell pages
 * beside what all others may.
 */
export const openDeepLink = (name: string, params?: object, trusted: OpenPages = new Map()) =>
  whenDeepLinksEnabled((pages) => {
    if (!pages.has(name)) return;
    const told = { ...publicParams(pages, name, params), ...publicParams(trusted, name, params) };
    openedFromOutside$.next();
    const stranger = strangersPage(told);
    if (stranger) navigate('link', { url: stranger });
    else navigateTo(name, Object.keys(told).length ? told : undefined);
  });
