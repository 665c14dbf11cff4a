import { accountInfo } from '@/account/state/accountInfo';
import { openFromOutside, whenLetIn } from '@/base/route/outside';
import { isOwnHost } from '@/component/link/qrLink';
import { hosts } from '@/trade_api/requests';
import { takeInvitation } from './invitation';
import { readPublicLink } from './links';

/** Whoever is signed in has nothing to do at the door. */
const isForAll = ({ page }: { page: string }) => page !== 'PreSignUpPage' || !accountInfo.read().userId;

/** Opens in the app what the path of a public link shows. Gives false for all other paths. */
export const followPublicPath = (address: string): boolean => {
  const link = readPublicLink(address);
  if (!link) return false;
  takeInvitation(link.code);
  whenLetIn(() => {
    if (isForAll(link)) openFromOutside(link.page, link.params);
  });
  return true;
};

/** The same for a whole link that somebody has scanned or tapped. Gives false, too, for those that show nothing here. */
export const followPublicLink = (address: string): boolean => {
  if (!URL.canParse(address)) return false;
  const { protocol, host, pathname, search } = new URL(address);
  const isOurs = isOwnHost(host) || host === new URL(hosts().shareHost).host;
  if (!isOurs || !/^https?:$/.test(protocol)) return false;
  const link = readPublicLink(pathname + search);
  return link !== undefined && isForAll(link) && followPublicPath(pathname + search);
};
