import { stringEnum } from '@/network/stringEnum';

/** Pages of the sheet in which users enter and confirm the code of their inviter. */
export const ReferralsSheetRouterName = stringEnum('editReferrals', 'reconfirmReferrals');
export type ReferralsSheetRouterName = keyof typeof ReferralsSheetRouterName;

/** Parameters of the pages. */
export type ReferralsSheetParams = {
  /** The rejected code and the reason. Undefined unless a code was rejected. */
  editReferrals: { code: string; rejection: string } | undefined;
  /** The entered code. Undefined if the user already has an inviter. */
  reconfirmReferrals: { code: string } | undefined;
};
