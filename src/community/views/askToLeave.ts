import { $st } from '@/base/texts/translate';
import { themeSlice } from '@/base/theme/themeSlice';
import { alertWith, ask } from '@/component/alert/ask';
import { inDialog } from '@/component/alert/places';

/** Whether a text that was not sent may be lost. */
export const askToLeave = () =>
  ask(
    inDialog,
    alertWith(
      { theme: themeSlice.read(), title: $st('community_leave'), content: $st('community_leave_text') },
      [
        { name: $st('community_leave_not'), answer: false },
        { name: $st('community_leave_yes'), answer: true },
      ],
    ),
    { ifLeft: false },
  );
