import { accountInfo } from '@/account/state/accountInfo';
import { changeReferralCode } from '@/account/referral/pendingReferralCode';
import { whenLetIn } from '@/base/route/outside';

/** Links are written by anybody: what can be no code is none. */
const isCode = (code: unknown): code is string => typeof code === 'string' && /^[\w-]{1,32}$/.test(code);

/**
 * Keeps in mind by whom a guest was invited: sign-up fills it in within a day. Whoever has an account was invited before,
 * or by nobody.
 */
export const takeInvitation = (code: unknown) =>
  whenLetIn(() => {
    if (isCode(code) && !accountInfo.read().userId) changeReferralCode(code);
  });
