import { type CodeSendStore, createCodeSendStore } from '@/account/screens/verify/fields/codeSendState';
import type { SwitchableType } from '@/account/screens/verify/fields/SwitchableVerifyCodeItem';
import type { StepRequest } from '@/account/verification/StepRequest';
import { VerifyCodeKey } from '@/account/verification/vocabulary/codeFields';
import type { EnteredCodes } from './codeAnswer';

/** State that is kept when an answer is rejected, as sent codes remain valid. */
interface RetainedState {
  /** Ids that the server returned for sent codes. The answer contains them next to the codes. */
  codeIds: Partial<Record<VerifyCodeKey, string>>;
  /** How the last phone code was sent. */
  phoneField: 'sms_code' | 'voice_code';
  /** The type that the user has selected, if the step offers a choice. */
  selectedType?: SwitchableType;
  /** The last input. */
  codes: EnteredCodes;
  codeSendStore: Record<'phone' | 'email', CodeSendStore>;
}

/** A verification step on the screen. Each attempt creates a new one. */
export interface DisplayedStep {
  /** Used as React key, so that each attempt starts with a new form. */
  id: number;
  request: StepRequest;
  retainedState: RetainedState;
  /** The user has answered, so closing the page usually doesn't cancel the session: see `useCancelOnLeave`. */
  isAnswered: boolean;
  /** The page was closed, by the user or by the end of the session. Browsers can open it again with their forward button. */
  isClosed: boolean;
}

/** Keyed by the `cancel` function, which all steps of a session share. */
const steps = new WeakMap<StepRequest['cancel'], DisplayedStep>();
let lastId = 0;

const createRetainedState = (): RetainedState => ({
  codeIds: {},
  phoneField: 'sms_code',
  codes: {},
  codeSendStore: { phone: createCodeSendStore(), email: createCodeSendStore() },
});

/** Returns the step of a request. After a rejected answer, a new step keeps the state of the previous one. */
export const displayedStepOf = (request: StepRequest): DisplayedStep => {
  const previousStep = steps.get(request.cancel);
  if (previousStep?.request === request) return previousStep;
  lastId += 1;
  const retainedState =
    request.verify_failed && previousStep ? previousStep.retainedState : createRetainedState();
  const step = { id: lastId, request, retainedState, isAnswered: false, isClosed: false };
  steps.set(request.cancel, step);
  return step;
};

export const saveRetainedState = (
  { retainedState }: DisplayedStep,
  change: Partial<Pick<RetainedState, 'phoneField' | 'selectedType' | 'codes'>>,
) => {
  Object.assign(retainedState, change);
};

export const saveCodeId = (
  { retainedState }: DisplayedStep,
  codeId: string,
  field: keyof typeof VerifyCodeKey,
) => {
  retainedState.codeIds[VerifyCodeKey[field]] = codeId;
};

export const markAnswered = (step: DisplayedStep) => {
  step.isAnswered = true;
};

export const markClosed = (step: DisplayedStep) => {
  step.isClosed = true;
};
