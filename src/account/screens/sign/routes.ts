import type { AccountCode } from '@/account/errors/inputChecks';
import type { Country, ModuleScene } from '@/account/regions/getCountryList';
import type { PreviousSignIn } from '@/account/state/accountInfo';

/** What the pages for signing in and up are opened with, and hand on to each other. */
export interface SignParams {
  /** The page that the user came from. */
  from?: string;
  /** Goes on with what the user was about to do, once signed in. */
  signSuccessCallback?: () => void;
  /** An address that the user has typed already. */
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
      /** Some forms can't take Russian addresses. */
      canUseRus?: boolean;
    };
  }
}
