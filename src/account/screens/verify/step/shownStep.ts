import { createSendings, type SendingsStore } from '@/account/screens/verify/fields/sendings';
import type { SwitchableType } from '@/account/screens/verify/fields/SwitchableVerifyCodeItem';
import type { StepRequest } from '@/account/verification/StepRequest';
import { VerifyCodeKey } from '@/account/verification/vocabulary/codeFields';
import type { EnteredCodes } from './codeAnswer';

/** What outlives a refused answer: the codes that were sent still count, and the next one must still wait. */
interface Sent {
  codeIds: Partial<Record<VerifyCodeKey, string>>;
  /** How the last code reached the phone. */
  phoneField: 'sms_code' | 'voice_code';
  /** The kind that the user has chosen where the step leaves a choice. */
  choice?: SwitchableType;
  /** What was typed last. */
  codes: EnteredCodes;
  sendings: Record<'phone' | 'email', SendingsStore>;
}

/** A step as it is on the screen, once for each try. */
export interface ShownStep {
  id: number;
  request: StepRequest;
  sent: Sent;
  isAnswered: boolean;
}

/** By the function that ends a session, of which each session has its own. */
const steps = new WeakMap<StepRequest['cancel'], ShownStep>();
let lastId = 0;

const createSent = (): Sent => ({
  codeIds: {},
  phoneField: 'sms_code',
  codes: {},
  sendings: { phone: createSendings(), email: createSendings() },
});

/** The step of a request. A refused one comes back with all that is known of it. */
export const shownStepOf = (request: StepRequest): ShownStep => {
  const known = steps.get(request.cancel);
  if (known?.request === request) return known;
  lastId += 1;
  const sent = request.verify_failed && known ? known.sent : createSent();
  const step = { id: lastId, request, sent, isAnswered: false };
  steps.set(request.cancel, step);
  return step;
};

export const keepSent = (
  { sent }: ShownStep,
  change: Partial<Pick<Sent, 'phoneField' | 'choice' | 'codes'>>,
) => {
  Object.assign(sent, change);
};

export const keepCodeId = ({ sent }: ShownStep, codeId: string, field: keyof typeof VerifyCodeKey) => {
  sent.codeIds[VerifyCodeKey[field]] = codeId;
};

export const markAnswered = (step: ShownStep, isAnswered = true) => {
  step.isAnswered = isAnswered;
};
