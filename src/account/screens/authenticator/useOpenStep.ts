import { useState } from 'react';
import { closeCodePage } from '@/account/screens/verify/session/codePage';
import type { StepRequest } from '@/account/verification/StepRequest';

interface OpenStep {
  request: StepRequest;
  /** Number of rejected answers. Use it as a `key`, so that each rejection resets the form. */
  rejectionCount: number;
  /** Reason of the last rejection. */
  rejection?: string;
}

/**
 * For pages that show a step of a verification themselves, such as the security questions before an authenticator is reset. All
 * other steps have the general page for codes. Pass each request for the step to `openStep`: after a rejected answer, the
 * verification requests the same step again.
 */
export const useOpenStep = (failureText: (failure: unknown) => string | undefined) => {
  const [step, setStep] = useState<OpenStep>();
  return {
    step,
    openStep: (request: StepRequest) => {
      const { verify_failed: failure } = request;
      const rejection = failure ? failureText(failure) : undefined;
      // An earlier step may have opened the code page, which would cover this one.
      closeCodePage();
      setStep((previous) => ({
        request,
        rejection,
        rejectionCount: failure ? (previous?.rejectionCount ?? 0) + 1 : 0,
      }));
    },
    closeStep: () => setStep(undefined),
  };
};
