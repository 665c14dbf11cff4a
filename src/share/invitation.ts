import { changeReferralCode } from '@/account/referral/pendingReferralCode';
import { accountInfo } from '@/account/state/accountInfo';
import { whenDeepLinksEnabled } from '@/base/route/outside';

/** Links are written by anybody: what can be no code is none. */
const isCode = (code: unknown): code is string => typeof code === 'string' && /^[\w-]{1,32}$/.test(code);

/**
 * Keeps in mind for a day by whom somebody was invited. Sign-up fills it in, and so does the sheet in which users name their
 * inviter: whoever has one keeps them.
 */
export const takeInvitation = (code: unknown) =>
  whenDeepLinksEnabled(() => {
    const { userId, recommender_code, referralCode } = accountInfo.read();
    const mayChoose = !userId || (!recommender_code && code !== referralCode);
    if (isCode(code) && mayChoose) changeReferralCode(code);
  });
