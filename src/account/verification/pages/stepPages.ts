import { StackActions } from '@react-navigation/native';
import type { StepRequest } from '@/account/verification/StepRequest';
import { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { VerifyType } from '@/account/verification/vocabulary/VerifyType';
import { goBack, isPageName, navigateTo, navigationContainerRef } from '@/base/route/navigation';
import { isRecord } from '@/network/values';
import { changePages } from './changePages';

/** What the page of a transaction's step is opened with. */
export interface StepPageParams {
  requestParams: StepRequest;
  /** From passkeys and biometrics to codes, and back: the user would rather confirm in the other way. */
  verifyAnotherWay?: () => void;
}

/** A session, by the way to end it: each has its own. */
type Session = Pick<StepRequest, 'cancel'>;

const keyPage = 'PasskeyAuthPage';
const pages: Partial<Record<VerifyType, string>> = {
  [VerifyType.hyperlink]: 'HyperLinkPage',
  [VerifyType.kyc_face]: 'KycFaceVerifyPage',
  [VerifyType.bind_passkey]: 'PasskeyBindingGuide',
  [VerifyType.verify_passkey]: keyPage,
  [VerifyType.verify_FaceId]: keyPage,
  [VerifyType.verify_TouchId]: keyPage,
  [VerifyType.verify_Passcode]: keyPage,
};

const pageOf = (params: StepPageParams): [name: string, params: object] => {
  const { requestParams } = params;
  const [type] = requestParams.verifyTypes;
  const name = (type && pages[type]) ?? 'MultiVerifyCodesPage';
  if (name !== keyPage || requestParams.transaction) return [name, params];
  // A new key of the phone shows that it works after the transaction has been passed.
  const action = VerifyCodeAction.bind_biometric_keys;
  return ['TwoStepVerify', { action, requestParams, onResult: requestParams.verify }];
};

const isOf =
  ({ cancel }: Session) =>
  ({ params }: { params?: unknown }) =>
    isRecord(params) && isRecord(params.requestParams) && params.requestParams.cancel === cancel;

const shownPage = () =>
  navigationContainerRef.isReady() ? navigationContainerRef.getCurrentRoute() : undefined;

/**
 * Opens the page that answers a step of a transaction. It takes the place of the step before, and stands above all else,
 * such as a step of another session.
 */
export const openStepPage = (step: StepPageParams) => {
  const [name, params] = pageOf(step);
  if (!isPageName(name)) throw new Error(`The app has no page "${name}"`);
  const shown = shownPage();
  const isNext = shown && isOf(step.requestParams)(shown);
  if (isNext && shown.name === name) navigateTo(name, params);
  else navigationContainerRef.dispatch(StackActions[isNext ? 'replace' : 'push'](name, params));
};

/** Closes what a session has left open at its end, and no page of another one. */
export const closeStepPage = (session: Session) => {
  const isLeftOpen = isOf(session);
  const shown = shownPage();
  if (shown && isLeftOpen(shown)) goBack();
  else changePages((route) => (isLeftOpen(route) ? undefined : route));
};
