/*
 * Shows the code form for a transaction's verification request, or the expired notice if the
 * request can't be used. The page first checks that the route still carries a live request, then
 * `TransactionCodes` turns it into a displayed step for `CodesForm`.
 */
import type { StepPageParams } from '@/account/verification/pages/stepPages';
import { VerifyType } from '@/account/verification/vocabulary/VerifyType';
import { useParams } from '@/base/route/useParams';
import { CodesForm } from './CodesForm';
import { HelpArea } from './HelpArea';
import { displayedStepOf } from './step/displayedStep';
import { UnlessStepClosed } from './step/UnlessStepClosed';
import { VerificationExpired } from './VerificationExpired';

const TransactionCodes = ({ requestParams, verifyAnotherWay }: StepPageParams) => {
  // The form needs the transaction's `usage` as its action, so a request without a transaction
  // can't be shown.
  if (!requestParams.transaction) return <VerificationExpired />;
  const step = displayedStepOf(requestParams);
  // The step's id is the key, so a new step remounts the form and drops the codes typed before.
  return (
    <CodesForm
      key={step.id}
      step={step}
      action={requestParams.transaction.usage}
      onExpired={requestParams.cancel}
      verifyAnotherWay={verifyAnotherWay}
    >
      <HelpArea
        sendsCodes={requestParams.verifyTypes.some(
          (type) => type === VerifyType.email_code || type === VerifyType.sms_code,
        )}
      />
    </CodesForm>
  );
};

/** Verification codes of a transaction, such as a withdrawal. The page stays open until the transaction has ended. */
export default function MultiVerifyCodesPage() {
  // The empty object lets a page without parameters reach the check below instead of failing here.
  const { requestParams, verifyAnotherWay } = useParams('MultiVerifyCodesPage') ?? {};
  // Missing if the page was opened by its address, or reloaded.
  if (typeof requestParams?.verify !== 'function') return <VerificationExpired />;
  return (
    <UnlessStepClosed request={requestParams}>
      <TransactionCodes requestParams={requestParams} verifyAnotherWay={verifyAnotherWay} />
    </UnlessStepClosed>
  );
}
