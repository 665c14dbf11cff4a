import { $st } from '@/base/texts/translate';
import type { SuccessMessage } from '@/component/banner/showSuccessBanner';
import { presentInDialog } from './presenters';
import { alertWithChoices, showDialog } from './showQuestion';

interface Message extends Pick<SuccessMessage, 'next'> {
  title?: string;
  content: string;
}

/** Shows an important message in a dialog that stays until the user closes it. A newer one with the same `about` replaces it. */
export const showPersistentNotice = (message: string | Message, about: string) => {
  const { next, ...frame }: Partial<Message> = typeof message === 'string' ? { content: message } : message;
  const actions = next ? [{ name: next.text, answer: next.open }] : [];
  // Each button closes the notice, then runs its `answer`.
  return showDialog(
    presentInDialog,
    alertWithChoices(frame, [{ name: $st('button_ok'), answer: () => {} }, ...actions]),
    {
      kind: about,
    },
  );
};
