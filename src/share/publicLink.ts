import { isOwnHost } from '@/network/host/ownHost';
import { hosts } from '@/network/request/requests';
import { openAppLink } from './appLink';
import { canShowPublicPath, openPublicPath } from './publicPaths';

/** Opens a scanned or tapped public link in the app. Returns false for links that the app can't show. */
export const openPublicLink = (address: string): boolean => {
  if (!URL.canParse(address)) return false;
  const { protocol, host, pathname, search } = new URL(address);
  const linkOrigin = process.env.EXPO_PUBLIC_LINK_HOST;
  const shareOrigins = [hosts().shareHost, ...(linkOrigin ? [linkOrigin] : [])];
  const isOwnLink = isOwnHost(host) || shareOrigins.some((origin) => host === new URL(origin).host);
  if (!isOwnLink || !/^https?:$/.test(protocol)) return false;
  const path = pathname + search;
  // Such as "/?page=CoinMarket".
  if (pathname === '/') return openAppLink(path);
  return canShowPublicPath(path) && openPublicPath(path);
};
