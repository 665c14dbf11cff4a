import { changeReferralCode, getReferralCode } from '@/account/referral/pendingReferralCode';
import { accountInfo } from '@/account/state/accountInfo';
import { whenDeepLinksEnabled } from '@/base/route/deepLinks';

/** Codes come from links, which anybody can write: only valid ones are accepted. */
const isCode = (code: unknown): code is string => typeof code === 'string' && /^[\w-]{1,32}$/.test(code);

/**
 * Stores the inviter's code for a day. Sign-up fills it in, and so does the sheet in which users name their inviter. Ignored if
 * the user already has an inviter or opens their own link, and while an earlier code is stored: other links can't replace it.
 */
export const storeInvitation = (code: unknown) =>
  // Waits until the account is known.
  whenDeepLinksEnabled(() => {
    const { userId, recommender_code, referralCode } = accountInfo.read();
    const canHaveInviter = !userId || (!recommender_code && code !== referralCode);
    if (!isCode(code) || !canHaveInviter) return;
    getReferralCode().subscribe((earlierCode) => {
      if (earlierCode === null) changeReferralCode(code);
    });
  });
