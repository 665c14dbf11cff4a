import { accountInfo } from '@/account/state/accountInfo';
import { changeReferralCode } from '@/account/state/pendingReferralCode';
import { openFromOutside, whenLetIn } from '@/base/route/outside';
import { isRecord } from '@/network/values';

const readParams = (text: string | undefined): object => {
  try {
    const params: unknown = JSON.parse(text ?? '');
    return isRecord(params) ? params : {};
  } catch {
    return {};
  }
};

/** Whoever has an account has been invited already, or by nobody. */
const keepInviter = (code: string) =>
  whenLetIn(() => {
    if (!accountInfo.read().userId) changeReferralCode(code);
  });

/**
 * Does what a link that was made to be shared asks for: "/?page=CoinMarket&params={…}&referral=CODE". The page opens
 * above the one that is there. Gives false for all other addresses.
 */
export const followAppLink = (address: string): boolean => {
  const [place = '', ...query] = address.split('?');
  const { page, params, referral, ...further } = Object.fromEntries(new URLSearchParams(query.join('?')));
  if (place !== '/' || !(page || referral)) return false;
  if (referral) keepInviter(referral);
  // The link's own `url` is for phones without the app.
  if (page) openFromOutside(page, { ...further, url: undefined, ...readParams(params) });
  return true;
};
