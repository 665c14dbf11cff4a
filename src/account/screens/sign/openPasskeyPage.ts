import { navigateTo } from '@/base/route/navigation';
import type { StepRequest } from '../../verification/StepRequest';
import { VerifyType } from '../../verification/vocabulary/VerifyType';

/** Opens the page for a step that is about a passkey, and tells whether it is one. */
export const openPasskeyPage = (requestParams: StepRequest, account: string): boolean => {
  const { verifyTypes } = requestParams;
  const isBinding = verifyTypes.includes(VerifyType.bind_passkey);
  if (!isBinding && !verifyTypes.includes(VerifyType.verify_passkey)) return false;
  navigateTo(isBinding ? 'PasskeyBindingGuide' : 'PasskeyAuthPage', { requestParams, account });
  return true;
};
