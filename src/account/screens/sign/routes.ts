import type { AccountCode } from '@/account/errors/inputChecks';
import type { Country, ModuleScene } from '@/account/regions/getCountryList';
import type { SignInDefaults } from '@/account/state/accountInfo';

/** Parameters that the sign-in pages pass on to each other. */
export interface SignParams {
  /** Name of the page that the user came from. The sign-in pages only pass it on. */
  from?: string;
  /** Continues the user's action after the sign-in. */
  signSuccessCallback?: () => void;
  /** Email address or phone number, to prefill the form. */
  account?: string;
  /** Whether the user has selected email or phone. Undefined if `account` wasn't typed into a form. */
  accountCode?: AccountCode;
  /** The user has chosen the type on the start page, so that the form doesn't ask again. */
  hasChosenKind?: true;
  countryInfo?: SignInDefaults['countryInfo'];
}

declare module '@/base/route/params' {
  interface RouteParams {
    /** Start page, which offers the ways to sign in. */
    PreSignInPage: SignParams | undefined;
    /** The sign-in form, without the start page. */
    SignInV1: SignParams | undefined;
    /** The same form, opened instead of a page that requires a sign-in. */
    SignPageWrapper: SignParams | undefined;
    PreSignUpPage: SignParams | undefined;
    SignUp: SignParams | undefined;
    ResetPasswordPage: SignParams | undefined;
    AreaCodePage: {
      moduleScene: ModuleScene;
      onChoose: (country: Country) => void;
      selectItem?: Country;
      /** False for forms that reject Russian addresses. By default, Russia is listed. */
      canUseRus?: boolean;
    };
  }
}
