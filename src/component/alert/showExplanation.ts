import type { ReactNode } from 'react';
import { $st } from '@/base/texts/translate';
import { themeSlice } from '@/base/theme/themeSlice';
import { SingleAlert } from './Alert';

interface Explanation {
  title?: string;
  content: ReactNode;
}

/** Says what something means, or why it can't be done. The user can only take note of it. */
export const showExplanation = (explanation: Explanation) =>
  void SingleAlert({
    ...explanation,
    theme: themeSlice.read(),
    enterText: $st('got_it_title'),
  }).subscribe();
