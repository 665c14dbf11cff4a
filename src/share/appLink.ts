import { openDeepLink } from '@/base/route/outside';
import { isRecord } from '@/network/values';
import { takeInvitation } from './invitation';
import { followPublicPath } from './publicPaths';

const readParams = (text: string | undefined): object => {
  try {
    const params: unknown = JSON.parse(text ?? '');
    if (!isRecord(params)) return {};
    // Links to a single thing hold it as a record of its own.
    return isRecord(params.item) ? { ...params, ...params.item } : params;
  } catch {
    return {};
  }
};

/**
 * Does what a link that was made to be shared asks for: "/?page=CoinMarket&params={…}&referral=CODE". The page opens
 * above the one that is there. Gives false for all other addresses.
 */
export const followAppLink = (address: string): boolean => {
  if (followPublicPath(address)) return true;
  const [place = '', ...query] = address.split('?');
  const { page, params, referral, ...further } = Object.fromEntries(new URLSearchParams(query.join('?')));
  if (place !== '/' || !(page || referral)) return false;
  if (referral) takeInvitation(referral);
  // The link's own `url` is for phones without the app.
  if (page) openDeepLink(page, { ...further, url: undefined, ...readParams(params) });
  return true;
};
