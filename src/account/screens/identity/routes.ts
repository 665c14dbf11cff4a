import type { AccountType } from '@/account/client/AccountType';
import type { StepPageParams } from '@/account/verification/pages/stepPages';

declare module '@/base/route/params' {
  interface RouteParams {
    /** All parameters are optional, as the page can be opened by its address. */
    KYC_LEVEL_ONE_APPLY:
      | {
          /** The level that the user's action requires. */
          shouldLevel?: number;
          /** "signUp" for new users, who may postpone verification. Other values have no effect. */
          sourceFrom?: string;
          /** The page that requested level 2, for analytics. */
          kyc2From?: string;
        }
      | undefined;
    KycFaceVerifyPage: StepPageParams;
    /** Removes an e-mail address (the default) or phone number that can't receive verification codes any more. */
    KycUnbindPage: { accountType?: AccountType } | undefined;
  }
}
