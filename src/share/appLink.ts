import { openDeepLink } from '@/base/route/deepLinks';
import { isRecord } from '@/network/values';
import { storeInvitation } from './invitation';
import { openPublicPath } from './publicPaths';

const readParams = (text: string | undefined): object => {
  try {
    const params: unknown = JSON.parse(text ?? '');
    if (!isRecord(params)) return {};
    // Links to a single item have its parameters in a nested record.
    return isRecord(params.item) ? { ...params, ...params.item } : params;
  } catch {
    return {};
  }
};

/**
 * Opens a public path, or a shared link of the form "/?page=CoinMarket&params={…}&referral=CODE", above the current page. Returns
 * false for other addresses.
 */
export const openAppLink = (address: string): boolean => {
  if (openPublicPath(address)) return true;
  const [path = '', ...query] = address.split('?');
  const { page, params, referral, ...otherParams } = Object.fromEntries(new URLSearchParams(query.join('?')));
  if (path !== '/' || !(page || referral)) return false;
  if (referral) storeInvitation(referral);
  // `url` is the fallback for phones without the app.
  if (page) openDeepLink(page, { ...otherParams, url: undefined, ...readParams(params) });
  return true;
};
