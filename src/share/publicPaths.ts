import { accountInfo } from '@/account/state/accountInfo';
import { openDeepLink, whenDeepLinksEnabled } from '@/base/route/deepLinks';
import { storeInvitation } from './invitation';

// Opens the public links that `links.ts` and `bot/share/shareUri` create. The app reads its address at every start, so import little
// here.

interface Target {
  page: string;
  params?: Record<string, string | undefined>;
}

/** Public paths. Each can start with a language, such as "/de". */
const routes: readonly [path: RegExp, toTarget: (...parts: (string | undefined)[]) => Target][] = [
  // Shared bots, by `bot/share/shareUri`. The first part of the path depends on the type of bot.
  [/^(?:\/[\w-]+)?\/(?:s|a|sr)\/([\w-]+)\/?$/, (shareId) => ({ page: 'SharedBot', params: { shareId } })],
  // Published bots, which can be copied.
  [
    /^(?:\/[\w-]+)?\/copy_bot\/([\w-]+)\/([\w-]+)\/?$/,
    (hmOrderType, hmOrderId) => ({
      page: 'BotFeedDetail',
      params: { hmOrderType, hmOrderId, from: 'share' },
    }),
  ],
  [/^(?:\/[\w-]+)?\/signUp\/?$/, () => ({ page: 'PreSignUpPage' })],
];

/** Returns the page of a public link, and its invitation code. Undefined for other paths. */
const readPublicPath = (address: string): (Target & { code?: string }) | undefined => {
  const [path = '', query] = address.split('?');
  for (const [pattern, createTarget] of routes) {
    const match = pattern.exec(path);
    if (!match) continue;
    const searchParams = new URLSearchParams(query);
    return {
      ...createTarget(...match.slice(1)),
      // Links to published bots have the first parameter, sign-up links the second.
      code: searchParams.get('inviteCode') ?? searchParams.get('r') ?? undefined,
    };
  }
  return undefined;
};

/** The sign-up page is only for guests. */
const isAvailable = ({ page }: Target) => page !== 'PreSignUpPage' || !accountInfo.read().userId;

/** Whether the app can show this public path to the current user. */
export const canShowPublicPath = (address: string): boolean => {
  const link = readPublicPath(address);
  return link !== undefined && isAvailable(link);
};

/**
 * Stores the invitation of a public path and opens its page, except the sign-up page for signed-in users. Returns false for other
 * paths.
 */
export const openPublicPath = (address: string): boolean => {
  const link = readPublicPath(address);
  if (!link) return false;
  storeInvitation(link.code);
  whenDeepLinksEnabled(() => {
    if (isAvailable(link)) openDeepLink(link.page, link.params);
  });
  return true;
};
