import type { ReactNode } from 'react';
import { $st } from '@/base/texts/translate';
import { alertWith, tell } from './ask';
import { inDialog } from './places';

interface Explanation {
  title?: string;
  content: ReactNode;
}

/**
 * Says what something means, or why it can't be done. The user can only take note of it, and then goes on. What leads on
 * stays until then; else a newer notice takes its place.
 */
export const showExplanation = (explanation: Explanation, goOn?: () => void) => {
  const answer = goOn ?? (() => {});
  void tell(inDialog, alertWith(explanation, [{ name: $st('got_it_title'), answer }]), {
    kind: goOn ? undefined : 'notice',
    ifLeft: answer,
  });
};
