import { isOwnHost } from '@/component/link/qrLink';
import { hosts } from '@/trade_api/requests';
import { followPublicPath, showsPublicPath } from './publicPaths';

/**
 * Opens in the app what a public link shows that somebody has scanned or tapped. Gives false for all others, and for those
 * that show nothing here.
 */
export const followPublicLink = (address: string): boolean => {
  if (!URL.canParse(address)) return false;
  const { protocol, host, pathname, search } = new URL(address);
  const isOurs = isOwnHost(host) || host === new URL(hosts().shareHost).host;
  if (!isOurs || !/^https?:$/.test(protocol)) return false;
  const path = pathname + search;
  return showsPublicPath(path) && followPublicPath(path);
};
