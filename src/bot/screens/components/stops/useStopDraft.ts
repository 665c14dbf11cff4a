import { useChoice } from '@/component/form/FormScope';
import { hasUpperAndLowerStop, type StopDraft } from './stopDraft';
import type { StopSubject } from './stopProblem';

/** The stop that is being edited. `initial` is the bot's current one, which another device can change while the sheet is open. */
export const useStopDraft = (initial: StopDraft, subject: StopSubject) => {
  const [{ opened, edited }, setStop] = useChoice('stop', { opened: initial, edited: initial });
  const updateDraft = (changes: Partial<StopDraft>) =>
    setStop((last) => ({ ...last, edited: { ...last.edited, ...changes } }));
  // Neutral grids have two stop prices. If the user edits one of them, the other one keeps following the bot's record.
  const latestLevel = (name: 'level' | 'high') => {
    const isUntouched = edited[name] === opened[name] && initial.kind === edited.kind;
    return isUntouched ? initial[name] : edited[name];
  };
  const draft = hasUpperAndLowerStop(subject, edited.kind)
    ? { ...edited, level: latestLevel('level'), high: latestLevel('high') }
    : edited;
  return { draft, updateDraft };
};
