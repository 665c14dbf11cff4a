import { type RouteProp, useRoute } from '@react-navigation/native';
import { CodesForm } from '@/account/screens/verify/CodesForm';
import { displayedStepOf } from '@/account/screens/verify/step/displayedStep';
import { UnlessStepClosed } from '@/account/screens/verify/step/UnlessStepClosed';
import { VerificationExpired } from '@/account/screens/verify/VerificationExpired';
import type { StepRequest } from '@/account/verification/StepRequest';
import { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { goBack } from '@/base/route/navigation';

/**
 * Asks for the verification codes of an existing account, to which the user links an external one, such as their Apple account.
 * `useLinking` opens and closes this page.
 */
export default function AssociatedVerifyPage() {
  const { params } =
    useRoute<RouteProp<{ AssociatedVerifyPage: { requestParams: StepRequest } | undefined }>>();
  // A reload removes functions from the parameters.
  if (typeof params?.requestParams?.verify !== 'function') return <VerificationExpired />;
  const step = displayedStepOf(params.requestParams);
  return (
    <UnlessStepClosed request={params.requestParams}>
      <CodesForm key={step.id} step={step} action={VerifyCodeAction.login} onExpired={goBack} />
    </UnlessStepClosed>
  );
}
