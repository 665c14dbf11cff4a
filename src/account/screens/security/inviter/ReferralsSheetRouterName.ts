import { named } from '@/network/named';

/** The pages of the inviter's sheet. */
export const ReferralsSheetRouterName = named('editReferrals', 'reconfirmReferrals');
export type ReferralsSheetRouterName = keyof typeof ReferralsSheetRouterName;

/** What each of them is opened with. */
export type ReferralsSheetParams = {
  /** A code that was refused, and why. */
  editReferrals: { code: string; refusal: string } | undefined;
  /** The code that the user has entered; nothing when they have an inviter already. */
  reconfirmReferrals: { code: string } | undefined;
};
