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
import { keepSessionOnLeave, useCancelOnLeave } from './step/useCancelOnLeave';
import { useCodeEntry } from './step/useCodeEntry';
import { useCodeSubmission } from './useCodeSubmission';
import { useRejectionNotice } from './useRejectionNotice';

const { bind_biometric_keys } = VerifyCodeAction;

/**
 * Returns the function that receives the signature of a biometric check. Usually, it is an answer to the session. For a new key and
 * for on-chain operations, the flow that opened the page can receive it instead, by `onResult`.
 */
const signatureReceiverOf = ({ action, onResult, requestParams }: TwoStepVerifyParams) => {
  const canFlowReceive = action === bind_biometric_keys || walletActions.has(action);
  return (canFlowReceive && onResult) || requestParams.verify;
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
  // The flow that opened the page can replace the session's `cancel`.
  const cancel = params.cancel ?? requestParams.cancel;
  const requirements = stepRequirementsOf(requestParams);
  const { fields, firstChoice } = requirements;
  const rejection = readCodeRejection(requestParams.verify_failed, fields, { action, isKeptOpen });
  const entry = useCodeEntry(step, rejection);
  // A step can offer several types of code, of which the user selects one.
  const [selectedType, setSelectedType] = useState(step.retainedState.selectedType ?? firstChoice);

  useCancelOnLeave(step, cancel);
  const finishStep = () => {
    markAnswered(step);
    // With `isKeptOpen`, the page stays open until the server has accepted the answer. The session then closes it.
    if (!isKeptOpen) goBack();
  };
  const sendCodes = (answer: StepAnswer) => {
    finishStep();
    requestParams.verify(answer);
  };
  const sendSignature = (signature: StepAnswer) => {
    finishStep();
    const sendToReceiver = signatureReceiverOf(params);
    sendToReceiver(signature);
  };
  const biometrics = useBiometricConfirmation({
    params,
    cancel,
    onAnswer: sendSignature,
    onFailure: () => {
      // For this action, the error page replaces this one. Leaving a page cancels its session, but the error page still needs it to
      // repeat the check.
      if (action === bind_biometric_keys) keepSessionOnLeave(step);
    },
  });
  useRejectionNotice({ params, step, requirements, rejection, cancel, clockOffset });

  const { isBusy, submit } = useCodeSubmission({
    params,
    step,
    requirements,
    entry,
    selectedType,
    sendAnswer: sendCodes,
  });

  return {
    ...entry,
    requirements,
    selectedType,
    selectType: (type: SwitchableType) => {
      saveRetainedState(step, { selectedType: type });
      setSelectedType(type);
    },
    isBusy,
    submit,
    cancel,
    biometrics,
  };
};
