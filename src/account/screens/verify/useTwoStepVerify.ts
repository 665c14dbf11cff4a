import { useState } from 'react';
import type { StepAnswer } from '@/account/verification/StepRequest';
import { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { goBack } from '@/base/route/navigation';
import { walletActions } from './biometrics/biometricPayload';
import { useBiometricConfirmation } from './biometrics/useBiometricConfirmation';
import type { SwitchableType } from './fields/SwitchableVerifyCodeItem';
import type { TwoStepVerifyParams } from './routes';
import { readCodeRejection } from './step/codeErrors';
import { type DisplayedStep, markAnswered, saveRetainedState } from './step/displayedStep';
import { stepRequirementsOf } from './step/stepRequirements';
import { useCancelOnLeave } from './step/useCancelOnLeave';
import { useCodeEntry } from './step/useCodeEntry';
import { useCodeSubmission } from './useCodeSubmission';
import { useRejectionNotice } from './useRejectionNotice';

const { bind_biometric_keys } = VerifyCodeAction;

/**
 * Returns the function that receives the signature of a biometric check. For key changes and on-chain operations, the page can have
 * one of its own (`onResult`). All others go to the session.
 */
const signatureReceiverOf = ({ action, onResult, requestParams }: TwoStepVerifyParams) => {
  const canHaveOwnReceiver = action === bind_biometric_keys || walletActions.has(action);
  return (canHaveOwnReceiver && onResult) || requestParams.verify;
};

/**
 * To confirm a sign-in or another security-relevant action, the user enters codes, or uses biometrics, in one or more steps. The
 * steps of an action belong to a session, which sends the answers to the server.
 *
 * This hook is the form of a step. If the server rejects the answer, the session requests the step again, with the reason in
 * `verify_failed`. The hook then starts anew and shows it. With `isKeptOpen`, the page stays open meanwhile.
 *
 * `clockOffset`: milliseconds by which the device's clock is ahead.
 */
export const useTwoStepVerify = (params: TwoStepVerifyParams, step: DisplayedStep, clockOffset: number) => {
  const { action, requestParams, isKeptOpen } = params;
  const cancel = params.cancel ?? requestParams.cancel;
  const requirements = stepRequirementsOf(requestParams);
  const { fields, firstChoice } = requirements;
  const rejection = readCodeRejection(requestParams.verify_failed, fields, { action, isKeptOpen });
  const entry = useCodeEntry(step, rejection);
  // A step can offer several types of code (`offered`), of which the user selects one.
  const [selectedType, setSelectedType] = useState(step.retainedState.choice ?? firstChoice);

  // Leaving the page cancels the session, unless `markAnswered` was called before.
  useCancelOnLeave(step, cancel);
  const sendAnswer = (answer: StepAnswer, receiver = requestParams.verify) => {
    markAnswered(step);
    // With `isKeptOpen`, the page stays open until the server has accepted the answer. The session then closes it.
    if (!isKeptOpen) goBack();
    receiver(answer);
  };
  const biometrics = useBiometricConfirmation({
    params,
    cancel,
    onAnswer: (signature) => sendAnswer(signature, signatureReceiverOf(params)),
    onFailure: () => {
      // For this action, the error page replaces this one, and can repeat the check. That requires the session.
      if (action === bind_biometric_keys) markAnswered(step);
    },
  });
  useRejectionNotice({ params, step, requirements, rejection, cancel, clockOffset });

  const { isBusy, submit } = useCodeSubmission({
    params,
    step,
    requirements,
    entry,
    selectedType,
    sendAnswer,
  });

  return {
    ...entry,
    requirements,
    selectedType,
    selectType: (type: SwitchableType) => {
      saveRetainedState(step, { choice: type });
      setSelectedType(type);
    },
    isBusy,
    submit,
    cancel,
    biometrics,
  };
};
