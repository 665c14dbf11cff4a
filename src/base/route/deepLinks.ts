import { ReplaySubject, take } from 'rxjs';
import { isOwnHost } from '@/network/host/ownHost';
import { Constants } from '@/platform/build/constants';
import { deepLinkOpened$ } from './deepLinkOpened';
import { navigate, navigateTo } from './navigation';

/** Scheme of links that open this edition of the app. */
export const ownScheme = Constants.isDunra ? 'dunra:' : 'velkor:';

/** Pages that links can open, with the parameters that they may set. Each area lists its own in `deepLinks`. */
export type DeepLinkPages = ReadonlyMap<string, readonly string[]>;

const pages$ = new ReplaySubject<DeepLinkPages>(1);

/** Called once the account is known, as some pages require a sign-in. Links that arrive earlier wait for this. */
export const enableDeepLinks = (pages: DeepLinkPages) => pages$.next(pages);

/** Calls `open` once, immediately if deep links are already enabled. */
export const whenDeepLinksEnabled = (open: (pages: DeepLinkPages) => void) => {
  pages$.pipe(take(1)).subscribe(open);
};

/** Parameters for coins and pairs. Pages only show them if they match an existing one. */
const coinParams: ReadonlySet<string> = new Set([
  'base',
  'quote',
  'currency',
  'coin',
  'currentCoinName',
  'pair',
  'symbol',
]);

/** Accepts names, ids and URLs only. Other texts could imitate messages of the app. */
const isName = (key: string, value: string) => {
  // Names such as "constructor" exist in every object, and would be found in lookup tables.
  if (value in {}) return false;
  if (coinParams.has(key)) return /^[a-z\d.]{1,24}([/_][a-z\d.]{1,24})?$/i.test(value);
  // `[!-~]`: all visible ASCII characters, but no spaces.
  return /^https?:/i.test(value) ? !/\s/.test(value.trim()) : /^[!-~]*$/.test(value.trim());
};

/** Returns the parameters that a page accepts from links. */
export const publicParams = (pages: DeepLinkPages, name: string, params: object = {}) => {
  const listed = pages.get(name) ?? [];
  const accepted = Object.entries(params).filter(
    ([key, value]) => listed.includes(key) && typeof value === 'string' && isName(key, value),
  );
  return accepted.length ? Object.fromEntries(accepted) : undefined;
};

/**
 * URL of an external web page. It must open in the browser: within the app, it could use permissions such as the camera, and
 * would look like a page of the exchange.
 */
export const externalPageUrl = (params: object = {}): string | undefined => {
  const url = 'url' in params && params.url;
  if (typeof url !== 'string' || !URL.canParse(url)) return undefined;
  const { protocol, host, href } = new URL(url);
  return /^https?:$/.test(protocol) && !isOwnHost(host) ? href : undefined;
};

/** Opens a page for a link, QR code or notification. `trusted`: additional parameters that this sender may set. */
export const openDeepLink = (name: string, params?: object, trusted: DeepLinkPages = new Map()) =>
  whenDeepLinksEnabled((pages) => {
    if (!pages.has(name)) return;
    const allowed = { ...publicParams(pages, name, params), ...publicParams(trusted, name, params) };
    deepLinkOpened$.next();
    const externalUrl = externalPageUrl(allowed);
    // "link" opens the browser.
    if (externalUrl) navigate('link', { url: externalUrl });
    else navigateTo(name, Object.keys(allowed).length ? allowed : undefined);
  });
