import { endsNowText } from './confirmEndNow';
import type { StopDraft } from './stopDraft';
import { stopProblem, type StopSubject } from './stopProblem';

interface StopCheck {
  /** `endsNow`: the stop would end the bot immediately, so the user has to confirm it. */
  state: 'valid' | 'endsNow' | 'invalid';
  /** Explains the state. Undefined for valid stops. */
  text?: string;
}

/** Checks the edited stop. Without `canConfirmEnd`, a stop that would end the bot immediately is invalid. */
export const checkStop = (
  draft: StopDraft,
  subject: StopSubject,
  { canConfirmEnd }: { canConfirmEnd: boolean },
): StopCheck => {
  const problem = stopProblem(draft, subject, { canEndNow: canConfirmEnd });
  if (problem !== undefined) return { state: 'invalid', text: problem };
  // Valid only if the bot can end now.
  const endsNow = stopProblem(draft, subject) !== undefined;
  return endsNow ? { state: 'endsNow', text: endsNowText(subject.isWaiting) } : { state: 'valid' };
};
