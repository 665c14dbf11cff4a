import { isOwnHost } from '@/network/host/ownHost';
import { hosts } from '@/network/request/ask';
import { followAppLink } from './appLink';
import { followPublicPath, showsPublicPath } from './publicPaths';

/**
 * Opens in the app what a public link shows that somebody has scanned or tapped. Gives false for all others, and for those
 * that show nothing here.
 */
export const followPublicLink = (address: string): boolean => {
  if (!URL.canParse(address)) return false;
  const { protocol, host, pathname, search } = new URL(address);
  const linkHost = process.env.EXPO_PUBLIC_LINK_HOST;
  const others = [hosts().shareHost, ...(linkHost ? [linkHost] : [])];
  const isOurs = isOwnHost(host) || others.some((other) => host === new URL(other).host);
  if (!isOurs || !/^https?:$/.test(protocol)) return false;
  const path = pathname + search;
  if (pathname === '/') return followAppLink(path);
  return showsPublicPath(path) && followPublicPath(path);
};
