import { accountInfo } from '@/account/state/accountInfo';
import { openDeepLink, whenDeepLinksEnabled } from '@/base/route/outside';
import { takeInvitation } from './invitation';

// The way back from `links`. Every start reads its address here: what links are made of stays out.

interface Place {
  page: string;
  params?: Record<string, string | undefined>;
}

/** A site can begin with its language. */
const places: readonly [path: RegExp, place: (...parts: (string | undefined)[]) => Place][] = [
  [/^(?:\/[\w-]+)?\/(?:s|a|sr)\/([\w-]+)\/?$/, (shareId) => ({ page: 'SharedBot', params: { shareId } })],
  [
    /^(?:\/[\w-]+)?\/copy_bot\/([\w-]+)\/([\w-]+)\/?$/,
    (hmOrderType, hmOrderId) => ({
      page: 'BotFeedDetail',
      params: { hmOrderType, hmOrderId, from: 'share' },
    }),
  ],
  [/^(?:\/[\w-]+)?\/signUp\/?$/, () => ({ page: 'PreSignUpPage' })],
];

/** What the path of a public link opens, and whose invitation it brings; nothing for all other paths. */
const readPublicPath = (address: string): (Place & { code?: string }) | undefined => {
  const [path = '', query] = address.split('?');
  for (const [pattern, placeOf] of places) {
    const found = pattern.exec(path);
    if (!found) continue;
    const asked = new URLSearchParams(query);
    return { ...placeOf(...found.slice(1)), code: asked.get('inviteCode') ?? asked.get('r') ?? undefined };
  }
  return undefined;
};

/** Whoever is signed in has nothing to do at the door. */
const isForAll = ({ page }: Place) => page !== 'PreSignUpPage' || !accountInfo.read().userId;

/** Whether the path of a public link shows something in the app to whoever uses it now. */
export const showsPublicPath = (address: string): boolean => {
  const link = readPublicPath(address);
  return link !== undefined && isForAll(link);
};

/** Opens in the app what the path of a public link shows. Gives false for all other paths. */
export const followPublicPath = (address: string): boolean => {
  const link = readPublicPath(address);
  if (!link) return false;
  takeInvitation(link.code);
  whenDeepLinksEnabled(() => {
    if (isForAll(link)) openDeepLink(link.page, link.params);
  });
  return true;
};
