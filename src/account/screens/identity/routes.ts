import type { AccountType } from '@/account/client/AccountType';
import type { StepPageParams } from '@/account/verification/pages/stepPages';

declare module '@/base/route/params' {
  interface RouteParams {
    /** All of it may be missing: the page can be opened by its address. */
    KYC_LEVEL_ONE_APPLY:
      | {
          /** The level that the user needs for what they were about to do. */
          shouldLevel?: number;
          /** "signUp" for a new user, who may do this later. */
          sourceFrom?: string;
          /** Where level 2 was asked for, for the reports. */
          kyc2From?: string;
        }
      | undefined;
    KycFaceVerifyPage: StepPageParams;
    /** Takes an address off the account whose codes the user can't receive any more. */
    KycUnbindPage: { accountType?: AccountType } | undefined;
  }
}
