import { changeReferralCode, getReferralCode } from '@/account/referral/pendingReferralCode';
import { accountInfo } from '@/account/state/accountInfo';
import { whenDeepLinksEnabled } from '@/base/route/deepLinks';

/** Links can contain anything. */
const isCode = (code: unknown): code is string => typeof code === 'string' && /^[\w-]{1,32}$/.test(code);

/**
 * Stores the inviter's code for a day. Sign-up fills it in, and so does the sheet in which users name their inviter. Ignored if
 * the user already has an inviter or opens their own link. Only codes from the server's records, `isFromServer`, replace an
 * earlier one: anybody can write links.
 */
export const storeInvitation = (code: unknown, { isFromServer = false } = {}) =>
  // Waits until the account is known.
  whenDeepLinksEnabled(() => {
    const { userId, recommender_code, referralCode } = accountInfo.read();
    const canHaveInviter = !userId || (!recommender_code && code !== referralCode);
    if (!isCode(code) || !canHaveInviter) return;
    getReferralCode().subscribe((earlierCode) => {
      if (isFromServer || earlierCode === null) changeReferralCode(code);
    });
  });
