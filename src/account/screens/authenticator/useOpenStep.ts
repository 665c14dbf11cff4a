import { useState } from 'react';
import { closeCodePage } from '@/account/screens/verify/session/codePage';
import type { StepRequest } from '@/account/verification/StepRequest';

interface OpenStep {
  request: StepRequest;
  /** How many answers were refused, and why the last one. */
  refusals: number;
  refusal?: string;
}

/** A step that a page asks for itself, in place of the page for codes. */
export const useOpenStep = (failureText: (failure: unknown) => string | undefined) => {
  const [step, setStep] = useState<OpenStep>();
  return {
    step,
    openStep: (request: StepRequest) => {
      const { verify_failed: failure } = request;
      const refusal = failure ? failureText(failure) : undefined;
      closeCodePage();
      setStep((before) => ({ request, refusal, refusals: failure ? (before?.refusals ?? 0) + 1 : 0 }));
    },
    closeStep: () => setStep(undefined),
  };
};
