import type { ReactNode } from 'react';
import { $st } from '@/base/texts/translate';
import { presentInDialog } from './presenters';
import { alertWithChoices, showDialog } from './showQuestion';

interface Explanation {
  title?: string;
  content: ReactNode;
}

/**
 * Shows an alert with a single button. With `onClose`, it stays until the user closes it; otherwise a newer one replaces it.
 */
export const showExplanation = (explanation: Explanation, onClose?: () => void) => {
  const answer = onClose ?? (() => {});
  void showDialog(presentInDialog, alertWithChoices(explanation, [{ name: $st('got_it_title'), answer }]), {
    kind: onClose ? undefined : 'notice',
    answerIfClosed: answer,
  });
};
