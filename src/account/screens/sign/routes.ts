import type { AccountCode } from '@/account/errors/inputChecks';
import type { Country, ModuleScene } from '@/account/regions/getCountryList';
import type { PreviousSignIn } from '@/account/state/accountInfo';

/** Parameters that the sign-in pages pass on to each other. */
export interface SignParams {
  /** The previous page. */
  from?: string;
  /** Continues the user's action after the sign-in. */
  signSuccessCallback?: () => void;
  /** The address that the user has already entered. */
  account?: string;
  accountCode?: AccountCode;
  countryInfo?: PreviousSignIn['countryInfo'];
}

declare module '@/base/route/params' {
  interface RouteParams {
    PreSignInPage: SignParams | undefined;
    SignInV1: SignParams | undefined;
    SignPageWrapper: SignParams | undefined;
    PreSignUpPage: SignParams | undefined;
    SignUp: SignParams | undefined;
    ResetPasswordPage: SignParams | undefined;
    AreaCodePage: {
      moduleScene: ModuleScene;
      onChoose: (country: Country) => void;
      selectItem?: Country;
      /** Some forms reject Russian addresses. */
      canUseRus?: boolean;
    };
  }
}
