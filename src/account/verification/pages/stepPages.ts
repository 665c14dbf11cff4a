import { StackActions } from '@react-navigation/native';
import type { StepRequest } from '@/account/verification/StepRequest';
import { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { VerifyType } from '@/account/verification/vocabulary/VerifyType';
import { goBack, isPageName, navigateTo, navigationContainerRef } from '@/base/route/navigation';
import { isRecord } from '@/network/values';
import { changePages } from './changePages';

/** Parameters of the pages for verification steps. */
export interface StepPageParams {
  requestParams: StepRequest;
  /** Switches between passkey or biometrics and codes. */
  verifyAnotherWay?: () => void;
}

/** A verification with all its steps. Its `cancel` function is the same in each step, and identifies it. */
type Session = Pick<StepRequest, 'cancel'>;

const passkeyPage = 'PasskeyAuthPage';
/** Pages by type of verification. All other types, mostly codes, open `MultiVerifyCodesPage`. */
const pageNames: Partial<Record<VerifyType, string>> = {
  [VerifyType.hyperlink]: 'HyperLinkPage',
  [VerifyType.kyc_face]: 'KycFaceVerifyPage',
  [VerifyType.bind_passkey]: 'PasskeyBindingGuide',
  [VerifyType.verify_passkey]: passkeyPage,
  [VerifyType.verify_FaceId]: passkeyPage,
  [VerifyType.verify_TouchId]: passkeyPage,
  [VerifyType.verify_Passcode]: passkeyPage,
};

const pageNameOf = ({ verifyTypes: [type] }: StepRequest) =>
  (type && pageNames[type]) ?? 'MultiVerifyCodesPage';

/**
 * Setting up biometrics ends with a step in which the user signs once with the new key. It is the only step for `PasskeyAuthPage`
 * without a transaction. That page would sign it as a sign-in, so `TwoStepVerify` opens instead.
 */
const isFirstSignature = (request: StepRequest) =>
  pageNameOf(request) === passkeyPage && !request.transaction;

const pageOf = (params: StepPageParams): [name: string, params: object] => {
  const { requestParams } = params;
  if (isFirstSignature(requestParams))
    return ['TwoStepVerify', { action: VerifyCodeAction.bind_biometric_keys, requestParams }];
  return [pageNameOf(requestParams), params];
};

const belongsTo =
  ({ cancel }: Session) =>
  ({ params }: { params?: unknown }) =>
    isRecord(params) && isRecord(params.requestParams) && params.requestParams.cancel === cancel;

const getCurrentPage = () =>
  navigationContainerRef.isReady() ? navigationContainerRef.getCurrentRoute() : undefined;

/** Opens the page of a step. If the session's previous step is open, its page is replaced; otherwise the page is pushed. */
export const openStepPage = (step: StepPageParams) => {
  const [name, params] = pageOf(step);
  if (!isPageName(name)) throw new Error(`The app has no page "${name}"`);
  const currentPage = getCurrentPage();
  const isNextStep = currentPage && belongsTo(step.requestParams)(currentPage);
  // Passes the new step to the open page.
  if (isNextStep && currentPage.name === name) navigateTo(name, params);
  else navigationContainerRef.dispatch(StackActions[isNextStep ? 'replace' : 'push'](name, params));
};

/** Closes the page that a session has left open. Pages of other sessions stay. */
export const closeStepPage = (session: Session) => {
  const belongsToSession = belongsTo(session);
  const currentPage = getCurrentPage();
  if (currentPage && belongsToSession(currentPage)) goBack();
  else changePages((route) => (belongsToSession(route) ? undefined : route));
};
