import type { ReactNode } from 'react';
import { $st } from '@/base/texts/translate';
import { alertWithChoices, tell } from './ask';
import { inDialog } from './presenters';

interface Explanation {
  title?: string;
  content: ReactNode;
}

/**
 * Shows an alert with a single button. With `pressPrimaryAction`, it stays until the user closes it; otherwise a newer one
 * replaces it.
 */
export const showExplanation = (explanation: Explanation, goOn?: () => void) => {
  const answer = goOn ?? (() => {});
  void tell(inDialog, alertWithChoices(explanation, [{ name: $st('got_it_title'), answer }]), {
    kind: goOn ? undefined : 'notice',
    ifLeft: answer,
  });
};
