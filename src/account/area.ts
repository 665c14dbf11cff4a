/*
 * Describes the pages of the account area to the routing code and loads them on demand. `routes`
 * maps page names to dynamic imports, the type declaration publishes the same names to the shared
 * route types, and `defineArea` receives the table together with the names that links may open. A
 * new page thus needs an entry in `routes`, and one in `deepLinks` only if links should reach it.
 */
import { defineArea } from '@/base/route/defineArea';

/**
 * Each value is a function, so that a page's module is loaded when the function is called and not
 * with this table. The key is the name of the route and may differ from that of the module:
 * `GoogleAuth` loads `GoogleAuthPage`.
 */
const routes = {
  AccountBindPage: () => import('./screens/security/binding/AccountBindPage'),
  AntiPhishingPage: () => import('./screens/security/antiPhishing/AntiPhishingPage'),
  AreaCodePage: () => import('./screens/sign/AreaCodePage'),
  AssociatedThirdPage: () => import('./screens/external/linking/AssociatedThirdPage'),
  AssociatedVerifyPage: () => import('./screens/external/linking/AssociatedVerifyPage'),
  BiometricsAuth: () => import('./screens/biometrics/BiometricsAuthPage'),
  BiometricsAuthFail: () => import('./screens/biometrics/BiometricsAuthFailPage'),
  ChangePasswordPage: () => import('./screens/password/ChangePasswordPage'),
  CloseAccountTipsPage: () => import('./screens/security/closing/CloseAccountTipsPage'),
  FAQDetailsPage: () => import('./screens/security/faq/FAQDetailsPage'),
  GAInstallPage: () => import('./screens/authenticator/GAInstallPage'),
  GoogleAuth: () => import('./screens/authenticator/GoogleAuthPage'),
  HyperLinkPage: () => import('./screens/passkey/link/HyperLinkPage'),
  KYC_LEVEL_ONE_APPLY: () => import('./screens/identity/level/KYCLevelOneApply'),
  KycFaceVerifyPage: () => import('./screens/identity/face/KycFaceVerifyPage'),
  KycResultPage: () => import('./screens/identity/level/KycResultPage'),
  KycUnbindPage: () => import('./screens/identity/unbind/KycUnbindPage'),
  MultiVerifyCodesPage: () => import('./screens/verify/MultiVerifyCodesPage'),
  PasscodeAuthFail: () => import('./screens/biometrics/PasscodeAuthFailPage'),
  PasskeyAuthPage: () => import('./screens/passkey/PasskeyAuthPage'),
  PasskeyBindingGuide: () => import('./screens/passkey/PasskeyBindingGuide'),
  PasskeyManagePage: () => import('./screens/passkey/manage/PasskeyManagePage'),
  PreSignInPage: () => import('./screens/sign/PreSignInPage'),
  PreSignUpPage: () => import('./screens/sign/up/PreSignUpPage'),
  ResetPasswordPage: () => import('./screens/password/ResetPasswordPage'),
  SecurityActivation: () => import('./screens/security/activation/SecurityActivation'),
  SetPasswordPage: () => import('./screens/password/SetPasswordPage'),
  SignedDevicesPage: () => import('./screens/devices/SignedDevicesPage'),
  // The sign-in form, without the start page `PreSignInPage`.
  SignInV1: () => import('./screens/sign/SignPageWrapper'),
  // The same form, opened instead of a page that requires a sign-in.
  SignPageWrapper: () => import('./screens/sign/SignPageWrapper'),
  SignUp: () => import('./screens/sign/up/SignUpPage'),
  TwoStepVerify: () => import('./screens/verify/TwoStepVerifyPage'),
  VipDetailPage: () => import('./screens/vip/VipDetailPage'),
};

/**
 * Merges into the interface `AreaRoutes` at compile time and adds no code. `typeof routes` keeps
 * the types in step with the table: a renamed key changes them too.
 */
declare module '@/base/route/params' {
  interface AreaRoutes {
    account: typeof routes;
  }
}

/**
 * The keys of `deepLinks` repeat keys of `routes`, and must be renamed together with them.
 */
export const accountArea = defineArea({
  name: 'account',
  routes,
  // Pages that links can open, and the parameters that these may set: none.
  deepLinks: {
    AntiPhishingPage: [],
    GoogleAuth: [],
    KYC_LEVEL_ONE_APPLY: [],
    KycResultPage: [],
    PasskeyManagePage: [],
    PreSignInPage: [],
    PreSignUpPage: [],
    ResetPasswordPage: [],
    SignedDevicesPage: [],
    VipDetailPage: [],
  },
});
