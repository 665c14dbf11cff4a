import { StackActions } from '@react-navigation/native';
import { goBack, isPageName, navigateTo, navigationContainerRef } from '@/base/route/navigation';
import type { StepRequest } from '../StepRequest';
import { VerifyType } from '../vocabulary/VerifyType';

/** What the page of a transaction's step is opened with. */
export interface StepPageParams {
  requestParams: StepRequest;
  /** For passkeys and biometrics: the user would rather confirm in another way. */
  verifyAnotherWay?: () => void;
}

const codePage = 'MultiVerifyCodesPage';
const pages: Partial<Record<VerifyType, string>> = {
  [VerifyType.hyperlink]: 'HyperLinkPage',
  [VerifyType.kyc_face]: 'KycFaceVerifyPage',
  [VerifyType.verify_passkey]: 'PasskeyAuthPage',
  [VerifyType.verify_FaceId]: 'PasskeyAuthPage',
  [VerifyType.verify_TouchId]: 'PasskeyAuthPage',
  [VerifyType.verify_Passcode]: 'PasskeyAuthPage',
};
const names = new Set([codePage, ...Object.values(pages)]);

const openPage = () => {
  const name = navigationContainerRef.isReady() ? navigationContainerRef.getCurrentRoute()?.name : undefined;
  return name && names.has(name) ? name : undefined;
};

/** Opens the page that answers a step of a transaction. It takes the place of the step before. */
export const openStepPage = (params: StepPageParams) => {
  const [type] = params.requestParams.verifyTypes;
  const name = (type && pages[type]) ?? codePage;
  if (!isPageName(name)) throw new Error(`The app has no page "${name}"`);
  const current = openPage();
  if (current && current !== name) navigationContainerRef.dispatch(StackActions.replace(name, params));
  else navigateTo(name, params);
};

/** After the last step. A page that the user has left is closed already. */
export const closeStepPage = () => {
  if (openPage()) goBack();
};
